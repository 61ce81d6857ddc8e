#pragma blend Multiply
#include "AlphaMap.part"
vec4 Shade() { return Sprite(); }
