#pragma blend Additive
vec4 Shade() { return color; }
