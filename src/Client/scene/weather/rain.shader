// Falling drops and flakes: cards that the weather's own camera draws over the scene.
shader "J/Scene/Rain"
queue transparent
property _MainTex texture white
blend source.a 1-source.a 0 1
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
        color = inColor;
    }

fragment
    void main() { outColor = texture(_MainTex, uv) * color; }
