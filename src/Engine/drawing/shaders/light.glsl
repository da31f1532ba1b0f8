// One directional light plus hemispheric ambient light. A little wrap lighting keeps the shape visible on the dark side.
uniform vec4 _SunDirection, _LightColor, _AmbientSky, _AmbientGround, _FogColor, _FogRange;

vec3 lit(vec3 color, vec3 normal, vec3 position, float gloss)
{
    vec3 toLight = -_SunDirection.xyz;
    float facing = dot(normal, toLight);
    float direct = max(facing, 0.0) * 0.85 + pow(facing * 0.5 + 0.5, 2.0) * 0.15;
    vec3 ambient = mix(_AmbientGround.rgb, _AmbientSky.rgb, normal.y * 0.5 + 0.5);
    vec3 toCamera = normalize(_CameraPosition.xyz - position);
    float shine = pow(max(dot(normal, normalize(toLight + toCamera)), 0.0), 48.0) * step(0.0, facing) * gloss;
    return color * (ambient + _LightColor.rgb * direct) + _LightColor.rgb * shine;
}

vec3 fogged(vec3 color, vec3 position)
{
    if (_FogRange.y <= _FogRange.x) return color;
    float distance = length(_CameraPosition.xyz - position);
    return mix(color, _FogColor.rgb, clamp((distance - _FogRange.x) / (_FogRange.y - _FogRange.x), 0.0, 1.0));
}
