// Vertex-coloured geometry without a depth test.
shader "Overlay"
queue overlay
blend source.a 1-source.a
depth always
depthWrite off
cull off

both
    varying vec4 color;

vertex
    void main()
    {
        gl_Position = toClip(inPosition);
        color = inColor;
    }

fragment
    void main()
    {
        outColor = color;
    }
