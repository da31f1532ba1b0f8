// A tile with holes in the rain.
shader "J/Scene/ScenefloorWaterFlowAlpha"
queue 2605
property _MainTex texture clear
property _Normal texture flat
property _TexAtlasTiling vector 1 1 1 1
property _UVStrength float 0
property _ColorIntensity float 1
blend source.a 1-source.a 1 1-source.a

both
    #include "map_water.glsl"

fragment
    void main()
    {
        outColor = underWater();
        if (outColor.a < 0.004) discard;
    }
