// An opaque surface with directional and ambient light, or with baked light if it has a light map.
shader "Lit"
queue solid
tag Mirror On
property _MainTex texture white
property _Color color 1 1 1 1
property _Gloss float 0.25

both
    #include "light.glsl"
    varying vec2 uv;
    varying vec3 position;
    varying vec3 normal;
    #ifdef LIGHTMAP
    uniform sampler2D _LightMap;
    varying vec2 lightMapUv;
    #endif

vertex
    void main()
    {
        gl_Position = toClip(inPosition);
        position = toWorld(inPosition);
        normal = normalToWorld(inNormal);
        uv = placed(inUv0.xy, _MainTex_place);
    #ifdef LIGHTMAP
        lightMapUv = placed(inUv1.xy, inLightMapPlace);
    #endif
    }

fragment
    void main()
    {
        vec4 color = texture(_MainTex, uv) * _Color;
    #ifdef LIGHTMAP
        vec3 seen = color.rgb * texture(_LightMap, lightMapUv).rgb;
    #else
        vec3 seen = lit(color.rgb, normalize(normal), position, _Gloss);
    #endif
        outColor = vec4(fogged(seen, position), color.a);
    }
