// The valley's atmosphere: the sky colour in a direction, and the haze between a point and the camera. _SunPlace is the
// direction and size of the sun or moon; _Haze is the haze's density and height.
uniform vec4 _SkyTop, _SkyMiddle, _SkyLow, _SunPlace, _SunGlow, _Haze;

vec3 sky(vec3 direction)
{
    float height = max(direction.y, 0.0);
    vec3 color = mix(_SkyLow.rgb, _SkyMiddle.rgb, smoothstep(0.0, 0.2, height));
    color = mix(color, _SkyTop.rgb, smoothstep(0.08, 0.5, height));
    float near = max(dot(direction, _SunPlace.xyz), 0.0);
    near *= near; near *= near;
    float nearer = near * near; nearer *= nearer; nearer *= nearer;
    return color + _SunGlow.rgb * (near * 0.25 + nearer * 0.3);
}

vec3 hazed(vec3 color, vec3 position)
{
    vec3 way = position - _CameraPosition.xyz;
    float distance = length(way);
    float thin = exp(-max(position.y, 0.0) / _Haze.y);
    float amount = 1.0 - exp(-distance * _Haze.x * (0.35 + 0.65 * thin));
    vec3 direction = way / distance;
    direction.y = abs(direction.y) * 0.5;
    return mix(color, sky(normalize(direction)), amount);
}
