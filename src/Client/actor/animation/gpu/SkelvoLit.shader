// "J/Character/Lit" for GPU-skinned models. Frame and intensity are per-instance values: all players are one draw call.
shader "Skelvo/Skelvo_Lit"
queue solid
tag Mirror On
keyword ROOTOFF_BLENDOFF
keyword ROOTOFF_BLENDON_CROSSFADEROOTOFF
property _MainTex texture white
property _Color color 1 1 1 1
property _Cutoff float 0.5
property _Gloss float 0.1
property _Skelvo_TextureMatrix texture black
property _Skelvo_TextureSize_NumPixelsPerFrame vector 1 1 3 0
own _Skelvo_FrameIndex_PixelSegmentation 0 0 0 0
own _Skelvo_FrameIndex_PixelSegmentation_Blend_CrossFade 0 0 1 0
own _intensity 1

both
    #include "light.glsl"
    #include "character.glsl"
    varying float intensity;

vertex
    #include "skelvo.glsl"
    void main()
    {
        vec3 skinnedPosition, skinnedNormal;
        skelvoSkin(skinnedPosition, skinnedNormal);
        placeCharacter(skinnedPosition, skinnedNormal);
        intensity = _intensity.x;
    }

fragment
    void main() { outColor = vec4(shadeCharacter(characterAlbedo().rgb, intensity), 1.0); }
