// The x of the second texture coordinates turns it white.
#include "AlphaMap.part"
#include "Flash.part"
vec4 Shade() { return Flash(Sprite(), uv1.x); }
