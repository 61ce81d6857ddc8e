uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST;
vec4 Shade() { return texture(_MainTex, uv0 * _MainTex_ST.xy + _MainTex_ST.zw) * color; }
