// Light in the colour of its vertices, which burns almost white where the texture is opaque.
uniform sampler2D _MainTex;
vec4 Shade() {
  float alpha = texture(_MainTex, uv0).a;
  return vec4(mix(color.rgb, vec3(1), 0.15 + 0.55 * smoothstep(0.65, 1.0, alpha)), alpha * color.a);
}
