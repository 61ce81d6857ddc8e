/*
 * Has a player pick a hero and confirm it, going round until the answer is OK. The main view
 * pushes the select view with its own OpenConfirm as the callback, and a button there leads to the
 * confirm dialog. Cancel and back open the choice again, while OK passes the id to the action the
 * main view was opened with.
 */
#include "screens/menu/profile/FirstHeroViews.h"

#include "app/view/ViewController.h"
#include "data/cards/Hero.h"
#include "data/game/MasterData.h"
#include "foundation/text/Locale.h"
#include "frontend2/tutorial/Tutorial_HeroSelectContents.h"
#include "ui/DialogController.h"
#include "ui/icon/CardIcon.h"
#include "ui/layout/PsdUIInfo.h"

using Selected = engine::Action<int32_t>;
using ButtonType = DialogButton::ButtonType;

DESCRIBE(FirstHeroMainView, BaseView)
DESCRIBE(FirstHeroSelectView, FolderDialogView)

namespace {

// Both views use this key for different actions: the main view reads its opener's action from it,
// and hands its own OpenConfirm to the select view under it.
constexpr const char* SelectCallBack = "SelectCallBack";

// From left to right.
constexpr struct {
  int32_t monsterId;
  const char *place, *label;
} Heroes[] = {{Tutorial_HeroSelectContents::HERO_WOMAN, "CONTEN_REF_ICON_MEN", "FIRST_HERO_WOMEN"},
              {Tutorial_HeroSelectContents::HERO_MAN, "CONTEN_REF_ICON_WOMEN", "FIRST_HERO_MEN"}};

}  // namespace

void FirstHeroMainView::OpenDialog() {
  CV::ViewController::GetInstance()->PushView(
      "FirstHeroSelectView", {{SelectCallBack, Selected(this, &FirstHeroMainView::OpenConfirm)}});
}

// The id must exist in the hero master data, since the name is read from the record directly.
void FirstHeroMainView::OpenConfirm(int32_t hero_id) {
  auto info = DialogInfo::OfMessage(
      "UI_C14_8", Common::Locale::Get("FIRST_HERO_CONFIRM", "@NAME",
                                      MasterData::Instance()->GetHeroMasterData(hero_id)->name()));
  info->AddBottomButton("LABEL_CANCEL", ButtonType::BottomCancel);
  info->AddBottomButton("LABEL_OK", ButtonType::BottomOK);
  info->onBackCallback = {this, &FirstHeroMainView::OpenDialog};
  info->resultCallback = {this, [this, hero_id](const DialogResult& result) {
                            if (result.buttonName != "LABEL_OK") return OpenDialog();
                            // Called before PopView, while this view and its options are still in
                            // place.
                            viewOptions().Get<Selected>(SelectCallBack)(hero_id);
                            CV::ViewController::GetInstance()->PopView(this);
                          }};
  DialogController::Show(info);
}

void FirstHeroSelectView::Init() {
  _layout = ScreenLayout("first_hero_select");
  _layout.Build(Object(), {"CONTENT"});
  // Icons here and buttons in OnEnter come from the same table, so their order and ids agree.
  for (const auto& hero : Heroes) {
    const PsdUIRectInfo& place = _layout.Rect(hero.place);
    auto icon = _icons.Add(_layout.Layer("CONTENT"), place, place.GetPos(0),
                           MasterData::Instance()->GetHeroMasterData(hero.monsterId));
    icon->ButtonDisable(false);
    icon->ShowLevel(false);
    icon->ShowTier(false);
  }
  _SetContent(_layout.Layer("CONTENT"));
}

void FirstHeroSelectView::OnEnter() {
  auto info = DialogInfo::Make();
  info->title = "選択";
  info->hasInnerSprite = false;
  info->isBackDisabled = true;  // nothing else would open the choice again
  // Action and id are captured by value, so the buttons don't depend on the loop or on the options
  // afterwards.
  for (const auto& hero : Heroes)
    info->AddBottomButton(hero.label, ButtonType::BottomOK,
                          [select = viewOptions().Get<Selected>(SelectCallBack),
                           id = hero.monsterId](const std::string&) { select(id); });
  _ShowInDialog(info);
}

void FirstHeroSelectView::OnLeave() {
  _icons.GiveBack();
}
