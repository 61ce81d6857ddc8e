// Both the picture and its mask can be moved by their offsets. The mask lies on the fourth texture
// coordinates, which are the first where a mesh has none.
#include "AlphaMap.part"
uniform sampler2D _MaskTex;
uniform vec4 _MaskTex_ST;
vec4 Shade() { return Sprite() * vec4(1, 1, 1, texture(_MaskTex, uv3 * _MaskTex_ST.xy + _MaskTex_ST.zw).a); }
