// A scrolling background. Its speed is in image widths and heights per second.
shader "J/Scene/ScrollingUVs"
queue 2604
property _MainTex texture clear
property _alpha float 1
property _xSpeed float 0
property _ySpeed float 0
blend source.a 1-source.a 1 1-source.a
depthWrite off

both
    #include "map_quad.glsl"

fragment
    void main()
    {
        outColor = texture(_MainTex, uv + fract(vec2(_xSpeed, _ySpeed) * _Time.x));
        outColor.a *= _alpha;
    }
