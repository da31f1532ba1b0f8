// A character whose edges glow in _RimColor. A higher _RimPower makes the rim narrower.
shader "J/ModelEffect/RimLight"
queue solid
tag RenderType Opaque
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
        // An orthographic camera looks at every point from the same direction.
        bool orthographic = _Projection[3][3] > 0.5;
        vec3 toCamera = orthographic ? vec3(_View[0][2], _View[1][2], _View[2][2]) : _CameraPosition.xyz - position;
        float edge = 1.0 - abs(dot(normalize(normal), normalize(toCamera)));
        vec3 rim = _RimColor.rgb * pow(max(edge, 0.0001), _RimPower);
        outColor = vec4(shadeCharacter(characterAlbedo().rgb, _intensity) + rim, 1.0);
    }
