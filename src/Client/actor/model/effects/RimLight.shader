// A character whose edges glow in _RimColor. A higher _RimPower makes the rim narrower.
shader "J/ModelEffect/RimLight"
queue solid
tag RenderType Opaque
tag Mirror On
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

fragment
    void main()
    {
        outColor = vec4(shadeCharacter(characterAlbedo().rgb, _intensity) + rimLight(_RimColor.rgb, _RimPower), 1.0);
    }
