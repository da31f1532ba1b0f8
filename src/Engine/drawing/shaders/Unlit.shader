// An opaque texture multiplied by a colour, without lighting.
shader "Unlit"
queue solid
property _MainTex texture white
property _Color color 1 1 1 1

both
    varying vec2 uv;

vertex
    void main()
    {
        gl_Position = toClip(inPosition);
        uv = placed(inUv0.xy, _MainTex_place);
    }

fragment
    void main()
    {
        outColor = texture(_MainTex, uv) * _Color;
    }
