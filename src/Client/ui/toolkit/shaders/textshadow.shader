// Dynamic-font text with a black shadow, offset by _ShadowOffset to the right and up.
variant "Unlit/Text shadow" CLIP=0
variant "Hidden/Unlit/Text shadow 1" CLIP=1
variant "Hidden/Unlit/Text shadow 2" CLIP=2
variant "Hidden/Unlit/Text shadow 3" CLIP=3
variant "Hidden/Unlit/Text shadow 4" CLIP=4
variant "Hidden/Unlit/Text shadow (TextureClip)" CLIP=BY_TEXTURE
queue transparent
property _MainTex texture white
property _ShadowOffset vector 1 -1 0 0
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

fragment
    #include "clip.glsl"
    void main()
    {
        outColor = vec4(color.rgb, color.a * texture(_MainTex, uv).a * unclipped(place));
    }

pass "shadow"
vertex
    void main()
    {
        place = inPosition.xy + _ShadowOffset.xy;
        gl_Position = toClip(vec3(place, inPosition.z));
        uv = inUv0.xy;
        color = vec4(0.0, 0.0, 0.0, inColor.a);
    }

pass "text"
vertex
    void main()
    {
        place = inPosition.xy;
        gl_Position = toClip(inPosition);
        uv = inUv0.xy;
        color = inColor;
    }
