/*
 * Runs the shop's hub, whose buttons lie under the canvas screen `ShopTop` until the player goes
 * past it. `Reset` puts up a new `ShopTop` and the guide; the callback `onDreamShop` leads to
 * `_ShowHub`, which gives up the reference and turns on the back button. `_shopTop` and
 * `_showsHub` tell which of the two is in front, and the visibility of the buttons, the back
 * button and `OnLeave` go by them. Taps on the hub either open another view or go through a check,
 * a question and a purchase in dialogs.
 */
#include "screens/shop/store/ShopMainView.h"

#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "app/state/SettledState.h"
#include "app/view/ViewController.h"
#include "data/game/GameSetting.h"
#include "data/rewards/LuckyDraw.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/shop/ShopTop.h"
#include "screens/menu/frame/FooterView.h"
#include "screens/menu/frame/HelperView.h"
#include "screens/menu/frame/TitleBarView.h"
#include "screens/shop/store/CoinShopView.h"
#include "screens/shop/store/ShopDialogs.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserInventoryLogic.h"
#include "server/logic/UserProfileLogic.h"
#include "ui/DialogController.h"

using Common::Locale;
using CV::ViewComponentState;
using CV::ViewController;
using engine::Ref;
using engine::Routine;
using engine::SceneObject;
using Diamond = Game::GameSetting::Diamond;
using Reason = Game::ShopPurchaseReasonType;

DESCRIBE(ShopMainView, BaseView)

namespace {

constexpr int Bubble = 2;
constexpr float GuideSeconds = 0.3f;

// Stamina and tickets are bought alike.
struct Refill {
  // The calls fill the fields by position, so their order counts. `check` has to set the reason
  // when it returns false, as `Offer` picks the text by it.
  bool (UserProfileLogic::*check)(Reason*) const;
  void (UserProfileLogic::*buy)(engine::Action<>);
  const char *title, *isFull, *isBought;
  VoiceOver thanks;
};

// Asks only if the check passes; otherwise it tells that the stock is full or the diamonds are
// lacking. The callbacks copy `refill` and `title`, since the answer and the purchase may come
// when this function's arguments are gone.
void Offer(const Refill& refill, const std::string& question) {
  std::string title = Locale::Get(refill.title);
  if (Reason reason{}; !(UserProfileLogic::GetInstance()->*refill.check)(&reason))
    return WidgetDialogs.Tell(title,
                              Locale::Get(reason == Reason::MeetLimit ? refill.isFull : "SHOP_LACK_DIAMOND"));
  WidgetDialogs.Ask(title, question, [=] {
    (UserProfileLogic::GetInstance()->*refill.buy)(
        [=] { WidgetDialogs.TellBought(title, Locale::Get(refill.isBought), refill.thanks); });
  });
}

}  // namespace

void ShopMainView::Init() {
  headerComponent = footerComponent = titleBarComponent = ViewComponentState::Top;
  bannerComponent = ViewComponentState::Hide;
  titleBarOptions = {.title = Locale::Get("UI_Z_06"), .showBackButton = false};
  backgroundType = Background::BG01;
  _layout = ScreenLayout("14_ui_00_00");
  _layout.Build(Object(), {"SHOP", "SHOP_BG"});
}

void ShopMainView::Reset(const CV::ViewOptions&) {
  // `_ShowHub` may have turned it on in an earlier showing.
  titleBarOptions.showBackButton = false;
  if (auto footer = FooterView::Get()) footer->SelectTap(FooterView::Tap::Shop);
  auto top = KOVA_Manager::Instance()
                 ->InstanceView(CV::ResourceManager::GetInstance()->Load("ShopTop"), false)
                 .As<ShopTop>();
  top->onDreamShop = {this, &ShopMainView::_ShowHub};
  _shopTop = top;
  _showsHub = false;
  _ShowButtons(true);
  _ShowGuide();
}

// The empty reference also makes `OnLeave` skip `Exit`, and `_showsHub` keeps the buttons on while
// the state changes.
void ShopMainView::_ShowHub() {
  _shopTop = {};
  _showsHub = true;
  titleBarOptions.showBackButton = true;
  if (auto titleBar = ViewController::GetInstance()->GetView("TitleBarView").As<TitleBarView>())
    titleBar->Show(titleBarOptions, true);
}

// Nothing happens while `ShopTop` is up. From the hub the view is switched to itself, which starts
// it over with a new `ShopTop`.
bool ShopMainView::OnBackButtonEvent() {
  if (_shopTop) return false;
  ViewController::GetInstance()->SwitchView("ShopMainView");
  return true;
}

