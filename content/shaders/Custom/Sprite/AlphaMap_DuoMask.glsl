#include "AlphaMap.part"
uniform sampler2D _MaskTex, _MaskTex2;
uniform vec4 _MaskTex_ST, _MaskTex2_ST;
vec4 Shade() {
  float first = texture(_MaskTex, uv0 * _MaskTex_ST.xy + _MaskTex_ST.zw).a;
  return Sprite() * vec4(1, 1, 1, first * texture(_MaskTex2, uv0 * _MaskTex2_ST.xy + _MaskTex2_ST.zw).a);
}
