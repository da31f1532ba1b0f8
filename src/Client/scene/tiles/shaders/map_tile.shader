// An opaque tile of a 2D map.
shader "J/Scene/SpriteOrder2"
queue solid
property _MainTex texture clear

both
    #include "map_quad.glsl"

fragment
    void main()
    {
        outColor = vec4(texture(_MainTex, uv).rgb, 1.0);
    }
