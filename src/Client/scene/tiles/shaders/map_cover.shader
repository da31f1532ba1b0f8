// A quad over a 2D map. Without an image it darkens what lies below it.
shader "J/Scene/SpriteOrder7"
queue 2608
property _MainTex texture black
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
