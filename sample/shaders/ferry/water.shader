// The river: the reflection camera's image, distorted by small waves.
shader "Ferry/Water"
queue solid 300
property _Ripples texture white
property _Color color 0.1 0.2 0.3 1

both
    varying vec3 position;

vertex
    void main()
    {
        position = toWorld(inPosition);
        gl_Position = toClip(inPosition);
    }

fragment
    #include "air.glsl"
    uniform sampler2D _Reflection;

    void main()
    {
        vec3 way = position - _CameraPosition.xyz;
        float distance = length(way);
        vec2 at = position.xz;
        vec2 wave = vec2(
            texture(_Ripples, at * vec2(0.035, 0.09) + _Time.x * vec2(0.006, 0.011)).r,
            texture(_Ripples, at * vec2(0.11, 0.23) - _Time.x * vec2(0.013, 0.008)).r) - 0.5;
        float calm = 1.0 / (1.0 + distance * 0.03);
        vec2 seen = gl_FragCoord.xy * _ScreenSize.zw;
        seen.y = 1.0 - seen.y;
        seen += vec2(wave.y * 0.03, (wave.x + wave.y) * 0.10) * calm;
        vec3 mirrored = texture(_Reflection, seen).rgb;
        // Fresnel: a steep view shows the water's own colour, a flat one the reflection.
        float flat_ = 1.0 + way.y / distance;
        vec3 color = mix(_Color.rgb * (_SkyMiddle.rgb + 0.15), mirrored, clamp(0.25 + flat_ * flat_ * 0.75, 0.0, 0.95));
        color += _SkyLow.rgb * smoothstep(0.16, 0.34, wave.x + wave.y * 0.6) * 0.12 * calm;
        outColor = vec4(hazed(color, position), 1.0);
    }
