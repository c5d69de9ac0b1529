uniform sampler2D _LightmapTex;  // covers the same area as the sprite; white is day
uniform float _Ambient;          // the light where no lamp is
uniform vec4 _NightFactors1;     // how much each colour counts for the brightness that is left at night
uniform vec4 _NightFactors2;     // the colour of the moonlight

const vec3 LampColor = vec3(1.24, 0.87, 0.5);  // as in night.glsl

vec4 Shade(vec4 color) {
    float light = texture(_LightmapTex, uv).r;
    vec3 byNight = dot(color.rgb, _NightFactors1.rgb) * _NightFactors2.rgb;
    float grey = dot(color.rgb, vec3(0.3, 0.6, 0.1));
    vec3 byLamp = mix(color.rgb, vec3(grey), 0.6) * LampColor;
    vec3 lit = mix(color.rgb, byLamp, max(light - _Ambient, 0.0));
    return vec4(mix(byNight, lit, light), color.a);
}
