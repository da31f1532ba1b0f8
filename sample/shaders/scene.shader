// Painted ground: flat pictures that lie behind everything that stands on them, the higher number over the lower.
variant "J/Scene/SpriteOrder2" SEE_THROUGH=0
queue background 2
property _MainTex texture white
property _Color color 1 1 1 1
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
    void main() { outColor = vec4(texture(_MainTex, uv).rgb * color.rgb, 1.0); }
