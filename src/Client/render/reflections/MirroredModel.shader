// The replacement shader of the mirror cameras: its main texture and colours under the scene's light. The fading variant
// writes the strength of the reflection into alpha: full at the mirror, none at the fade height. Nothing is culled, since
// not every mirror camera inverts the culling.
shader "J/Model/MirrorTexture"
variant "J/ModelEffect/ReflectionModelWorldPos" FADE=1
keyword ROOTOFF_BLENDOFF
keyword ROOTOFF_BLENDON_CROSSFADEROOTOFF
property _MainTex texture white
property _Cutoff float 0.5
property _Color color 1 1 1 1
// Set by UI avatars.
keyword _MIRROR_PREMULTIPLIED
cull off

both
    varying vec2 uv;
    varying vec3 position;
    varying vec3 normal;
    varying vec3 tint;

vertex
    #include "replaced_model.glsl"
    #include "skelvo.glsl"

    void main()
    {
        vec3 meshPosition, meshNormal;
        modelPose(meshPosition, meshNormal);
        gl_Position = toClip(meshPosition);
        position = toWorld(meshPosition);
        normal = normalToWorld(meshNormal == vec3(0.0) ? vec3(0.0, 1.0, 0.0) : meshNormal);
        uv = placed(inUv0.xy, _MainTex_place);
        tint = inColor.rgb;
    }

fragment
    #include "light.glsl"
    #include "opacity.glsl"
    uniform float _WorldPosMirrorFadeHeight, _WorldPosMirrorFadeLength, _MirrorAlpha;

    void main()
    {
        vec4 texel = texture(_MainTex, uv);
        if (texel.a < _Cutoff) discard;
        vec3 color = texel.rgb * _Color.rgb * tint;
        outColor = vec4(fogged(lit(color, normalize(normal), position, 0.0), position), 1.0);
    #ifdef FADE
        outColor.a = _MirrorAlpha * opacity() * clamp((_WorldPosMirrorFadeHeight - position.y) / max(_WorldPosMirrorFadeLength, 0.001), 0.0, 1.0);
        if (outColor.a <= 0.0) discard;
    #endif
    #ifdef _MIRROR_PREMULTIPLIED
        outColor.rgb *= outColor.a;
    #endif
    }
