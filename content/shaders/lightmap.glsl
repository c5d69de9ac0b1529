uniform sampler2D _LightmapTex;  // covers the same area as the sprite; white is day
uniform vec4 _NightFactors1;     // how much each colour counts for the brightness that is left at night
uniform vec4 _NightFactors2;     // the colour of the moonlight

vec4 Shade(vec4 color) {
    vec3 byNight = dot(color.rgb, _NightFactors1.rgb) * _NightFactors2.rgb;
    return vec4(mix(byNight, color.rgb, texture(_LightmapTex, uv).r), color.a);
}
