/*
 * Keeps a value between 0 and 1 and shows it as a sprite's fill and as the place of a thumb.
 * Presses and drags become a share of the track's width, which goes through SetValue; from there
 * the virtual ShowValue draws it before onChange tells it.
 */
#include "engine/widgets/Slider.h"

#include "engine/input/TouchPresses.h"

namespace engine {

DESCRIBE(ProgressBar, TouchHandler, {"filled", &ProgressBar::filled},
         {"steps", &ProgressBar::Steps, &ProgressBar::SetSteps},
         {"value", &ProgressBar::Value, &ProgressBar::SetValue}, {"onChange", &ProgressBar::onChange})
DESCRIBE(Slider, ProgressBar, {"track", &Slider::track}, {"thumb", &Slider::thumb})

void ProgressBar::SetValue(float value) {
  value = Clamp01(value);
  // With 5 steps, 0.6 becomes round(2.4) / 4 = 0.5. One step would divide by zero, hence the test.
  if (_steps > 1) value = std::round(value * static_cast<float>(_steps - 1)) / static_cast<float>(_steps - 1);
  if (value == _value) return;
  _value = value;
  ShowValue();
  onChange(value);
}

void ProgressBar::SetSteps(int steps) {
  _steps = steps;
  // Snaps the present value to the new steps, which calls onChange if it moves.
  SetValue(_value);
}

void ProgressBar::ShowValue() {
  if (filled) filled->SetFillAmount(_value);
}

// --- Slider ---

Widget* Slider::_Track() const {
  return track ? track.Get() : filled.Get();
}

void Slider::ShowValue() {
  ProgressBar::ShowValue();
  const Widget* line = _Track();
  if (!line || !thumb) return;
  Rect rect = line->LocalRect();
  Vector3 place = thumb->Position();
  Vector3 wanted = line->Object()->WorldPoint({rect.x + rect.width * Value(), rect.Center().y});
  // The thumb keeps its own z, so it stays at its depth.
  thumb->SetPosition({wanted.x, wanted.y, place.z});
}

void Slider::OnPress(bool down) {
  if (down) _TakeFinger();
}
void Slider::OnDrag(Vector2) {
  _TakeFinger();
}

void Slider::_TakeFinger() {
  const Widget* line = _Track();
  if (!line) return;
  Rect rect = line->LocalRect();
  float x = TouchPresses::PlaceOn(*line->Object()).x;
  // On a track from -100 with width 200, a finger at 50 gives 0.75. Beyond the ends, SetValue
  // clamps.
  if (rect.width > 0) SetValue((x - rect.x) / rect.width);
}

}  // namespace engine
