// `_Flash` turns it white, `_Grey` grey.
#include "Flash.part"
#include "Grey.part"
uniform sampler2D _MainTex;
uniform float _Flash, _Grey;
vec4 Shade() { return Flash(Grey(texture(_MainTex, uv0) * color, _Grey), _Flash); }
