// The texture says how far it is to the edge of a letter. The whole part of uv.x says what is drawn: 0 is the letter,
// 1 its outline; 2 and 3 are those of a bold letter. 4 is an emoji, whose colours the texture has.
const float AtEdge = 192.0 / 255.0;
const float PerPixel = 20.0 / 255.0;

// In pixels of the texture. A letter is a bit fatter than in its font, which rounds its corners.
const float Growth = 0.4;
const float BoldGrowth = 1.2;
const float Outline = 5.0;

vec4 Shade(vec4 color) {
    float part = floor(uv.x);
    if (part == 4.0) return texture(_MainTex, vec2(uv.x - part, uv.y)) * tint.a;
    float outside = (AtEdge - texture(_MainTex, vec2(uv.x - part, uv.y)).r) / PerPixel;
    float fromLetter = outside - (part < 2.0 ? Growth : BoldGrowth);
    float onScreen = length(dFdx(uv) * vec2(textureSize(_MainTex, 0)));  // how many of them a pixel of the screen covers

    if (mod(part, 2.0) == 0.0) return tint * clamp(0.5 - fromLetter / onScreen, 0.0, 1.0);
    // While a text fades, one sees through it. So there is no outline under the letter itself, but for its soft edge; and
    // outlines fade sooner than letters, since those of neighbours overlap.
    float shown = clamp(0.5 - (fromLetter - Outline) / onScreen, 0.0, 1.0);
    return tint * tint.a * shown * clamp(1.5 + fromLetter / onScreen, 0.0, 1.0);
}
