// A gleam of `_color` that sweeps across the screen, seen where the sprite is opaque. `_freq` is its pace,
// `_wavelength` the way from one to the next, and `_different1` sets it ahead.
#include "AlphaMap.part"
uniform vec4 _color;
uniform float _freq, _wavelength, _different1;
vec4 Shade() {
  float way = (place.x - 0.6 * place.y) * 12.0 / _wavelength - time * _freq / 32.0 + _different1;
  float fromMiddle = abs(fract(way) - 0.5);
  return vec4(_color.rgb, _color.a * Sprite().a * (1.0 - smoothstep(0.002, 0.012, fromMiddle)));
}
