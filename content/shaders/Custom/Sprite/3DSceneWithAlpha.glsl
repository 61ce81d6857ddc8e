// The cut-outs of a battle's scene, behind the enemy and its shadow. A grey `_Color` of 0.5 shows them as drawn.
#pragma queue 2900
uniform sampler2D _MainTex;
uniform vec4 _Color;
vec4 Shade() { return texture(_MainTex, uv0) * color * vec4(_Color.rgb * 2.0, 1); }
