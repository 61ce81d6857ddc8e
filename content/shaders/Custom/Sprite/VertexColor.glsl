vec4 Shade() { return color; }
