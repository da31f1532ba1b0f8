// A GPU-skinned model turns to stone and crumbles as _Disslove runs from 0 (whole) to 1 (gone). It starts at _ZeroPos, a
// point in the model's own space, and has spread over _Reach units at the end.
shader "Skelvo/Skelvo_Unlit_Skin2DynamicDissloveStone"
queue cutout
keyword ROOTOFF_BLENDOFF
keyword ROOTOFF_BLENDON_CROSSFADEROOTOFF
property _MainTex texture white
property _Color color 1 1 1 1
property _StoneColor color 0.62 0.6 0.56 1
property _Cutoff float 0.5
property _Gloss float 0
property _ZeroPos vector 0 0 0 0
property _Reach float 2
property _Skelvo_TextureMatrix texture black
property _Skelvo_TextureSize_NumPixelsPerFrame vector 1 1 3 0
own _Skelvo_FrameIndex_PixelSegmentation 0 0 0 0
own _Skelvo_FrameIndex_PixelSegmentation_Blend_CrossFade 0 0 1 0
own _intensity 1
own _Disslove 0

both
    #include "light.glsl"
    #include "character.glsl"
    varying vec3 restPosition;
    varying float intensity;
    varying float progress;

vertex
    #include "skelvo.glsl"
    void main()
    {
        vec3 skinnedPosition, skinnedNormal;
        skelvoSkin(skinnedPosition, skinnedNormal);
        placeCharacter(skinnedPosition, skinnedNormal);
        restPosition = inPosition;
        intensity = _intensity.x;
        progress = _Disslove.x;
    }

fragment
    #include "dissolve.glsl"
    void main()
    {
        float left = goneAt(restPosition) - progress;
        if (left < 0.0) discard;
        vec3 albedo = characterAlbedo().rgb;
        float stone = smoothstep(0.0, 1.0, min(progress * 10.0, 1.5 - left * 4.0));
        outColor = vec4(shadeCharacter(mix(albedo, _StoneColor.rgb * (0.8 + 0.2 * grainAt(restPosition)), stone), intensity), 1.0);
    }
