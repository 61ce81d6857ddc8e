/*
 * Supplies the frame that card pages build on: hall, layout, figure and a front panel, stacked by
 * sorting order. A derived page calls _Build first, since the other helpers look up its layers,
 * and _ShowCard once it has a card. Open creates and pushes a page by name, and the page pops
 * itself on back. The figure is held from _ShowCard until Cleanup gives it back.
 */
#include "screens/cards/detail/CardPageView.h"

#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/TouchArea.h"
#include "screens/cards/CardScreens.h"
#include "server/logic/UserCardLogic.h"
#include "ui/PsdUITools.h"
#include "ui/ShortcutExtensions.h"

using Motion = CV::TransitionShortcutExtensions;

DESCRIBE(CardPageView, BaseView)

namespace {

constexpr float ScaleSeconds = 0.3f;

}  // namespace

void CardPageView::Open(const char* viewName, const Card& card, const CV::ViewOptions& viewOptions,
                        bool callPrepare, engine::Action<engine::Ref<BaseView>> onPushed) {
  // Only the pointer `viewName` is captured, so the text must outlive the loading of the figure,
  // as a literal does. The options are copied.
  auto open = [viewName, viewOptions, onPushed = std::move(onPushed)] {
    auto views = CV::ViewController::GetInstance();
    engine::Ref<BaseView> view = views->CreateView(viewName, viewOptions);
    // If no view could be created, nothing is pushed and `onPushed` doesn't run.
    if (!view) return;
    views->PushView(view);
    onPushed(view);
  };
  if (callPrepare)
    CardFigure::Prepare(card, open);
  else
    open();
}

void CardPageView::_Build(const char* layout, const std::vector<std::string>& folders,
                          const std::vector<std::string>& front) {
  titleBarComponent = CV::ViewComponentState::Show;  // for the header's back button
  titleBarOptions.showTitle = false;
  CardScreens::AddHall(Object());
  _layout = ScreenLayout(layout);
  _layout.Build(Object(), folders);

  frontObj = PsdUITools::CreateUIGameObject("FRONT");
  frontObj->SetParent(Object(), engine::SceneObject::Keep::Local);
  // The front layers get a panel of their own at order 2, because the figure at order 1 would
  // otherwise cover them.
  frontObj->AddComponent<engine::Panel>()->SetSortingOrder(FrontOrder);
  for (const std::string& layer : front) _layout.Move(layer, frontObj);
  _layout.Layer("CHAR_BASE")->AddComponent<engine::TouchArea>();
  _layout.Layer("CHAR_BASE")->AddComponent<engine::Button>();
}

void CardPageView::_ShowCard(const Card& card, float fadeSeconds) {
  const auto& state = CV::GameStateController::GetInstance()->currentState();
  // Without a current state, or in any state but "TeamMainState", the bookmark button is switched
  // off.
  enable_favbtn = state && state->name == "TeamMainState";
  _figure.Show(card, {.parent = Object(), .sortingOrder = FigureOrder, .fade = fadeSeconds});
}

void CardPageView::_MarkTab(const std::string& tab, bool isOpen) {
  _layout.Layer(tab)->Find("Sprite")->SetActive(isOpen);
}

void CardPageView::_EnlargeTouchArea(const std::string& button) {
  const PsdUIRectInfo& rect = _layout.Rect(button);
  // Doubles both sides of the box: a button of 40 by 30 takes touches on 80 by 60.
  _layout.Layer(button)->GetComponent<engine::TouchArea>()->SetBox({}, {2 * rect.width(), 2 * rect.height()});
}

engine::Routine CardPageView::OnTransitionIn() {
  // The fade runs beside the scaling; only the scaling is returned as the routine to wait for.
  Motion::FadePanel(Object(), 0, 1, CardFigure::FadeSeconds);
  return DoTransition_Prompt(ScaleSeconds);
}

engine::Routine CardPageView::OnTransitionOut() {
  _figure.FadeOut();
  Motion::FadePanel(Object(), 1, 0, CardFigure::FadeSeconds);
  return DoTransition_Dismiss(ScaleSeconds);
}

void CardPageView::OnLeave() {
  UserCardLogic::GetInstance()->ExitInventoryView();
}

void CardPageView::Cleanup() {
  _figure.GiveBack();
}

void CardPageView::OnFocusIn() {
  CV::ViewController::GetInstance()->BringViewForward(this);
}

bool CardPageView::OnBackButtonEvent() {
  CV::ViewController::GetInstance()->PopView(this);
  return true;
}
