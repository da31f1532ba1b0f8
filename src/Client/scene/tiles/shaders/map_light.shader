// A spot of light that is added to a 2D map, such as a figure's head light.
shader "J/Scene/SpriteAdditiveOrder5"
queue 2609
property _MainTex texture clear
property _Color color 1 1 1 1
property _intensity float 1
blend source.a 1 0 1
depthWrite off

both
    #include "map_quad.glsl"

fragment
    void main()
    {
        outColor = texture(_MainTex, uv) * _Color;
        outColor.rgb *= _intensity;
    }
