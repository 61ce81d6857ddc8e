// Grey by `_Grey`; the x of the second texture coordinates turns it white.
#include "AlphaMap.part"
#include "Grey.part"
#include "Flash.part"
uniform float _Grey;
vec4 Shade() { return Flash(Grey(Sprite(), _Grey), uv1.x); }
