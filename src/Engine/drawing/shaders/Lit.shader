// A surface under the sun and the sky.
shader "Lit"
queue solid
property _MainTex texture white
property _Color color 1 1 1 1
property _Gloss float 0.25

both
    #include "light.glsl"
    varying vec2 uv;
    varying vec3 position;
    varying vec3 normal;

vertex
    void main()
    {
        gl_Position = toClip(inPosition);
        position = toWorld(inPosition);
        normal = normalToWorld(inNormal);
        uv = placed(inUv0.xy, _MainTex_place);
    }

fragment
    void main()
    {
        vec4 color = texture(_MainTex, uv) * _Color;
        outColor = vec4(fogged(lit(color.rgb, normalize(normal), position, _Gloss), position), color.a);
    }
