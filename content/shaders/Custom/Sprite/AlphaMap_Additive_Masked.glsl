// Light that moves over a shape: the mask lies on the fourth texture coordinates.
#pragma blend Additive
#include "AlphaMap.part"
uniform sampler2D _MaskTex;
vec4 Shade() { return Sprite() * vec4(1, 1, 1, texture(_MaskTex, uv3).a); }
