// Bitmap text: the texture's alpha is the glyph's coverage.
shader "Text"
queue transparent
property _MainTex texture white
property _Color color 1 1 1 1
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
        outColor = vec4(color.rgb, color.a * texture(_MainTex, uv).a);
    }
