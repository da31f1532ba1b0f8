// The image of a battle scene while it is faded, tinted or brightened.
shader "J/Scene/SceneSpriteOrder5ForBattle"
queue 2605
property _MainTex texture clear
property _Color color 1 1 1 1
property _intensity float 1
blend source.a 1-source.a 1 1-source.a
depthWrite off

both
    #include "map_quad.glsl"

fragment
    void main()
    {
        outColor = texture(_MainTex, uv) * _Color;
        outColor.rgb *= _intensity;
    }
