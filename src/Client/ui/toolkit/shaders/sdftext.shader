// SDF text with outline and shadow. The style is in vertex attributes, so labels of all styles batch together. UV1.x is the texture
// channel, with (1 - effect alpha) / 2 as its fraction; UV1.y is the text size, negative for bold. The tangent is the effect colour and the
// outline thickness (at most 1). The normal is the shadow's offset to the right and down, in label units, and its opacity.
variant "Glint/Mobile/SDF_Outline_Underlay" CLIP=0
variant "Hidden/Glint/Mobile/SDF_Outline_Underlay 1" CLIP=1
variant "Hidden/Glint/Mobile/SDF_Outline_Underlay 2" CLIP=2
variant "Hidden/Glint/Mobile/SDF_Outline_Underlay 3" CLIP=3
variant "Hidden/Glint/Mobile/SDF_Outline_Underlay 4" CLIP=4
variant "Hidden/Glint/Mobile/SDF_Outline_Underlay (TextureClip)" CLIP=BY_TEXTURE
queue transparent
property _MainTex texture black
property _FaceColor color 1 1 1 1
property _WeightNormal float 0.1
property _WeightBold float 0
// Font metrics in texels: the distance range, the point size, the widest outline, and one label unit at text size 1.
property _GradientScale float 8
property _PointSize float 64
property _OutlineReach float 3
property _UnitScale float 4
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
    varying vec4 effect;
    varying vec3 shadow;
    varying float bold;
    varying float solid;

vertex
    void main()
    {
        gl_Position = toClip(inPosition);
        uv = inUv0.xy;
        place = inPosition.xy;
        color = inColor * _FaceColor;
        bold = inUv1.y < 0.0 ? (0.025 + _WeightBold * 0.1) * _PointSize : 0.0;
        solid = 1.0 - 2.0 * fract(inUv1.x);
        effect = inTangent;
        shadow = vec3(vec2(inNormal.x, -inNormal.y) * _UnitScale / max(abs(inUv1.y), 0.0001), min(inNormal.z, 1.0));
    }

fragment
    #include "clip.glsl"

    // The signed distance to the glyph's edge in texels, positive inside.
    float depth(vec2 at) { return (texture(_MainTex, at).a - 0.5) * 2.0 * _GradientScale; }

    void main()
    {
        // Texels per screen pixel. The larger derivative is used, because U is constant along an underline.
        vec2 size = _MainTex_size.zw, right = dFdx(uv), up = dFdy(uv);
        float pixel = max(length(right * size), length(up * size));
        float weight = bold + _WeightNormal * 0.4 * pixel;
        // Four samples per pixel, since small text has strokes thinner than a pixel.
        vec4 depths = weight + vec4(depth(uv - 0.25 * (right + up)), depth(uv + 0.25 * (right - up)),
            depth(uv - 0.25 * (right - up)), depth(uv + 0.25 * (right + up)));
        float face = dot(clamp(depths * 2.0 / pixel + 0.5, 0.0, 1.0), vec4(0.25));

        // Outlines of small text are widened a little to stay visible.
        float thickness = min(effect.w, 1.0) * (_OutlineReach + pixel * 0.3);
        float outline = 0.0;
        if (thickness > 0.0) outline = dot(clamp((depths + thickness) * 1.4 / pixel + 0.5, 0.0, 1.0), vec4(0.25)) * (1.0 - face) * solid;

        float below = 0.0;
        if (shadow.z > 0.0)
        {
            float soft = pixel * 0.8 + _PointSize * 0.015;
            vec2 offset = shadow.xy * min(1.0, (_GradientScale - soft) / max(length(shadow.xy), 0.001));
            below = smoothstep(-soft, soft, depth(uv - offset / size) + weight + thickness) * shadow.z * solid * (1.0 - face - outline);
        }

        float all = face + outline + below;
        outColor = vec4((color.rgb * face + effect.rgb * (outline + below)) / max(all, 0.001), all * color.a * unclipped(place));
    }
