#pragma once

#include "engine/widgets/TouchEvents.h"

// The touch events of a widget with three more gestures: a long press, a swipe, and a repetition while it is
// held. What repeats knows neither of the others. After a long press or a repetition, letting go is no click.
class UIEventTriggerExtra : public engine::TouchEvents {
 public:
  static const engine::ClassInfo& Class();
  enum class Direction { Horizontal, Vertical };

  engine::TouchActions onLongPress;
  float longPressTriggerTime = 0.4f;  // in seconds
  float longPressThreshold = 10;      // pixels that the finger may move on each axis

  engine::ActionList<bool> onSwipe;  // true: to the left or down
  Direction swipeDirection = Direction::Horizontal;
  float swipeThreshold = 100;   // pixels
  float swipeVelocity = 0.25f;  // seconds after the press in which it counts

  engine::TouchActions onPressKeep;
  float press_continue_time = 0.2f;  // seconds

  bool TakesDrags() const override {
    return !onSwipe.Empty() || TouchEvents::TakesDrags();
  }  // a swipe is no click
  // For a long press that found nothing to do: what is touched is clicked after all.
  static void LeaveClick(const engine::Ref<UIEventTriggerExtra>& touched) {
    if (touched) touched->_hasActed = false;
  }
  void OnPress(bool down) override;
  void OnUpdate() override;
  void OnDisabled() override { _isPressed = false; }

 private:
  void _CheckLongPress(engine::Vector2 way);
  void _CheckSwipe(engine::Vector2 way);

  engine::Vector2 _onPressInitialPosition;
  float _onPressElapsedTime = 0, _pressingTime = 0;
  bool _isPressed = false, _alreadySwiped = false, _hasActed = false;
};
