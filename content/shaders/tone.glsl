uniform vec4 _RGBV;  // a colour, and how much it tints

vec4 Shade(vec4 color) {
    return vec4(color.rgb * mix(vec3(1), _RGBV.rgb, _RGBV.a), color.a);
}
