#pragma blend Darken
#include "AlphaMap.part"
vec4 Shade() { return Sprite(); }
