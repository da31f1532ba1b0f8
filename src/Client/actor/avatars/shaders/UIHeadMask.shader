// How a sprite shows an avatar's render texture, whose colours are premultiplied by alpha: plain, with a hard outline, with
// edges that fade out, or as a silhouette in the sprite's colour. Each look has variants for clipping panels.
variant "J/UI/UIHeadMask" LOOK=PLAIN CLIP=0
variant "Hidden/J/UI/UIHeadMask 1" LOOK=PLAIN CLIP=1
variant "Hidden/J/UI/UIHeadMask 2" LOOK=PLAIN CLIP=2
variant "Hidden/J/UI/UIHeadMask 3" LOOK=PLAIN CLIP=3
variant "Hidden/J/UI/UIHeadMask 4" LOOK=PLAIN CLIP=4
variant "Hidden/J/UI/UIHeadMask (TextureClip)" LOOK=PLAIN CLIP=BY_TEXTURE
variant "J/UI/UIHeadMaskOutLine" LOOK=OUTLINE CLIP=0
variant "Hidden/J/UI/UIHeadMaskOutLine 1" LOOK=OUTLINE CLIP=1
variant "Hidden/J/UI/UIHeadMaskOutLine 2" LOOK=OUTLINE CLIP=2
variant "Hidden/J/UI/UIHeadMaskOutLine 3" LOOK=OUTLINE CLIP=3
variant "Hidden/J/UI/UIHeadMaskOutLine 4" LOOK=OUTLINE CLIP=4
variant "Hidden/J/UI/UIHeadMaskOutLine (TextureClip)" LOOK=OUTLINE CLIP=BY_TEXTURE
variant "J/UI/UIHeadMaskAlphaBlend" LOOK=BORDER CLIP=0
variant "Hidden/J/UI/UIHeadMaskAlphaBlend 1" LOOK=BORDER CLIP=1
variant "Hidden/J/UI/UIHeadMaskAlphaBlend 2" LOOK=BORDER CLIP=2
variant "Hidden/J/UI/UIHeadMaskAlphaBlend 3" LOOK=BORDER CLIP=3
variant "Hidden/J/UI/UIHeadMaskAlphaBlend 4" LOOK=BORDER CLIP=4
variant "Hidden/J/UI/UIHeadMaskAlphaBlend (TextureClip)" LOOK=BORDER CLIP=BY_TEXTURE
variant "Unlit/Transparent Colored Single Color" LOOK=SINGLE CLIP=0
variant "Hidden/Unlit/Transparent Colored Single Color 1" LOOK=SINGLE CLIP=1
variant "Hidden/Unlit/Transparent Colored Single Color 2" LOOK=SINGLE CLIP=2
variant "Hidden/Unlit/Transparent Colored Single Color 3" LOOK=SINGLE CLIP=3
variant "Hidden/Unlit/Transparent Colored Single Color 4" LOOK=SINGLE CLIP=4
variant "Hidden/Unlit/Transparent Colored Single Color (TextureClip)" LOOK=SINGLE CLIP=BY_TEXTURE
queue transparent
property _MainTex texture clear
property OutlineColor color 1 1 1 1
property OutlineThreshold float 0.5
// The outline's width and height in texels.
property OutlineScale vector 1 1 0 0
// The fading borders as fractions of the image: left, right, bottom, top.
property _AlphaOffset vector 0 0 0 0
property _AlphaSrcMode float 1
property _AlphaDstMode float 10
blend 1 1-source.a [_AlphaSrcMode] [_AlphaDstMode]
depth always
depthWrite off
cull off

both
    #include "clip.glsl"
    varying vec2 uv;
    varying vec2 place;
    varying vec4 color;

vertex
    void main()
    {
        gl_Position = toClip(inPosition);
        uv = mainTextureUv(inUv0.xy);
        place = inPosition.xy;
        color = inColor;
    }

fragment
    #define PLAIN 0
    #define OUTLINE 1
    #define BORDER 2
    #define SINGLE 3

    vec4 outline()
    {
        const int TAPS = 12;
        float inside = 0.0;
        for (int i = 0; i < TAPS; i++)
        {
            float angle = 6.2831853 * float(i) / float(TAPS);
            vec2 offset = vec2(cos(angle), sin(angle)) * OutlineScale.xy * _MainTex_size.xy;
            inside += texture(_MainTex, uv + offset).a > OutlineThreshold ? 0.5 : 0.0;
        }
        return vec4(OutlineColor.rgb, 1.0) * OutlineColor.a * min(inside, 1.0);
    }

    float border()
    {
        vec4 fade = smoothstep(vec4(0.0), max(_AlphaOffset, 1e-5), vec4(uv.x, 1.0 - uv.x, uv.y, 1.0 - uv.y));
        return fade.x * fade.y * fade.z * fade.w;
    }

    void main()
    {
        vec4 image = clamp(texture(_MainTex, uv), 0.0, 1.0);
        if (LOOK == OUTLINE) image += outline() * (1.0 - image.a);
        if (LOOK == BORDER) image *= border();
        if (LOOK == SINGLE) image = vec4(image.a);
        outColor = image * vec4(color.rgb, 1.0) * color.a * unclipped(place);
    }
