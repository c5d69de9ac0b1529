// Light that runs over everything with this shader, from the left of the screen to the right.
const float Speed = 1100.0, Distance = 4400.0;  // in units per second, and between two gleams

vec4 Shade(vec4 color) {
    float behind = mod(seconds * Speed - worldPosition.x - 0.4 * worldPosition.y, Distance);
    float light = smoothstep(0.0, 30.0, behind) - smoothstep(50.0, 80.0, behind)
                + 0.6 * (smoothstep(100.0, 115.0, behind) - smoothstep(115.0, 130.0, behind));
    return vec4(mix(color.rgb, vec3(color.a), 0.45 * light), color.a);
}
