// A band of light runs over it every two seconds.
#include "AlphaMap.part"
vec4 Shade() {
  vec4 shade = Sprite();
  float band = abs(fract((place.x + place.y) * 0.5 - time * 0.5) - 0.5) * 2.0;
  return vec4(shade.rgb + 0.6 * smoothstep(0.9, 1.0, band), shade.a);
}
