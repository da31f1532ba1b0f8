// A map image with a ring running over it. Lengths are in texture widths. The ring fades towards "_Radius".
shader "J/Scene/RippleEffect"
property _MainTex texture white
property _Color color 1 1 1 1
property _intensity float 1
property _Center vector 0.5 0.5 0 0
// The largest shift, the width of the ring, and how far its front has come.
property _WaveIntensity float 0.02
property _RingWidth float 0.2
property _PastDistance float 0
property _Radius float 0.6
blend source.a 1-source.a
depthWrite off
cull off

both
    varying vec2 uv;

vertex
    void main()
    {
        gl_Position = toClip(inPosition);
        uv = placed(inUv0.xy, _MainTex_place);
    }

fragment
    #include "ring.glsl"
    void main()
    {
        vec2 scale = vec2(1.0, _MainTex_size.w * _MainTex_size.x);
        float fade = 1.0 - smoothstep(0.0, _Radius, length((uv - _Center.xy) * scale));
        vec2 offset = ringOffset(uv, _Center.xy, scale, _PastDistance - _RingWidth * 0.5, _RingWidth);
        vec4 color = texture(_MainTex, uv + offset * _WaveIntensity * fade) * _Color;
        outColor = vec4(color.rgb * _intensity, color.a);
    }
