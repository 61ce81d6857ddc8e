/*
 * Tells long presses, swipes and repetitions apart by time and distance. OnPress resets the state
 * at both ends of a touch, and OnUpdate measures on each frame how long the pointer has been down
 * and how far it has moved.
 */
#include "ui/UIEventTriggerExtra.h"

#include <cmath>

#include "engine/input/Input.h"
#include "engine/input/TouchPresses.h"
#include "engine/scene/Time.h"

using engine::Vector2;

DESCRIBE(UIEventTriggerExtra, engine::TouchEvents, {"onLongPress", &UIEventTriggerExtra::onLongPress},
         {"longPressTriggerTime", &UIEventTriggerExtra::longPressTriggerTime},
         {"longPressThreshold", &UIEventTriggerExtra::longPressThreshold},
         {"onSwipe", &UIEventTriggerExtra::onSwipe}, {"swipeDirection", &UIEventTriggerExtra::swipeDirection},
         {"swipeThreshold", &UIEventTriggerExtra::swipeThreshold},
         {"swipeVelocity", &UIEventTriggerExtra::swipeVelocity},
         {"onPressKeep", &UIEventTriggerExtra::onPressKeep},
         {"press_continue_time", &UIEventTriggerExtra::press_continue_time})

void UIEventTriggerExtra::OnPress(bool down) {
  _onPressElapsedTime = _pressingTime = 0;
  _alreadySwiped = false;
  _isPressed = down;
  // A gesture leaves its mark during the hold, and the release consumes it here, before the base
  // class handles that release.
  if (std::exchange(_hasActed, false)) engine::TouchPresses::KeepFromClicking();
  _onPressInitialPosition = engine::Input::PointerPosition();
  TouchEvents::OnPress(down);
}

void UIEventTriggerExtra::OnUpdate() {
  if (!_isPressed) return;
  _onPressElapsedTime += engine::Time::RealDelta();
  if (!onPressKeep.Empty()) {
    _pressingTime += engine::Time::RealDelta();
    // Returning here, as below, keeps a held repetition from reaching the two other checks.
    if (_pressingTime <= press_continue_time) return;
    _pressingTime = 0;
    _hasActed = true;
    return onPressKeep(Object());
  }
  Vector2 way = engine::Input::PointerPosition() - _onPressInitialPosition;
  _CheckLongPress(way);
  _CheckSwipe(way);
}

void UIEventTriggerExtra::_CheckLongPress(Vector2 way) {
  if (_onPressElapsedTime <= longPressTriggerTime) return;
  // Ends the watch, so one press gives at most one long press, even if the finger moved too far.
  _isPressed = false;
  _onPressElapsedTime = 0;  // a slow swipe counts now
  if (std::abs(way.x) >= longPressThreshold || std::abs(way.y) >= longPressThreshold) return;
  // Set before the call, so that a listener can still take it back through LeaveClick.
  _hasActed = !onLongPress.Empty();
  onLongPress(Object());
}

void UIEventTriggerExtra::_CheckSwipe(Vector2 way) {
  float along = swipeDirection == Direction::Horizontal ? way.x : way.y;
  if (_alreadySwiped || _onPressElapsedTime > swipeVelocity || std::abs(along) <= swipeThreshold) return;
  _alreadySwiped = true;
  // The distance exceeds the threshold here, so the sign alone decides.
  onSwipe(along <= 0);
}
