/*
 * Frames a web page with a white background, an OK button and a switch for the daily notices.
 * PushView packs the address and the callback into the view options; Reset reads the address and
 * opens the web view, and OnExit runs the callback. The switch is a pair of buttons on the same
 * spot, and the saved setting decides which is active.
 */
#include "screens/menu/home/HeaderWebView.h"

#include "app/view/ViewController.h"
#include "data/game/GameConst.h"
#include "frontend2/KOVA_Manager.h"
#include "render2d/screen/UIColorLayer.h"
#include "server/logic/UserGameEventLogic.h"
#include "ui/SharedComponents.h"
#include "ui/ShortcutExtensions.h"
#include "ui/dialog/DialogOrder.h"
#include "ui/layout/ScreenLayout.h"

using engine::Color;
using engine::Routine;
using Motion = CV::TransitionShortcutExtensions;

DESCRIBE(HeaderWebView, BaseView)

namespace {

constexpr float PopSeconds = 0.3f;

}  // namespace

void HeaderWebView::PushView(const std::string& url, bool announce_btn, engine::Action<> closeCB) {
  CV::ViewController::GetInstance()->PushView(
      "HeaderWebView", {{"URL", url}, {"CloseCB", std::move(closeCB)}, {"ANNOUNCE_MODE", announce_btn}});
}

void HeaderWebView::OnLoad() {
  explicitRenderQueue = ConstValue::HeaderWebSortOrder;
  isOpaqueFullscreen = false;
  cachePriority = CV::ViewCachePriority::DontCache;
}

void HeaderWebView::Init() {
  ScreenLayout layout("UI_A13");
  layout.Build(Object());
  auto add = [&](const char* place, const char* name, DialogButton::ButtonType type, const char* label) {
    return CV::SharedComponents::ShareGameObject(Object(), layout.Rect(place), name, type, label, true);
  };
  using enum DialogButton::ButtonType;
  add("REF_OK", "BTN_OK", BottomOK, "LABEL_OK");
  _checkBtn = add("REF_CHECK", "BTN_Check", smallBlue, "");
  _checkBtn2 = add("REF_CHECK", "BTN_Check2", smallRed, "");
  // One above the button's own widget, or the button could cover the check mark.
  layout.Move("IMG_CHECK", _checkBtn)
      ->GetComponent<engine::Widget>()
      ->SetDepth(_checkBtn->GetComponentBelow<engine::Widget>()->Depth() + 1);

  engine::Ref<engine::Panel> panel = Object()->GetComponent<engine::Panel>();
  panel->SetSortingOrder(ConstValue::WebDialogSortOrder);
  // Starts as transparent white, so that OnTransitionIn can fade it in.
  _colorLayer = UIColorLayer::Create(Color::White.WithAlpha(0));
  _colorLayer->Object()->SetParent(Object());
  _colorLayer->panelInFrontOfMe = panel;
}

void HeaderWebView::Reset(const CV::ViewOptions& options) {
  _ShowCheckButton();
  DialogOrder::OpenedOnWidgets(Object());  // over the header and a canvas screen
  KOVA_Manager::Instance()->OpenWebView(options.Get<std::string>("URL"), {}, false);
}

void HeaderWebView::_ShowCheckButton() {
  // Read anew rather than remembered: after a press the other button takes the place.
  const bool mayShow = UserGameEventLogic::GetInstance()->IsNotShowAgainToday();
  _checkBtn->SetActive(!mayShow);
  _checkBtn2->SetActive(mayShow);
}

void HeaderWebView::OnClickButton(engine::Ref<engine::SceneObject> button) {
  if (button->Name() == "BTN_OK") return CV::ViewController::GetInstance()->PopView(this);
  // Reached by the two check buttons: the blue one passes true, the red one false. The setting has
  // to change before the buttons are refreshed from it.
  UserGameEventLogic::GetInstance()->SetAnnounceOneDayTime(button == _checkBtn);
  _ShowCheckButton();
}

bool HeaderWebView::OnBackButtonEvent() {
  CV::ViewController::GetInstance()->PopView(this);
  return true;
}

void HeaderWebView::OnExit() {
  // Run here and not at a button, so OK and the back button both lead to it.
  viewOptions().Get<engine::Action<>>("CloseCB")();
}

Routine HeaderWebView::OnTransitionIn() {
  Motion::PopupStyleTransitionIn(Object(), PopSeconds, true);
  _colorLayer->Fade(Color::White, PopSeconds);
  // The popup and the white fade run on their own; waiting 0.3 s keeps the transition open until
  // both end.
  co_await engine::Seconds(PopSeconds);
}

Routine HeaderWebView::OnTransitionOut() {
  Motion::PopupStyleTransitionOut(Object(), PopSeconds, true);
  _colorLayer->Fade(Color::White.WithAlpha(0), PopSeconds);
  co_await engine::Seconds(PopSeconds);
}
