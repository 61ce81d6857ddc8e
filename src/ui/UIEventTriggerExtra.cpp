#include "ui/UIEventTriggerExtra.h"

#include <cmath>

#include "engine/Input.h"
#include "engine/Time.h"

using engine::Vector2;

DESCRIBE(UIEventTriggerExtra, engine::TouchEvents, {"onLongPress", &UIEventTriggerExtra::onLongPress},
         {"longPressTriggerTime", &UIEventTriggerExtra::longPressTriggerTime},
         {"longPressThreshold", &UIEventTriggerExtra::longPressThreshold},
         {"onSwipe", &UIEventTriggerExtra::onSwipe}, {"swipeDirection", &UIEventTriggerExtra::swipeDirection},
         {"swipeThreshold", &UIEventTriggerExtra::swipeThreshold},
         {"swipeVelocity", &UIEventTriggerExtra::swipeVelocity},
         {"onPressKeep", &UIEventTriggerExtra::onPressKeep},
         {"press_continue_time", &UIEventTriggerExtra::press_continue_time})

void UIEventTriggerExtra::_Reset() {
  _onPressElapsedTime = _pressingTime = 0;
  _isPressed = _alreadySwiped = false;
}

void UIEventTriggerExtra::OnPress(bool down) {
  _Reset();
  _isPressed = down;
  _onPressInitialPosition = engine::Input::PointerPosition();
  TouchEvents::OnPress(down);
}

void UIEventTriggerExtra::OnUpdate() {
  if (!_isPressed) return;
  _onPressElapsedTime += engine::Time::RealDelta();
  if (!onPressKeep.Empty()) {
    _pressingTime += engine::Time::RealDelta();
    if (_pressingTime <= press_continue_time) return;
    _pressingTime = 0;
    return onPressKeep(Object());
  }
  Vector2 way = engine::Input::PointerPosition() - _onPressInitialPosition;
  _CheckLongPress(way);
  _CheckSwipe(way);
}

void UIEventTriggerExtra::_CheckLongPress(Vector2 way) {
  if (_onPressElapsedTime <= longPressTriggerTime) return;
  _Reset();
  if (std::abs(way.x) < longPressThreshold && std::abs(way.y) < longPressThreshold) onLongPress(Object());
}

void UIEventTriggerExtra::_CheckSwipe(Vector2 way) {
  if (_alreadySwiped) return;
  float along = swipeDirection == Direction::Horizontal ? way.x : way.y;
  if (_onPressElapsedTime > swipeVelocity) {
    _alreadySwiped = true;
  } else if (std::abs(along) > swipeThreshold) {
    _alreadySwiped = true;
    onSwipe(along <= 0);
  }
}
