// Shows a camera's render texture on a widget. Its colours have premultiplied alpha.
variant "Unlit/CameraRender" CLIP=0 BORDER=0
variant "Unlit/CameraRenderAlphaBlend" CLIP=0 BORDER=1
variant "Hidden/Unlit/CameraRender 1" CLIP=1 BORDER=0
variant "Hidden/Unlit/CameraRender 2" CLIP=2 BORDER=0
variant "Hidden/Unlit/CameraRender 3" CLIP=3 BORDER=0
variant "Hidden/Unlit/CameraRender 4" CLIP=4 BORDER=0
variant "Hidden/Unlit/CameraRender (TextureClip)" CLIP=BY_TEXTURE BORDER=0
variant "Hidden/Unlit/CameraRenderAlphaBlend 1" CLIP=1 BORDER=1
variant "Hidden/Unlit/CameraRenderAlphaBlend 2" CLIP=2 BORDER=1
variant "Hidden/Unlit/CameraRenderAlphaBlend 3" CLIP=3 BORDER=1
variant "Hidden/Unlit/CameraRenderAlphaBlend 4" CLIP=4 BORDER=1
variant "Hidden/Unlit/CameraRenderAlphaBlend (TextureClip)" CLIP=BY_TEXTURE BORDER=1
queue transparent
property _MainTex texture black
property _AlphaOffset vector 0 0 0 0
blend 1 1-source.a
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
        uv = placed(inUv0.xy, _MainTex_place);
        place = inPosition.xy;
        color = inColor;
    }

fragment
    #include "clip.glsl"

    // Fades towards an edge. _AlphaOffset holds the fade widths in UV units: left, right, bottom, top.
    float fade(float from, float width) { return width > 0.0 ? clamp(from / width, 0.0, 1.0) : 1.0; }

    void main()
    {
        float left = color.a * unclipped(place);
        if (BORDER == 1)
            left *= fade(uv.x, _AlphaOffset.x) * fade(1.0 - uv.x, _AlphaOffset.y) * fade(uv.y, _AlphaOffset.z) * fade(1.0 - uv.y, _AlphaOffset.w);
        outColor = texture(_MainTex, uv) * vec4(color.rgb, 1.0) * left;
    }
