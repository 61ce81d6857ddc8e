// Breathes light.
#include "AlphaMap.part"
vec4 Shade() {
  vec4 shade = Sprite();
  return vec4(shade.rgb * (1.25 + 0.25 * sin(time * 4.0)), shade.a);
}
