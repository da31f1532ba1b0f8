// Characters whose texture tells how far off their outline is: sharp at every size. At 0.5 the outline runs; the
// gradient scale is how many of the texture's pixels lie between that and 0 or 1.
shader "Distance Text"
queue transparent
property _MainTex texture white
property _Color color 1 1 1 1
property _OutlineColor color 0 0 0 1
property _OutlineWidth float 0
property _GradientScale float 8
blend source.a 1-source.a 1 1-source.a
depthWrite off
cull off

both
    varying vec2 uv;
    varying vec4 color;

vertex
    void main()
    {
        gl_Position = toClip(inPosition);
        uv = inUv0.xy;
        color = inColor * _Color;
    }

fragment
    void main()
    {
        float inside = texture(_MainTex, uv).a;
        // How much a step to the next pixel changes. The distances themselves are too coarse to tell.
        vec2 texel = uv * _MainTex_size.zw;
        float pixel = (length(dFdx(texel)) + length(dFdy(texel))) * 0.35 / _GradientScale;
        float face = clamp((inside - 0.5) / pixel + 0.5, 0.0, 1.0);
        float whole = clamp((inside - 0.5 + _OutlineWidth) / pixel + 0.5, 0.0, 1.0);
        // Without an outline the edge fades out in its own colour.
        vec4 line = _OutlineWidth > 0.0 ? vec4(_OutlineColor.rgb, _OutlineColor.a * color.a) : color;
        outColor = mix(line, color, face);
        outColor.a *= whole;
    }
