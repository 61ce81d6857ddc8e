/*
 * Supplies what the preparation screens share: building the layout, showing the story's background
 * and title, and popping the page in and out. A derived screen calls _Build first, because the
 * start button, the title label and both transitions use the folder or the layer that it stores.
 */
#include "screens/growth/preparation/PreparationView.h"

#include "app/view/ViewController.h"
#include "growth/GrowthInfoController.h"
#include "ui/ScreenParts.h"
#include "ui/ShortcutExtensions.h"

using engine::Routine;
using Growth::GrowthInfoController;
using Motion = CV::TransitionShortcutExtensions;

DESCRIBE(PreparationView, BaseView)

constexpr float WarningPopSeconds = 0.3f;

// All names derive from the folder: "C01" would give the layout "UI_C01", the layer "C01_BG" and
// the label "C01_TXT_STORY".
void PreparationView::_Build(const std::string& folder) {
  ScreenParts::UseMenuFrame(*this);
  backgroundType = Background::NONE;
  _folder = folder;
  _layout = ScreenLayout("UI_" + folder);
  _layout.Build(Object(), {folder});
  _transitionGo = _layout.Layer(folder);
  _transitionGo->AddComponent<engine::Widget>();
  _layout.Layer(folder + "_BG")->SetName("IMG_BG");
}

engine::Ref<engine::Button> PreparationView::_AddStartButton(Thing parent, const char* label) {
  return ScreenParts::AddButton(*this, parent, _layout.Rect(_folder + "_REF_START"), "BTN_MainStart",
                                DialogButton::ButtonType::BottomLongOK, label);
}

void PreparationView::OnEnter() {
  // An unknown story leaves the background as it was.
  if (const auto story = GrowthInfoController::GetInstance()->GetStory(_StoryId()))
    CV::ViewController::GetInstance()->UpdateBackgroundUseStoryBG(story->backGround());
}

void PreparationView::OnFocusIn() {
  const auto story = GrowthInfoController::GetInstance()->GetStory(_StoryId());
  titleBarOptions.title = story ? story->storyName : "";
  _layout.Label(_folder + "_TXT_STORY")->SetText(titleBarOptions.title);
}

// The pop starts first and runs alongside the base transition; the wait after it covers the full
// length of the pop.
Routine PreparationView::OnTransitionIn() {
  Motion::PopupStyleTransitionIn(_transitionGo, WarningPopSeconds, false);
  co_await BaseView::OnTransitionIn();
  co_await engine::Seconds(WarningPopSeconds);
}

// Here the pop ends before the base transition begins.
Routine PreparationView::OnTransitionOut() {
  Motion::PopupStyleTransitionOut(_transitionGo, WarningPopSeconds, false);
  co_await engine::Seconds(WarningPopSeconds);
  co_await BaseView::OnTransitionOut();
}
