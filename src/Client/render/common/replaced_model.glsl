// For the vertex bodies of replacement shaders, which draw models of every kind. A GPU-skinned model is known by its
// material's keywords, which the shader declares. Include this before skelvo.glsl; modelPose gives the posed vertex.
uniform sampler2D _Skelvo_TextureMatrix;
uniform vec4 _Skelvo_TextureSize_NumPixelsPerFrame, _Skelvo_FrameIndex_PixelSegmentation, _Skelvo_FrameIndex_PixelSegmentation_Blend_CrossFade;

void skelvoSkin(out vec3 skinnedPosition, out vec3 skinnedNormal);

void modelPose(out vec3 meshPosition, out vec3 meshNormal)
{
#if defined(ROOTOFF_BLENDOFF) || defined(ROOTOFF_BLENDON_CROSSFADEROOTOFF)
    skelvoSkin(meshPosition, meshNormal);
#else
    meshPosition = inPosition;
    meshNormal = inNormal;
#endif
}
