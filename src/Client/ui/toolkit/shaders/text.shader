// Text from a font texture whose alpha is the glyph coverage.
variant "Unlit/Text" CLIP=0
variant "Hidden/Unlit/Text 1" CLIP=1
variant "Hidden/Unlit/Text 2" CLIP=2
variant "Hidden/Unlit/Text 3" CLIP=3
variant "Hidden/Unlit/Text 4" CLIP=4
variant "Hidden/Unlit/Text (TextureClip)" CLIP=BY_TEXTURE
queue transparent
property _MainTex texture white
property _AlphaSrcMode float 1
property _AlphaDstMode float 10
blend source.a 1-source.a [_AlphaSrcMode] [_AlphaDstMode]
depth always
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
        uv = inUv0.xy;
        place = inPosition.xy;
        color = inColor;
    }

fragment
    #include "clip.glsl"
    void main()
    {
        outColor = vec4(color.rgb, color.a * texture(_MainTex, uv).a * unclipped(place));
    }
