/*
 * Turns the state of a touched control into a tint. A press, a drag across the edge or a switch
 * picks the disabled, pressed or plain colour, and the target graphic fades to it. A button adds
 * two lists of listeners that run on a click.
 */
#include "engine/canvas/CanvasButton.h"

namespace engine {

DESCRIBE(CanvasControl, TouchHandler, {"target", &CanvasControl::target},
         {"pressedTint", &CanvasControl::pressedTint}, {"disabledTint", &CanvasControl::disabledTint})
DESCRIBE(CanvasButton, CanvasControl, {"calls", &CanvasButton::calls}, {"onClick", &CanvasButton::onClick})

void CanvasControl::OnPress(bool down) {
  _held = _pressed = down;
  _Show(FadeSeconds);
}

void CanvasControl::OnDragOver(bool over) {
  // _held outlasts the finger's leaving, so sliding back onto the control presses it again.
  _pressed = _held && over;
  _Show(FadeSeconds);
}

// What was hidden under a finger comes back unpressed.
void CanvasControl::OnDisabled() {
  _held = false;
  if (std::exchange(_pressed, false)) _Show(0);
}

void CanvasControl::_Show(double seconds) {
  if (_fade) _fade->Kill();
  Color tint = !Enabled() ? disabledTint : _pressed ? pressedTint : Color::White;
  // Starts from the tint reached so far, so an interrupted fade goes on without a jump.
  if (seconds > 0)
    _fade =
        Tween::Between(_tint, tint, seconds, Action<Color>(this, &CanvasControl::_SetTint))->SetRealTime();
  else
    _SetTint(tint);
}

void CanvasControl::_SetTint(Color tint) {
  _tint = tint;
  Ref<CanvasGraphic> graphic = target ? target : Object()->GetComponent<CanvasGraphic>();
  if (graphic) graphic->SetTint(tint);
}

void CanvasButton::RemoveListeners() {
  calls.clear();
  onClick.Clear();
}

void CanvasButton::OnClick() {
  // Runs over a copy, since a called method may change `calls`, for instance through
  // RemoveListeners.
  std::vector<MethodCall> now = calls;
  for (const MethodCall& call : now) call();
  onClick();
}

}  // namespace engine
