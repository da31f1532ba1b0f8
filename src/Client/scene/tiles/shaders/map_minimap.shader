// The minimap ground: the whole map in one image.
shader "J/Scene/SpriteAlphaOrder6"
queue 2606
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
