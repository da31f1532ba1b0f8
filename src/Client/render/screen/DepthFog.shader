// Fog that thickens from "_FogStart" to "_FogEnd", both fractions of the distance to the far plane.
shader "Hiden/J/Scene/DepthFog"
property _MainTex texture white
property _FogColor color 0 0 0 0
property _Strength float 1
property _FogStart float 0
property _FogEnd float 1
// The camera's near and far plane, and 1 if it is orthographic.
property _DepthRange vector 0.3 1000 0 0
queue overlay
depth always
depthWrite off
cull off

both
    #include "blit.glsl"

fragment
    uniform sampler2D _DepthTexture;
    uniform vec4 _DepthTexture_size;

    void main()
    {
        float near = _DepthRange.x, far = _DepthRange.y, depth = texture(_DepthTexture, uv).r;
        float distance = _DepthRange.z > 0.5 ? mix(near, far, depth) : near * far / mix(far, near, depth);
        float fog = clamp((distance / far - _FogStart) / max(_FogEnd - _FogStart, 0.0001), 0.0, 1.0);
        // Without a DepthHelper the sampler holds one white texel, which would put everything on the far plane.
        if (_DepthTexture_size.z < 2.0) fog = 0.0;
        vec4 color = texture(_MainTex, uv);
        outColor = vec4(mix(color.rgb, _FogColor.rgb, clamp(fog * _Strength, 0.0, 1.0)), color.a);
    }
