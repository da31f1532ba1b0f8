// An opaque tile in the rain, or a background that has turned into water.
shader "J/Scene/ScenefloorWaterFlow"
queue solid
property _MainTex texture clear
property _Normal texture flat
property _TexAtlasTiling vector 1 1 1 1
property _UVStrength float 0
property _ColorIntensity float 1

both
    #include "map_water.glsl"

fragment
    void main()
    {
        outColor = vec4(underWater().rgb, 1.0);
    }
