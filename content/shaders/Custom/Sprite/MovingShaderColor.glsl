// Waves of `_color` that run through the sprite to the right, at the pace `_freq`. `_wavelength` and the head
// start `_xShift` are in units of the design screen. Only what rises above `_different1` is seen.
#include "AlphaMap.part"
uniform vec4 _color;
uniform float _freq, _wavelength, _different1, _xShift;
vec4 Shade() {
  float wave = sin((place.x * 568.0 + _xShift) * 6.2832 / _wavelength - time * _freq);
  vec4 sprite = Sprite();
  return vec4(mix(sprite.rgb, _color.rgb, 0.7 * clamp(wave - _different1, 0.0, 1.0)), sprite.a);
}
