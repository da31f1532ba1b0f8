// Characters whose texture tells how far off their outline is: sharp at every size. At 0.5 the outline runs.
shader "Distance Text"
queue transparent
property _MainTex texture white
property _Color color 1 1 1 1
property _OutlineColor color 0 0 0 1
property _OutlineWidth float 0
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
        float pixel = max(fwidth(inside), 0.0001);
        float face = clamp((inside - 0.5) / pixel + 0.5, 0.0, 1.0);
        float whole = clamp((inside - 0.5 + _OutlineWidth) / pixel + 0.5, 0.0, 1.0);
        // Without an outline the edge fades out in its own colour.
        vec4 line = _OutlineWidth > 0.0 ? vec4(_OutlineColor.rgb, _OutlineColor.a * color.a) : color;
        outColor = mix(line, color, face);
        outColor.a *= whole;
    }
