vec4 Shade(vec4 color) { return vec4(color.rgb, 0.0); }
