// Shadows that overlap are no darker than one. Their soft edge counts only where it is more than half as dark as the
// shadow itself.
#pragma stencil once

vec4 Shade(vec4 color) {
    if (color.a < 0.5 * tint.a) discard;
    return color;
}
