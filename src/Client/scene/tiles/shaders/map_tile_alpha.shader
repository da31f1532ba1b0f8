// A tile with holes, through which backgrounds show. It writes depth, so that the minimap ground stays below it.
shader "J/Scene/SpriteAlphaOrder5"
queue 2605
property _MainTex texture clear
property _alpha float 1
property _Alpha float 1
blend source.a 1-source.a 1 1-source.a
depthWrite on

both
    #include "map_quad.glsl"

fragment
    void main()
    {
        outColor = texture(_MainTex, uv);
        outColor.a *= _alpha * _Alpha;
        if (outColor.a < 0.004) discard;
    }
