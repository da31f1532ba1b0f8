// The hull of an outlined model: its back faces, pushed out along their normals by _OutlineWidth pixels. They ripple and
// dissolve with the model. The first pass keeps what is inside the outline free of it, also where the model itself is gone.
shader "J/ModelEffect/Outline"
variant "Skelvo/Outline" SKELVO=1
queue transparent
keyword ROOTOFF_BLENDOFF
keyword ROOTOFF_BLENDON_CROSSFADEROOTOFF
property _OutlineColor color 1 1 0 1
property _OutlineWidth float 3
property _Disslove float 0
property _ZeroPos vector 0 0 0 0
property _Reach float 2
property _WavePower float 0
property _WaveFreq float 8
property _Skelvo_TextureMatrix texture black
property _Skelvo_TextureSize_NumPixelsPerFrame vector 1 1 3 0
property _Skelvo_FrameIndex_PixelSegmentation vector 0 0 0 0
property _Skelvo_FrameIndex_PixelSegmentation_Blend_CrossFade vector 0 0 1 0

both
    varying vec3 restPosition;

vertex
    #include "skelvo.glsl"
    #include "ripple.glsl"
    vec4 hullPoint(float width)
    {
        restPosition = inPosition;
        vec3 position = inPosition, normal = inNormal;
    #ifdef SKELVO
        skelvoSkin(position, normal);
    #endif
        vec4 point = rippled(toWorld(position));
        vec2 outward = (_View * vec4(normalToWorld(normal), 0.0)).xy;
        point.xy += outward / max(length(outward), 0.2) * width * 2.0 / _ScreenSize.xy * point.w;
        return point;
    }

pass Inside
mask none
vertex
    void main() { gl_Position = hullPoint(0.0); }
fragment
    void main() { outColor = vec4(0.0); }

pass Rim
blend source.a 1-source.a 1 1-source.a
depthWrite off
cull front
vertex
    void main() { gl_Position = hullPoint(_OutlineWidth); }
fragment
    #include "dissolve.glsl"
    void main()
    {
        if (_Disslove > goneAt(restPosition)) discard;
        outColor = _OutlineColor;
    }
