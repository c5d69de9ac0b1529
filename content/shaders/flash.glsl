// A figure that was hit: reddened, whatever the light.
vec4 Shade(vec4 color) { return vec4(mix(color.rgb, vec3(1.0, 0.35, 0.25) * color.a, 0.5), color.a); }
