// Copies a texture without blending.
shader "Copy"
queue overlay
property _MainTex texture white
depth always
depthWrite off
cull off

both
    varying vec2 uv;

vertex
    void main()
    {
        gl_Position = toClip(inPosition);
        uv = inUv0.xy;
    }

fragment
    void main()
    {
        outColor = texture(_MainTex, uv);
    }
