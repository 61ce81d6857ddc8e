// Fades toward the edges of the fourth texture coordinates.
#include "AlphaMap.part"
vec4 Shade() {
  vec2 inward = min(uv3, 1.0 - uv3);
  return Sprite() * vec4(1, 1, 1, smoothstep(0.0, 0.15, min(inward.x, inward.y)));
}
