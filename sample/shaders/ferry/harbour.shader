// The water at the landing. It reflects the sky procedurally, and the scene too if a JReflection supplies a texture.
shader "Ferry/Harbour"
queue solid 300
property _Ripples texture white
property _ReflectionTex texture clear
property _Color color 0.1 0.2 0.3 1

both
    varying vec3 position;
    varying vec4 heaven;     // the sky's colour, and the reflectance at this angle

vertex
    #include "air.glsl"
    void main()
    {
        position = toWorld(inPosition);
        gl_Position = toClip(inPosition);
        vec3 way = normalize(position - _CameraPosition.xyz);
        heaven = vec4(sky(vec3(way.x, -0.6 * way.y, way.z)), min(0.3 + 0.7 * (1.0 + way.y) * (1.0 + way.y), 0.95));
    }

fragment
    uniform vec4 _SkyMiddle, _SkyLow;

    void main()
    {
        vec2 wave = vec2(
            texture(_Ripples, position.xz * vec2(0.035, 0.09) + _Time.x * vec2(0.006, 0.011)).r,
            texture(_Ripples, position.xz * vec2(0.11, 0.23) - _Time.x * vec2(0.013, 0.008)).r) - 0.5;
        vec4 thing = texture(_ReflectionTex, gl_FragCoord.xy * _ScreenSize.zw + vec2(wave.y * 0.022, (wave.x + wave.y) * 0.02));
        vec3 color = mix(_Color.rgb * (_SkyMiddle.rgb + 0.15), heaven.rgb * (1.0 - thing.a) + thing.rgb, heaven.a + 0.3 * wave.x);
        outColor = vec4(color + _SkyLow.rgb * smoothstep(0.14, 0.32, wave.x + wave.y * 0.6) * 0.1, 1.0);
    }
