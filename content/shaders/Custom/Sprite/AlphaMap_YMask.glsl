// Shows what lies between `_Low` and `_Up` in the world.
#include "AlphaMap.part"
uniform float _Low, _Up;
vec4 Shade() { return place.y < _Low || place.y > _Up ? vec4(0) : Sprite(); }
