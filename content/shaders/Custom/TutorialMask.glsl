// A tint over the whole view, but for a box with round corners and a soft edge. Places and sizes are shares of
// the view, whose own size is in `_View_Fade.xy`.
uniform vec4 _Pos_Size, _View_Fade, _TintColor;
vec4 Shade() {
  vec2 outside = (abs(uv0 - 0.5 - _Pos_Size.xy) - _Pos_Size.zw / 2.0) / _View_Fade.zw;
  float cover = _Pos_Size.z > 0.0 ? smoothstep(0.0, 1.0, length(max(outside, 0.0))) : 1.0;
  return vec4(_TintColor.rgb, _TintColor.a * cover) * color;
}
