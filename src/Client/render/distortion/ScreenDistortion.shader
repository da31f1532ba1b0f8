// A shock wave. Lengths are in screen widths; "_WaveSize" is the width of the ring.
shader "J/ScreenEffect/ScreenDistortionEffect"
property _MainTex texture white
property _Radius float 0
property _CenterX float 0.5
property _CenterY float 0.5
property _WaveSize float 0.2
queue overlay
depth always
depthWrite off
cull off

both
    #include "blit.glsl"

fragment
    #include "ring.glsl"
    void main()
    {
        vec2 offset = ringOffset(uv, vec2(_CenterX, _CenterY), vec2(1.0, _MainTex_size.w * _MainTex_size.x), _Radius, _WaveSize);
        outColor = texture(_MainTex, uv + offset * min(_WaveSize, _Radius) * 0.1);
    }
