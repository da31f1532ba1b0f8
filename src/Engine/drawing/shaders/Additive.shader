// Additive blending with vertex colours: fire, sparks, glow.
shader "Additive"
queue transparent
property _MainTex texture white
property _Color color 1 1 1 1
blend source.a 1 0 1
depthWrite off
cull off

both
    varying vec2 uv;
    varying vec4 color;

vertex
    void main()
    {
        gl_Position = toClip(inPosition);
        uv = placed(inUv0.xy, _MainTex_place);
        color = inColor * _Color;
    }

fragment
    void main()
    {
        outColor = texture(_MainTex, uv) * color;
    }
