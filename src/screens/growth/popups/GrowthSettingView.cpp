/*
 * Opens the run's menu as a dialog that leads to giving up, suspending or back to the run. The
 * first two open a question of their own, and _isAsking keeps the menu's closing from popping the
 * view meanwhile. _Leave either pops the view or switches to GrowthEndStoryView, whose button goes
 * to the main map.
 */
#include "screens/growth/popups/GrowthSettingView.h"

#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "screens/growth/round/RunDialogs.h"
#include "ui/SharedComponents.h"
#include "ui/layout/ScreenLayout.h"

using State = IGameState::State;

DESCRIBE(GrowthSettingView, FolderDialogView)
DESCRIBE(GrowthEndStoryView, BaseView)

void GrowthSettingView::OnEnter() {
  // Cleared on each entry, since a flag left from an earlier question would keep a plain close
  // from leaving.
  _isAsking = false;
  _ShowInDialog(RunDialogs::MakeMenu({{"UI_C06_01", {this, &GrowthSettingView::_ShowGrowthGiveUpPopup}},
                                      {"UI_C06_02", {this, &GrowthSettingView::_ShowGrowthSuspendPopup}},
                                      {"UI_C06_03", {}}}));
}

void GrowthSettingView::_OnDialogClosed() {
  if (!_isAsking) _Leave(false);
}

void GrowthSettingView::_ShowGrowthGiveUpPopup() {
  _isAsking = true;
  // _Leave gets the answer: true switches to the end story, false pops this view.
  RunDialogs::AskToGiveUp({this, &GrowthSettingView::_Leave});
}

void GrowthSettingView::_ShowGrowthSuspendPopup() {
  _isAsking = true;
  RunDialogs::AskToSuspend(State::MainMapState, {this, [this] { _Leave(false); }});
}

void GrowthSettingView::_Leave(bool isGivingUp) {
  auto views = CV::ViewController::GetInstance();
  isGivingUp ? views->SwitchView("GrowthEndStoryView") : views->PopView(this);
}

void GrowthEndStoryView::Init() {
  headerComponent = footerComponent = bannerComponent = titleBarComponent = CV::ViewComponentState::Hide;
  ScreenLayout layout("GrowthEndStory");
  layout.Build(Object());
  CV::SharedComponents::ShareGameObject(Object(), layout.Rect("REF_OK"), "BTN_OK",
                                        DialogButton::ButtonType::BottomOK, "LABEL_OK", false);
}

void GrowthEndStoryView::OnClickButton(engine::Ref<engine::SceneObject>) {
  CV::GameStateController::GetInstance()->RunState(State::MainMapState);
}
