// A shock wave computed at the vertices of a grid. Lengths are in screen widths; "_WaveSize" is 2 pi over the ring's width.
shader "J/FX/ScreenDistortionEffect2"
property _MainTex texture white
property _Radius float 0
property _CenterX float 0.5
property _CenterY float 0.5
property _WaveSize float 20
queue overlay
depth always
depthWrite off
cull off

both
    varying vec2 uv;

vertex
    #include "ring.glsl"
    void main()
    {
        gl_Position = vec4(inPosition.xy, 0.0, 1.0);
        vec2 point = inPosition.xy * 0.5 + 0.5;
        float width = _WaveSize > 0.0 ? 6.2831853 / _WaveSize : 0.0;
        vec2 offset = ringOffset(point, vec2(_CenterX, _CenterY), vec2(1.0, _ScreenSize.y * _ScreenSize.z), _Radius, width);
        uv = point + offset * min(width, _Radius) * 0.1;
    }

fragment
    void main() { outColor = texture(_MainTex, uv); }
