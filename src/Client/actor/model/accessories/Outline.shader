// The hull of an outlined model: its back faces, pushed out along their normals by _OutlineWidth pixels.
shader "J/ModelEffect/Outline"
variant "Skelvo/Outline" SKELVO=1
queue transparent
keyword ROOTOFF_BLENDOFF
keyword ROOTOFF_BLENDON_CROSSFADEROOTOFF
property _OutlineColor color 1 1 0 1
property _OutlineWidth float 3
property _Skelvo_TextureMatrix texture black
property _Skelvo_TextureSize_NumPixelsPerFrame vector 1 1 3 0
property _Skelvo_FrameIndex_PixelSegmentation vector 0 0 0 0
property _Skelvo_FrameIndex_PixelSegmentation_Blend_CrossFade vector 0 0 1 0
blend source.a 1-source.a 1 1-source.a
depthWrite off
cull front

vertex
    #include "skelvo.glsl"
    void main()
    {
        vec3 position = inPosition, normal = inNormal;
    #ifdef SKELVO
        skelvoSkin(position, normal);
    #endif
        gl_Position = toClip(position);
        vec2 outward = (_View * vec4(normalToWorld(normal), 0.0)).xy;
        gl_Position.xy += outward / max(length(outward), 0.2) * _OutlineWidth * 2.0 / _ScreenSize.xy * gl_Position.w;
    }

fragment
    void main() { outColor = _OutlineColor; }
