// A frame over a second picture of the same size, with a gleam that passes over both now and then.
uniform sampler2D _MainTex;
uniform sampler2D _ToneTex;
vec4 Shade() {
  vec4 frame = texture(_MainTex, uv0), tone = texture(_ToneTex, uv0);
  vec3 shade = mix(tone.rgb, frame.rgb, frame.a);
  float band = abs(fract((uv0.x - uv0.y) * 0.15 - time * 0.35) - 0.5) * 2.0;
  return vec4(shade * (1.0 + 0.3 * smoothstep(0.93, 0.96, band)), max(frame.a, tone.a)) * color;
}
