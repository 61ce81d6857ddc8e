// Hides what is drawn later behind it, and shows nothing itself.
#pragma depth write
#pragma color none
vec4 Shade() { return vec4(1); }
