// Passes over from the first to the fourth texture coordinates by the y of the second.
#include "AlphaMap.part"
vec4 Shade() { return mix(Texel(uv0), Texel(uv3), clamp(uv1.y, 0.0, 1.0)) * color; }
