#pragma blend LinearBurn
#include "AlphaMap.part"
vec4 Shade() { return Sprite(); }
