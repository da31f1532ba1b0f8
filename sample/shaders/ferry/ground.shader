// Flat ground with a light map: red is the sunlight and green the lamp light. The texture repeats every _Span units.
shader "Ferry/Ground"
queue solid 100
property _MainTex texture white
property _Span float 8

both
    varying vec2 uv;
    varying vec2 lightMapUv;
    varying vec3 haze;
    varying vec3 tint;

vertex
    #include "air.glsl"
    void main()
    {
        vec3 position = toWorld(inPosition);
        gl_Position = toClip(inPosition);
        uv = position.xz / _Span;
        haze = hazed(vec3(0.0), position);
        tint = hazed(inColor.rgb, position) - haze;
    #ifdef LIGHTMAP
        lightMapUv = placed(inUv1.xy, inLightMapPlace);
    #else
        lightMapUv = vec2(0.0);
    #endif
    }

fragment
    #include "light.glsl"
    uniform vec4 _LampColor;
    #ifdef LIGHTMAP
    uniform sampler2D _LightMap;
    #endif

    void main()
    {
    #ifdef LIGHTMAP
        vec2 baked = texture(_LightMap, lightMapUv).rg;
    #else
        vec2 baked = vec2(1.0, 0.0);
    #endif
        vec3 light = _AmbientSky.rgb + _LightColor.rgb * 0.85 * baked.r + _LampColor.rgb * 0.55 * baked.g;
        outColor = vec4(texture(_MainTex, uv).rgb * tint * light + haze, 1.0);
    }
