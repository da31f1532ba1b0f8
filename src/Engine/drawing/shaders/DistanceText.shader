// SDF text, sharp at every size. The glyph's edge is at 0.5 in the texture; the gradient scale is the number of texels from there
// to 0 or 1.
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
        vec2 right = dFdx(uv), up = dFdy(uv);
        // The change of the distance value per screen pixel.
        float step = max(length(right * _MainTex_size.zw), length(up * _MainTex_size.zw)) * 0.5 / _GradientScale;
        // Four samples per pixel, since small text has strokes thinner than a pixel.
        vec4 inside = vec4(texture(_MainTex, uv - 0.25 * (right + up)).a, texture(_MainTex, uv + 0.25 * (right - up)).a,
            texture(_MainTex, uv - 0.25 * (right - up)).a, texture(_MainTex, uv + 0.25 * (right + up)).a) - 0.5;
        float face = dot(clamp(inside * 2.0 / step + 0.5, 0.0, 1.0), vec4(0.25));
        float whole = dot(clamp((inside + _OutlineWidth) * 2.0 / step + 0.5, 0.0, 1.0), vec4(0.25));
        // Without an outline the edge fades out in its own colour.
        vec4 line = _OutlineWidth > 0.0 ? vec4(_OutlineColor.rgb, _OutlineColor.a * color.a) : color;
        outColor = mix(line, color, face);
        outColor.a *= whole;
    }
