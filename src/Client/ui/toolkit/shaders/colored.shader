// The UI's sprite shader: tinted by the vertex colour, grayscale, or with the vertex colour added. Each has variants for panel clipping.
variant "Unlit/Transparent Colored" LOOK=PLAIN CLIP=0
variant "Hidden/Unlit/Transparent Colored 1" LOOK=PLAIN CLIP=1
variant "Hidden/Unlit/Transparent Colored 2" LOOK=PLAIN CLIP=2
variant "Hidden/Unlit/Transparent Colored 3" LOOK=PLAIN CLIP=3
variant "Hidden/Unlit/Transparent Colored 4" LOOK=PLAIN CLIP=4
variant "Hidden/Unlit/Transparent Colored (TextureClip)" LOOK=PLAIN CLIP=BY_TEXTURE
variant "Unlit/Transparent Colored (SoftClip)" LOOK=PLAIN CLIP=BY_PLACE
variant "Unlit/Transparent Colored_Gray" LOOK=GRAY CLIP=0
variant "Hidden/Unlit/Transparent Colored_Gray 1" LOOK=GRAY CLIP=1
variant "Hidden/Unlit/Transparent Colored_Gray 2" LOOK=GRAY CLIP=2
variant "Hidden/Unlit/Transparent Colored_Gray 3" LOOK=GRAY CLIP=3
variant "Hidden/Unlit/Transparent Colored_Gray 4" LOOK=GRAY CLIP=4
variant "Hidden/Unlit/Transparent Colored_Gray (TextureClip)" LOOK=GRAY CLIP=BY_TEXTURE
variant "Unlit/Transparent Colored_Blink" LOOK=BLINK CLIP=0
variant "Hidden/Unlit/Transparent Colored_Blink 1" LOOK=BLINK CLIP=1
variant "Hidden/Unlit/Transparent Colored_Blink 2" LOOK=BLINK CLIP=2
variant "Hidden/Unlit/Transparent Colored_Blink 3" LOOK=BLINK CLIP=3
variant "Hidden/Unlit/Transparent Colored_Blink 4" LOOK=BLINK CLIP=4
variant "Hidden/Unlit/Transparent Colored_Blink (TextureClip)" LOOK=BLINK CLIP=BY_TEXTURE
variant "J/Default" LOOK=PLAIN CLIP=0
variant "Hidden/J/Default 1" LOOK=PLAIN CLIP=1
variant "Hidden/J/Default 2" LOOK=PLAIN CLIP=2
variant "Hidden/J/Default 3" LOOK=PLAIN CLIP=3
variant "Hidden/J/Default 4" LOOK=PLAIN CLIP=4
variant "Hidden/J/Default (TextureClip)" LOOK=PLAIN CLIP=BY_TEXTURE
queue transparent
property _MainTex texture white
property _AlphaSrcMode float 1
property _AlphaDstMode float 10
blend source.a 1-source.a [_AlphaSrcMode] [_AlphaDstMode]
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
    #define GRAY 1
    #define BLINK 2
    void main()
    {
        vec4 texel = texture(_MainTex, uv);
        if (LOOK == GRAY) texel.rgb = vec3(dot(texel.rgb, vec3(0.3, 0.59, 0.11)));
        outColor = LOOK == BLINK ? vec4(texel.rgb + color.rgb, texel.a * color.a) : texel * color;
        outColor.a *= unclipped(place);
    }
