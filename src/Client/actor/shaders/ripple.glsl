// Where a rippling model is on the screen, for vertex bodies. The shader declares _WavePower, the ripple's amplitude in world units, and
// _WaveFreq, its radians per unit of height.
vec4 rippled(vec3 worldPosition)
{
    vec4 seen = _View * vec4(worldPosition, 1.0);
    seen.x += sin(seen.y * _WaveFreq + _Time.x * 10.0) * _WavePower;
    return _Projection * seen;
}
