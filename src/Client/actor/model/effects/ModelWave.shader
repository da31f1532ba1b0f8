// A character that ripples sideways on the screen and fades by the alpha of _Color. The first pass writes depth, so that only its
// nearest surface shows.
shader "J/ModelEffect/ModelWave"
queue transparent
tag RenderType Transparent
property _MainTex texture white
property _Color color 1 1 1 1
property _intensity float 1
property _Cutoff float 0.5
property _Gloss float 0.1
property _RimColor color 0 0 0 1
property _RimPower float 1
property _WavePower float 0.1
property _WaveFreq float 8

both
    #include "light.glsl"
    #include "character.glsl"

vertex
    #include "ripple.glsl"
    void main()
    {
        placeCharacter(inPosition, inNormal);
        gl_Position = rippled(position);
    }

pass Depth
mask none
fragment
    void main()
    {
        if (characterAlbedo().a <= 0.0) discard;
        outColor = vec4(0.0);
    }

pass Color
blend source.a 1-source.a 1 1-source.a
depth lessOrEqual
depthWrite off
fragment
    void main()
    {
        vec4 albedo = characterAlbedo();
        outColor = vec4(shadeCharacter(albedo.rgb, _intensity) + rimLight(_RimColor.rgb, _RimPower), clamp(albedo.a, 0.0, 1.0));
    }
