// What the mirror cameras make of any model: its main texture and colours under the scene's light.
// The fading variant writes the strength of the reflection into alpha: full at the mirror, none at the fade height.
// Nothing is culled, since not every mirror camera inverts the culling.
shader "J/Model/MirrorTexture"
variant "J/ModelEffect/ReflectionModelWorldPos" FADE=1
property _MainTex texture white
property _Color color 1 1 1 1
cull off

both
    varying vec2 uv;
    varying vec3 position;
    varying vec3 normal;
    varying vec3 tint;

vertex
    void main()
    {
        gl_Position = toClip(inPosition);
        position = toWorld(inPosition);
        normal = normalToWorld(inNormal == vec3(0.0) ? vec3(0.0, 1.0, 0.0) : inNormal);
        uv = placed(inUv0.xy, _MainTex_place);
        tint = inColor.rgb;
    }

fragment
    #include "light.glsl"
    uniform float _WorldPosMirrorFadeHeight, _WorldPosMirrorFadeLength, _MirrorAlpha;

    void main()
    {
        vec3 color = texture(_MainTex, uv).rgb * _Color.rgb * tint;
        outColor = vec4(fogged(lit(color, normalize(normal), position, 0.0), position), 1.0);
    #ifdef FADE
        outColor.a = _MirrorAlpha * clamp((_WorldPosMirrorFadeHeight - position.y) / max(_WorldPosMirrorFadeLength, 0.001), 0.0, 1.0);
        if (outColor.a <= 0.0) discard;
    #endif
    }
