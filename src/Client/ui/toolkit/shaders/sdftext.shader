// Characters of a distance font with an outline and an underlay, all of whose settings travel with each vertex:
// the second coordinates hold the channel and how much sharper than the texture the character is drawn, below 0 for
// bold; the third the colour of outline and underlay and the outline's thickness; the normal the underlay's place and
// its weight, 0 for none. A thickness or weight of 1 reaches half as far as the distances do.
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
property _WeightBold float 0.2
property _GradientScale float 2
property _TextureWidth float 2048
property _TextureHeight float 2048
property _AlphaSrcMode float 1
property _AlphaDstMode float 10
blend source.a 1-source.a [_AlphaSrcMode] [_AlphaDstMode]
depthWrite off
cull off

both
    varying vec2 uv;
    varying vec2 place;
    varying vec4 color;
    varying vec4 effect;
    varying vec3 underlay;
    varying float bold;

vertex
    void main()
    {
        gl_Position = toClip(inPosition);
        uv = inUv0.xy;
        place = inPosition.xy;
        color = inColor * _FaceColor;
        bold = inUv1.y < 0.0 ? _WeightBold : _WeightNormal;
        effect = inUv2;
        underlay = inNormal;
    }

fragment
    #include "clip.glsl"

    // How much of a pixel lies within the character made heavier by a part of the distances' reach.
    float covered(vec2 at, float weight)
    {
        // How much a step to the next pixel changes. The distances themselves are too coarse to tell.
        vec2 texel = uv * _MainTex_size.zw;
        float step = (length(dFdx(texel)) + length(dFdy(texel))) * 0.35 / _GradientScale;
        return clamp((texture(_MainTex, at).a - 0.5 + weight) / step + 0.5, 0.0, 1.0);
    }

    void main()
    {
        float weight = bold * 0.1, thickness = min(effect.w, 1.0) * 0.25;
        float face = covered(uv, weight);
        vec4 result = vec4(color.rgb, color.a * face);
        if (thickness > 0.0)
        {
            float whole = covered(uv, weight + thickness);
            result = vec4(mix(effect.rgb, color.rgb, face), color.a * whole);
        }
        if (underlay.z > 0.0)
        {
            vec2 shift = vec2(underlay.x, underlay.y) * _GradientScale * 0.5 / vec2(_TextureWidth, _TextureHeight);
            float below = covered(uv - shift, weight + thickness) * min(underlay.z, 1.0) * color.a * (1.0 - result.a);
            float all = result.a + below;
            result = vec4((result.rgb * result.a + effect.rgb * below) / max(all, 0.001), all);
        }
        outColor = vec4(result.rgb, result.a * unclipped(place));
    }
