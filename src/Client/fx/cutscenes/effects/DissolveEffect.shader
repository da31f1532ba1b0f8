// A character burns away where _DissolveMap is darker than _DissolveThreshold, which runs from 0 (whole) to 1 (gone).
// The edge is _ColorFactorA wide and glows from _DissolveColorB to _DissolveColorA. Past _FlyThreshold the rest drifts up.
shader "J/ModelEffect/DissolveEffect"
queue cutout
property _MainTex texture white
property _Color color 1 1 1 1
property _intensity float 1
property _Cutoff float 0.5
property _Gloss float 0.1
property _DissolveMap texture white
property _DissolveThreshold float 0
property _ColorFactorA float 0.04
property _FlyThreshold float 0.3
property _FlyFactor float 3
property _DissolveColorA color 1 1 0 1
property _DissolveColorB color 1 0 0.1333 1

both
    #include "light.glsl"
    #include "character.glsl"
    varying vec3 restPosition;

vertex
    void main()
    {
        float flown = max(_DissolveThreshold - _FlyThreshold, 0.0);
        placeCharacter(inPosition + vec3(0.0, flown * flown * _FlyFactor, 0.0), inNormal);
        restPosition = inPosition;
    }

fragment
    // A game without dissolve maps gets blotches.
    float goneAt()
    {
        if (textureSize(_DissolveMap, 0).x > 1) return texture(_DissolveMap, uv).r;
        vec3 waves = sin(restPosition * 17.0 + 2.0 * sin(restPosition.yzx * 11.0));
        return 0.5 + (waves.x + waves.y + waves.z) / 6.0;
    }

    void main()
    {
        float left = goneAt() - _DissolveThreshold;
        if (left < 0.0) discard;
        vec3 color = shadeCharacter(characterAlbedo().rgb, _intensity);
        if (_DissolveThreshold > 0.0 && left < _ColorFactorA) color = mix(_DissolveColorB.rgb, _DissolveColorA.rgb, left / _ColorFactorA);
        outColor = vec4(color, 1.0);
    }
