// A model that can be seen through: two tones of light, and its colour's alpha. It hides its own far side.
shader "J/Model/Scene/ToonTransparent"
queue transparent
property _MainTex texture white
property _Color color 1 1 1 1
property _intensity float 1
property _Cutoff float 0.05

both
    #include "light.glsl"
    varying vec2 uv;
    varying vec3 position;
    varying vec3 normal;

pass "depth"
mask none

vertex
    void main()
    {
        gl_Position = toClip(inPosition);
        uv = placed(inUv0.xy, _MainTex_place);
        position = toWorld(inPosition);
        normal = normalToWorld(inNormal);
    }

fragment
    void main()
    {
        if (texture(_MainTex, uv).a * _Color.a < _Cutoff) discard;
        outColor = vec4(0.0);
    }

pass "color"
blend source.a 1-source.a 1 1-source.a
depthWrite off
depth lessOrEqual

vertex
    void main()
    {
        gl_Position = toClip(inPosition);
        uv = placed(inUv0.xy, _MainTex_place);
        position = toWorld(inPosition);
        normal = normalToWorld(inNormal);
    }

fragment
    void main()
    {
        vec4 surface = texture(_MainTex, uv) * _Color;
        if (surface.a < _Cutoff) discard;
        float lit = smoothstep(-0.05, 0.05, dot(normalize(normal), -_SunDirection.xyz));
        vec3 light = mix(_AmbientSky.rgb, _LightColor.rgb + _AmbientSky.rgb * 0.5, lit) * _intensity;
        outColor = vec4(fogged(surface.rgb * light, position), surface.a);
    }
