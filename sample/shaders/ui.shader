// Pictures of the user interface, coloured by their vertices, and the forms that panels clip.
variant "Unlit/Transparent Colored" CLIP=0 LOOK=0
variant "Hidden/Unlit/Transparent Colored 1" CLIP=1 LOOK=0
variant "Hidden/Unlit/Transparent Colored 2" CLIP=2 LOOK=0
variant "Hidden/Unlit/Transparent Colored 3" CLIP=3 LOOK=0
variant "Hidden/Unlit/Transparent Colored 4" CLIP=4 LOOK=0
variant "Hidden/Unlit/Transparent Colored (TextureClip)" CLIP=-1 LOOK=0
variant "Unlit/Transparent Colored_Gray" CLIP=0 LOOK=1
variant "Hidden/Unlit/Transparent Colored_Gray 1" CLIP=1 LOOK=1
variant "Hidden/Unlit/Transparent Colored_Gray 2" CLIP=2 LOOK=1
variant "Hidden/Unlit/Transparent Colored_Gray 3" CLIP=3 LOOK=1
variant "Hidden/Unlit/Transparent Colored_Gray 4" CLIP=4 LOOK=1
variant "Hidden/Unlit/Transparent Colored_Gray (TextureClip)" CLIP=-1 LOOK=1
variant "Unlit/Transparent Colored_Blink" CLIP=0 LOOK=2
variant "Hidden/Unlit/Transparent Colored_Blink 1" CLIP=1 LOOK=2
variant "Hidden/Unlit/Transparent Colored_Blink 2" CLIP=2 LOOK=2
variant "Hidden/Unlit/Transparent Colored_Blink 3" CLIP=3 LOOK=2
variant "Hidden/Unlit/Transparent Colored_Blink 4" CLIP=4 LOOK=2
variant "Hidden/Unlit/Transparent Colored_Blink (TextureClip)" CLIP=-1 LOOK=2
queue transparent
property _MainTex texture white
property _AlphaSrcMode float 1
property _AlphaDstMode float 10
blend source.a 1-source.a [_AlphaSrcMode] [_AlphaDstMode]
depthWrite off
cull off

both
    varying vec2 uv;
    varying vec2 place;
    varying vec4 color;

vertex
    void main()
    {
        gl_Position = toClip(inPosition);
        uv = placed(inUv0.xy, _MainTex_place);
        place = inPosition.xy;
        color = inColor;
    }

fragment
    #include "clip.glsl"
    void main()
    {
        outColor = texture(_MainTex, uv) * color;
        if (LOOK == 1) outColor.rgb = vec3(dot(outColor.rgb, vec3(0.3, 0.59, 0.11)));
        if (LOOK == 2) outColor.rgb *= 1.0 + 0.4 * sin(_Time.x * 6.0);
        outColor.a *= unclipped(place);
    }
