// A skinned character burns away as _Disslove runs from 0 (whole) to 1 (gone). It starts at _ZeroPos, a point in the
// model's own space, and has spread over _Reach units at the end.
shader "J/ModelEffect/DissolveModel"
queue cutout
property _MainTex texture white
property _Color color 1 1 1 1
property _intensity float 1
property _Cutoff float 0.5
property _Gloss float 0.1
property _RimColor color 0 0 0 1
property _RimPower float 1
property _Disslove float 0
property _ZeroPos vector 0 0 0 0
property _Reach float 2
property _EdgeColor color 1 0.55 0.15 1

both
    #include "light.glsl"
    #include "character.glsl"
    varying vec3 restPosition;

vertex
    void main()
    {
        placeCharacter(inPosition, inNormal);
        restPosition = inPosition;
    }

fragment
    #include "dissolve.glsl"
    void main()
    {
        float left = goneAt(restPosition) - _Disslove;
        if (left < 0.0) discard;
        float edge = (1.0 - smoothstep(0.0, 0.08, left)) * min(_Disslove * 20.0, 1.0);
        vec3 whole = shadeCharacter(characterAlbedo().rgb, _intensity) + rimLight(_RimColor.rgb, _RimPower);
        outColor = vec4(mix(whole, _EdgeColor.rgb, max(edge, 0.0)), 1.0);
    }
