uniform float _Ambient;            // 1 is day
uniform vec4 _NightFactors1;       // how much each colour counts for the brightness that is left at night
uniform vec4 _NightFactors2;       // the colour of the moonlight
uniform vec4 _DynamicLights[32];   // x and y in the world, intensity, radius
uniform float _MinLight;           // keeps fighters visible where no lamp is

vec4 Shade(vec4 color) {
    if (_Ambient >= 1.0) return color;
    float light = _Ambient;
    for (int i = 0; i < 32; ++i) {
        vec4 lamp = _DynamicLights[i];
        if (lamp.z <= 0.0) break;
        light += lamp.z * (1.0 - smoothstep(0.3, 1.0, distance(worldPosition, lamp.xy) / lamp.w));
    }
    vec3 byNight = dot(color.rgb, _NightFactors1.rgb) * _NightFactors2.rgb;
    return vec4(mix(byNight, color.rgb, clamp(light, _MinLight, 1.0)), color.a);
}