void ShopMainView::_ShowGuide() {
  if (!_helperView)
    _helperView = ViewController::GetInstance()->CreateView("HelperView", {}, true).As<HelperView>();
  ViewController::GetInstance()->BringViewForward(_helperView);
  AddView(_helperView);
  UpdateUIEventHandler();
  // A tap that leads to the machines or the coin shop sets the flag to false, so the return keeps
  // the last greeting. The exchange sets it to true again for the showing after that.
  if (std::exchange(_isLeaveState, true)) _helperVo = ShopTop::Greet();
  _helperView->SetUp(HelperView::HelperType::SHOP, SoundManager::GetInstance()->GetVODialog(_helperVo),
                     Bubble);
  _helperView->SetYPosition(_layout.Place("SHOP_REF_GIRL").y);
}

Routine ShopMainView::OnTransitionIn() {
  _helperView->TransitionIn(GuideSeconds);
  // Alpha hides them, not activity: `_ShowButtons` keeps setting the activity of the layer's
  // children, but leaves alpha alone.
  for (const char* button : {"SHOP_BTNR_COIN", "SHOP_BTNR_INVENTORY"})  // `ShopTop` has these two
    _layout[button]->uiSprite->SetAlpha(0);
  co_await engine::Seconds(transitionDuration);
  co_await BaseView::OnTransitionIn();
}

// On the way out `ShopTop` goes first. What it has covered doesn't come up for that moment.
void ShopMainView::OnLateUpdate() {
  // The buttons are hidden only when all three fail: the hub isn't in front, `ShopTop` is gone and
  // the state is still changing.
  if (IsReady()) _ShowButtons(_showsHub || _shopTop || CV::IsStateSettled());
}

void ShopMainView::OnLeave() {
  _ShowButtons(_showsHub);
  if (_shopTop) _shopTop->Exit();
}

// The child `BG` is skipped, so the background stays when the buttons go.
void ShopMainView::_ShowButtons(bool areShown) {
  for (SceneObject* part : _layout.Layer("SHOP")->Children())
    if (part->Name() != "BG") part->SetActive(areShown);
}

Routine ShopMainView::OnTransitionOut() {
  co_await engine::Seconds(transitionDuration);
  co_await BaseView::OnTransitionOut();
}

void ShopMainView::Cleanup() {
  // The member is emptied as well, so the next `_ShowGuide` creates a new guide.
  ViewController::GetInstance()->RemoveView(std::exchange(_helperView, {}));
}

void ShopMainView::OnClickButton(Ref<SceneObject> button) {
  const std::string& name = button->Name();
  if (name == "BTNR_EGG") {
    // The view is switched in the callback of the request, while the flag below is set at once.
    LuckyDraw::LuckyDrawLogic::GetInstance()->RequestMachinesToShow(
        {this, [] { ViewController::GetInstance()->SwitchView("GachaView"); }});
    _isLeaveState = false;
  } else if (name == "BTNR_ENERGY") {
    _ShowPurchaseAPPopup();
  } else if (name == "BTNR_TICKET") {
    _ShowPurchaseTPPopup();
  } else if (name == "BTNR_COIN") {
    CoinShopView::OpenFromHub();
    _isLeaveState = false;
  } else if (name == "BTNR_INVENTORY") {
    _ShowExtendInventoryPopup();
  }
}

void ShopMainView::_ShowPurchaseAPPopup() {
  Offer({&UserProfileLogic::CanPurchaseStamina, &UserProfileLogic::PurchaseStamina, "UI_I01_1", "UI_Z_07",
         "UI_I01_6", VoiceOver::VO_Shop_5},
        Locale::Get("SHOP_AP_MSG", "@DIAMOND", Diamond::diamondRestoreStamina(), "@NUM",
                    LocalPlayer::Profile().maxStamina()));
}

void ShopMainView::_ShowPurchaseTPPopup() {
  Offer({&UserProfileLogic::CanPurchaseTicket, &UserProfileLogic::PurchaseTicket, "UI_I01_2", "UI_Z_08",
         "UI_I01_7", VoiceOver::VO_Shop_6},
        Locale::Get("SHOP_TP_MSG", "@DIAMOND", Diamond::diamondRestoreTicket(), "@NUM",
                    Diamond::restoreTicketAmount()));
}

void ShopMainView::_ShowExtendInventoryPopup() {
  constexpr const char* title = "SHOP_EXTEND_INVENTORY_TITLE";
  if (Reason reason{}; UserInventoryLogic::GetInstance()->CanExtendTutorInventory(1, &reason))
    WidgetDialogs.OfferExtension();
  else if (reason == Reason::LackAsset)
    DialogController::Show(title, ShopDialogs::LackOfDiamonds(), "LABEL_NO",
                           DialogButton::ButtonType::BottomCancel, {});
  else
    DialogController::Show(title, Locale::Get("SHOP_EXTEND_INVENTORY_MAX") + "\n現在所持枠:300");
}
