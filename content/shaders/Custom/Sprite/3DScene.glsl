// The picture behind a battle's scene. A grey `_Color` of 0.5 shows it as it is drawn.
#pragma blend None
#pragma queue 2800
uniform sampler2D _MainTex;
uniform vec4 _Color;
vec4 Shade() { return vec4(texture(_MainTex, uv0).rgb * color.rgb * _Color.rgb * 2.0, 1); }
