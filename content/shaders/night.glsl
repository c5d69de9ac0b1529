uniform float _Ambient;            // 1 is day
uniform vec4 _NightFactors1;       // how much each colour counts for the brightness that is left at night
uniform vec4 _NightFactors2;       // the colour of the moonlight
uniform vec4 _DynamicLights[32];   // x and y in the world, intensity, radius
uniform float _MinLight;           // keeps fighters visible where no lamp is

const vec3 LampColor = vec3(1.24, 0.87, 0.5);  // as in lightmap.glsl

vec4 Shade(vec4 color) {
    if (_Ambient >= 1.0) return color;
    float lamps = 0.0;
    for (int i = 0; i < 32; ++i) {
        vec4 lamp = _DynamicLights[i];
        if (lamp.z <= 0.0) break;
        vec2 offset = (worldPosition - lamp.xy) * vec2(1.0, 4.0 / 3.0);  // the map is seen at an angle
        lamps += lamp.z * (1.0 - smoothstep(0.1, 1.0, length(offset) / lamp.w));
    }
    lamps = min(lamps, 1.0 - _Ambient);
    vec3 byNight = dot(color.rgb, _NightFactors1.rgb) * _NightFactors2.rgb;
    float grey = dot(color.rgb, vec3(0.3, 0.6, 0.1));
    vec3 byLamp = mix(color.rgb, vec3(grey), 0.6) * LampColor;
    vec3 lit = mix(color.rgb, byLamp, lamps);
    return vec4(mix(byNight, lit, max(_Ambient + lamps, _MinLight)), color.a);
}
