// `_Flash` turns it white.
#include "Flash.part"
uniform sampler2D _MainTex;
uniform float _Flash;
vec4 Shade() { return Flash(texture(_MainTex, uv0) * color, _Flash); }
