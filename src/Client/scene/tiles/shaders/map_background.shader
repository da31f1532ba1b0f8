// A still image behind a 2D map.
shader "J/Scene/SpriteOrder3"
queue 2603
property _MainTex texture clear
property _alpha float 1
property _Alpha float 1
blend source.a 1-source.a 1 1-source.a
depthWrite off

both
    #include "map_quad.glsl"

fragment
    void main()
    {
        outColor = texture(_MainTex, uv);
        outColor.a *= _alpha * _Alpha;
    }
