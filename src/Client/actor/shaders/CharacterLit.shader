// The default shader of models. Blinks raise _intensity; texels whose alpha is below _Cutoff are holes.
shader "J/Character/Lit"
queue solid
tag Mirror On
property _MainTex texture white
property _Color color 1 1 1 1
property _intensity float 1
property _Cutoff float 0.5
property _Gloss float 0.1

both
    #include "light.glsl"
    #include "character.glsl"

vertex
    void main() { placeCharacter(inPosition, inNormal); }

fragment
    void main() { outColor = vec4(shadeCharacter(characterAlbedo().rgb, _intensity), 1.0); }
