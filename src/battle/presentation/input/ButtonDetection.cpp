/*
 * Turns the pointer's state into calls on the button below it, once per update. A press stores the
 * button it hit, holding reports slides onto others, and a release calls `ButtonUp` if the same
 * button is still hit. However a press ends, `_EndPress` forgets it and raises the global event.
 */
#include "battle/presentation/input/ButtonDetection.h"

#include "battle/presentation/input/InputHandler.h"
#include "engine/scene/Collider.h"
#include "foundation/numbers/SymbolicConstant.h"

DESCRIBE(ButtonDetection, engine::Component)

void ButtonDetection::InitManagedValue(const CamControl::KeyAction& addAction,
                                       const CamControl::KeyAction& removeAction) {
  enableLock = std::make_unique<ManagedLock>(addAction, removeAction);
}

engine::Ref<GUI_Button> ButtonDetection::_HitTest() const {
  auto camera = Object()->GetComponent<engine::Camera>();
  std::array<engine::Ref<engine::Collider>, 1> front;
  // One collider is asked for, so if that one has no `GUI_Button` the result is null.
  engine::Plane::AtPoint(camera->ScreenToWorld(InputHandler::mousePosition()).xy(), front,
                         static_cast<uint32_t>(SymbolicConstant::GUIDETECTIONMASK));
  return front[0] ? front[0]->Object()->GetComponent<GUI_Button>() : nullptr;
}

void ButtonDetection::_EndPress() {
  _downButton = nullptr;
  _isPressed = false;
  globalMouseUpEvent();
}

void ButtonDetection::OnUpdate() {
  if (InputHandler::GetMouseButtonUp()) {
    // `_downButton` is cleared before the call, so the button's listeners run with no press
    // pending.
    if (enabled() && _downButton && _downButton == _HitTest())
      std::exchange(_downButton, nullptr)->ButtonUp();
    _EndPress();
  } else if (_isPressed && InputHandler::IsUntouched()) {
    // Comes before the test of the lock, so that an unheard release ends the press while locked
    // too.
    _EndPress();
  } else if (!enabled()) {
    return;
  } else if (InputHandler::GetMouseButtonDown()) {
    _isPressed = true;
    _overButton = _downButton = _HitTest();
    if (_downButton) _downButton->ButtonDown();
  } else if (InputHandler::GetMouseButton()) {
    auto button = _HitTest();
    // A button is remembered once something listened, so it hears of a slide once; one without
    // listeners is asked again in the next frame. Leaving to an empty place resets this, and
    // returning counts as a new slide.
    if (!button || (button != _overButton && button->ButtonOver(button->Object()))) _overButton = button;
  }
}

void ButtonDetection::OnPaused(bool paused) {
  if (paused) globalMouseUpEvent();
}
