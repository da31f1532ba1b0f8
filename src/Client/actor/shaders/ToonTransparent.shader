// A transparent model; its opacity is the alpha of _Color. The first pass writes depth, so that only its nearest surface shows.
shader "J/Model/Scene/ToonTransparent"
variant "J/Character/Unlit/Transparent" UNLIT=1
queue transparent
property _MainTex texture white
property _Color color 1 1 1 1
property _intensity float 1
property _Cutoff float 0.5
property _Gloss float 0.1
property _RimColor color 0 0 0 1
property _RimPower float 1

both
    #include "light.glsl"
    #include "character.glsl"

vertex
    void main() { placeCharacter(inPosition, inNormal); }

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
