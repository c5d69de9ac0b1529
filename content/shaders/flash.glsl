// A figure that was hit: nearly white, whatever the light.
vec4 Shade(vec4 color) { return mix(color, vec4(color.a), 0.8); }
