// Skinning from the bone-matrix texture, for vertex bodies. A frame is three pixels for each bone, and frames follow each
// other row after row. Each pixel yields one coordinate: its dot product with the vertex.
// The shader declares the texture, its size and the two frame values.
vec4 skelvoPixel(int index)
{
    int width = int(_Skelvo_TextureSize_NumPixelsPerFrame.x + 0.5);
    return texelFetch(_Skelvo_TextureMatrix, ivec2(index % width, index / width), 0);
}

// The frame is given as its index in the clip and the clip's first pixel.
mat3x4 skelvoPose(vec2 frame)
{
    int first = int(frame.y + 0.5) + int(frame.x + 0.5) * int(_Skelvo_TextureSize_NumPixelsPerFrame.z + 0.5);
    mat3x4 pose = mat3x4(0.0);
    for (int i = 0; i < 4; i++)
    {
        if (inBoneWeights[i] <= 0.0) continue;
        int bone = first + int(inBoneIndices[i] + 0.5) * 3;
        pose += mat3x4(skelvoPixel(bone), skelvoPixel(bone + 1), skelvoPixel(bone + 2)) * inBoneWeights[i];
    }
    return pose;
}

void skelvoSkin(out vec3 skinnedPosition, out vec3 skinnedNormal)
{
    mat3x4 pose = skelvoPose(_Skelvo_FrameIndex_PixelSegmentation.xy);
#ifdef ROOTOFF_BLENDON_CROSSFADEROOTOFF
    vec4 fade = _Skelvo_FrameIndex_PixelSegmentation_Blend_CrossFade;
    pose = skelvoPose(fade.xy) * (1.0 - fade.z) + pose * fade.z;
#endif
    skinnedPosition = vec4(inPosition, 1.0) * pose;
    skinnedNormal = vec4(inNormal, 0.0) * pose;
}
