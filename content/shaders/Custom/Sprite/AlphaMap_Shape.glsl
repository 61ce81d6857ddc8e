// The picture's outline, filled with the colour.
#include "AlphaMap.part"
vec4 Shade() { return vec4(color.rgb, Sprite().a); }
