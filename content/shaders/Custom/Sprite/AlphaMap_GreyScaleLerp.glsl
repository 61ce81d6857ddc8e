// The y of the second texture coordinates turns it grey.
#include "AlphaMap.part"
#include "Grey.part"
vec4 Shade() { return Grey(Sprite(), uv1.y); }
