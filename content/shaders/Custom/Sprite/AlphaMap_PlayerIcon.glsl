// The second texture coordinates: x turns it white, y grey.
#include "AlphaMap.part"
#include "Grey.part"
#include "Flash.part"
vec4 Shade() { return Flash(Grey(Sprite(), uv1.y), uv1.x); }
