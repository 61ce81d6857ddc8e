#include "battle/hud/team/ButtonHandler.h"

#include "battle/presentation/cameras/CamControl.h"
#include "battle/presentation/input/GUI_Button.h"
#include "battle/presentation/input/InputHandler.h"
#include "engine/scene/Time.h"
#include "foundation/events/UpdateControl.h"

namespace GP {

namespace {
constexpr float DragDistance = 0.3f, HoldTolerance = 0.3f;
constexpr double HoldSeconds = 0.3;
}  // namespace

void PlayerIcon::ButtonHandler::Init(GUI_Button& button) {
  button.buttonDownEvent.Add({this, &ButtonHandler::_OnDown});
  button.buttonUpEvent.Add({this, &ButtonHandler::_OnUpOnButton});
  button.mouseUpEvent.Add({this, &ButtonHandler::_OnUp});
  UpdateControl::myEvent->Add({this, &ButtonHandler::_Update});
}

engine::Vector2 PlayerIcon::ButtonHandler::_FingerPos() const {
  return InputHandler::mousePosition() * _cam2D->pixelToWorldPos;
}

void PlayerIcon::ButtonHandler::_OnDown() {
  if (_press != Press::None) return;
  _press = Press::Undecided;
  _fingerDownTime = engine::Time::Now();
  _fingerDownPos = _FingerPos();
  _actions.down();
}

void PlayerIcon::ButtonHandler::_Update() {
  if (_press != Press::Undecided) return;
  engine::Vector2 way = _FingerPos() - _fingerDownPos;
  if (way.y > DragDistance) {
    _press = Press::Dragged;
    _actions.dragFront();
  } else if (engine::Time::Now() - _fingerDownTime > HoldSeconds) {
    _press = Press::Held;
    if (way.Length() < HoldTolerance) _actions.startLongPress();
  }
}

void PlayerIcon::ButtonHandler::_OnUpOnButton() {
  if (_press == Press::Undecided) _actions.clicked();
}

void PlayerIcon::ButtonHandler::_OnUp() {
  bool wasHeld = std::exchange(_press, Press::None) == Press::Held;
  _actions.up();
  if (wasHeld) _actions.endLongPress();
}

}  // namespace GP
