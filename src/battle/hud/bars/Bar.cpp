/*
 * Turns a gauge's value into the width of its fill, at once or over time, and passes fades, colour
 * and alpha on to the quads. Both ways of changing end in `_ChangeMesh`, which stores the width
 * and has the derived bar show it.
 */
#include "battle/hud/bars/Bar.h"

#include "foundation/events/Ani.h"

float Bar::_WidthOf(float val) const {
  // With 0.1 for zero and 200 for one, 0 gives 20, 0.5 gives 110, and 1 or more gives 200.
  float share = val > 0 ? std::min(val, 1.0f) : 0;
  return (_widthWhenZero + share * (1 - _widthWhenZero)) * _widthWhenOne;
}

void Bar::_ChangeMesh(float newWidth) {
  // After Destroy there is no object left to show a width on.
  if (!_myT) return;
  _currentWidth = newWidth;
  _ShowWidth();
}

void Bar::_EndChange() {
  if (_changeAni) std::exchange(_changeAni, nullptr)->End();
}

void Bar::ChangeTo(float val, float overTime) {
  if (overTime <= 0) return ChangeToInstantly(val);
  _EndChange();
  _changeAni = AniLib::CurveAni(engine::Action<float>(this, &Bar::_ChangeMesh), overTime, _currentWidth,
                                _WidthOf(val));
}

void Bar::ChangeToInstantly(float val) {
  _EndChange();
  _ChangeMesh(_WidthOf(val));
}

void Bar::FadeIn(float time, float afterTime) {
  for (const auto& quad : _quads) quad->FadeIn(time, afterTime);
}

void Bar::FadeOut(float time, float afterTime) {
  for (const auto& quad : _quads) quad->FadeOut(time, afterTime);
}

void Bar::SetColor(engine::Color32 color32) {
  for (const auto& quad : _quads) quad->SetColor32(color32);
}

void Bar::SetAlpha(float alpha) {
  for (const auto& quad : _quads) quad->SetAlpha(alpha);
}

void Bar::Destroy() {
  _EndChange();
  engine::Destroy(std::exchange(_myT, {}));
  _quads.clear();
}
