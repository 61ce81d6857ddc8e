// `_Grey` turns it grey.
#include "AlphaMap.part"
#include "Grey.part"
uniform float _Grey;
vec4 Shade() { return Grey(Sprite(), _Grey); }
