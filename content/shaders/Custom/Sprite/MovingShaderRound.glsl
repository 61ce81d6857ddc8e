// Gleams that circle around the point (`_centerX`, `_centerY`) of the texture. `_wavelength` is their number
// and `_freq` their pace. A gleam is the part of a wave above `_different1`, times `_different2`.
// The ink of outlines doesn't shine.
#include "AlphaMap.part"
uniform float _freq, _wavelength, _different1, _different2, _centerX, _centerY;
vec4 Shade() {
  vec2 way = (uv0 - vec2(_centerX, _centerY)) * vec2(textureSize(_MainTex, 0));
  float wave = sin(atan(way.y, way.x) * _wavelength + time * _freq);
  vec4 sprite = Sprite();
  float gleam = clamp((wave - _different1) * _different2, 0.0, 1.0);
  gleam *= smoothstep(0.3, 0.5, max(sprite.r, max(sprite.g, sprite.b)));
  return vec4(mix(sprite.rgb, vec3(1.0), 0.7 * gleam), sprite.a);
}
