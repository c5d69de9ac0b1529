uniform vec4 _ColorMatrix[4];  // its columns

// The matrix applies to colours without premultiplied alpha.
vec4 Shade(vec4 color) {
    if (color.a == 0.0) return color;
    vec4 plain = vec4(color.rgb / color.a, color.a);
    vec4 changed = clamp(mat4(_ColorMatrix[0], _ColorMatrix[1], _ColorMatrix[2], _ColorMatrix[3]) * plain, 0.0, 1.0);
    return vec4(changed.rgb * changed.a, changed.a);
}
