/*
 * Passes what `ButtonDetection` reports on to the button's listeners. `ButtonDown` also notes the
 * time, by which `ButtonUp` tells a click from a longer press.
 */
#include "battle/presentation/input/GUI_Button.h"

#include "battle/presentation/cameras/CamControl.h"
#include "engine/scene/Time.h"

DESCRIBE(GUI_Button, engine::Component)

namespace {
constexpr float LongestClick = 0.2f;  // seconds
}

void GUI_Button::ButtonDown() {
  _buttonDownTime = engine::Time::Now();
  buttonDownEvent();
  // Tested after `buttonDownEvent`, so a listener added by that event still hears this press end.
  if (mouseUpEvent.Empty()) return;
  CamControl::RemoveGlobalMouseUpEvent({this, &GUI_Button::MouseUp});
  CamControl::AddGlobalMouseUpEvent({this, &GUI_Button::MouseUp});
}

void GUI_Button::ButtonUp() {
  buttonUpEvent();
  // A press of 0.15 seconds is a click, one of 0.3 is not.
  if (static_cast<float>(engine::Time::Now() - _buttonDownTime) < LongestClick) buttonClickedEvent();
}

bool GUI_Button::ButtonOver(engine::Ref<engine::SceneObject>) {
  if (buttonOverEvent.Empty()) return false;
  buttonOverEvent();
  return true;
}

void GUI_Button::MouseUp() {
  mouseUpEvent();
  // Registered for one press; the next `ButtonDown` registers again.
  CamControl::RemoveGlobalMouseUpEvent({this, &GUI_Button::MouseUp});
}

void GUI_Button::EmptyButtonEvent() {
  for (auto* event : {&buttonDownEvent, &buttonOverEvent, &buttonUpEvent, &mouseUpEvent}) event->Clear();
}
