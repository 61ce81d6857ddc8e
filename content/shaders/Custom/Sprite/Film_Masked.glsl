// What a camera has filmed, within the shape of a mask.
#pragma blend Premultiplied
uniform sampler2D _MainTex, _MaskTex;
vec4 Shade() { return texture(_MainTex, uv0) * vec4(color.rgb, 1) * color.a * texture(_MaskTex, uv0).a; }
