/*
 * Shows a menu of four buttons and opens what lies behind each. The table Entries drives both
 * halves: Init places a button for every row, and OnClickButton finds the row again by the clicked
 * object's name. The profile takes the menu's place, items and friends are pushed above it, and
 * the shop is entered as a game state.
 */
#include "screens/menu/settings/OptionMainView.h"

#include "app/ApplicationControl.h"
#include "app/state/GameStateController.h"
#include "foundation/text/Locale.h"
#include "screens/inventory/items/ItemInventoryView.h"
#include "server/logic/UserInventoryLogic.h"
#include "ui/ScreenParts.h"
#include "ui/SharedComponents.h"
#include "ui/layout/ScreenLayout.h"

using Common::Locale;

DESCRIBE(OptionMainState, CV::GameState)
DESCRIBE(OptionMainView, BaseView)

namespace {

void ShowPlayerProfile() {
  // The switch sits in the request's callback, so the profile screen does not open before the
  // request has called back.
  UserPortfolioLogic::GetInstance()->RequestLocalPortfolio(
      [] { CV::ViewController::GetInstance()->SwitchView("PlayerInfoView3"); });
}

void ShowShop() {
  CV::GameStateController::GetInstance()->RunState(IGameState::State::ShopMainState);
}

CV::ViewOptions ListOptions(const char* title) {
  return {{"Title", Locale::Get(title)},
          {"BackView", std::string("POP")},
          {"InventoryLayout", ItemInventoryView::InventoryLayout::ViewOnly}};
}

void ShowItem() {
  CV::ViewController::GetInstance()->PushView("ItemInventoryView", ListOptions("UI_F09_23"));
}

void ShowFriend() {
  CV::ViewController::GetInstance()->PushView("FriendListView", ListOptions("UI_F09_10"));
}

constexpr struct {
  const char *button, *place, *label;
  void (*open)();
} Entries[] = {{"BTN_PROFILE", "MID_REF_PROFILE", "OPTION_LABEL_PLOFILE", ShowPlayerProfile},
               {"BTN_SHOP", "MID_REF_SHOP", "OPTION_LABEL_SHOP", ShowShop},
               {"BTN_ITEM", "MID_REF_ITEM", "OPTION_LABEL_ITEM", ShowItem},
               {"BTN_FRIEND", "MID_REF_FRIEND", "OPTION_LABEL_FRIEND", ShowFriend}};

}  // namespace

bool OptionMainState::OnEnter() {
  CV::ViewController::GetInstance()->SwitchView("OptionMainView");
  return false;
}

void OptionMainView::Init() {
  ScreenParts::UseMenuFrame(*this);
  titleBarOptions.title = Locale::Get("FOOTER_LABEL_OPTION");
  ScreenLayout layout("footer_option");
  layout.Build(Object(), {"MID"});
  for (const auto& entry : Entries)
    CV::SharedComponents::ShareGameObject(layout.Layer("MID"), layout.Rect(entry.place), entry.button,
                                          DialogButton::ButtonType::Menu, entry.label, false);
}

void OptionMainView::OnClickButton(engine::Ref<engine::SceneObject> button) {
  // The loop does not stop at a match, so button names in the table must differ, or one click
  // would open two screens. An unknown name does nothing.
  for (const auto& entry : Entries)
    if (button->Name() == entry.button) entry.open();
}

bool OptionMainView::OnBackButtonEvent() {
  ApplicationControl::GetInstance()->BackStateHistory();
  return true;
}

// Being static, the waiting routine holds no pointer to the view.
engine::Routine OptionMainView::_Pause() {
  co_await engine::Seconds(0.3);
  co_await engine::NextFrame();
}
