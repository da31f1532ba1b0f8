// A two-pass blur. "shrink" downsamples with four taps, offset by _Parameter in texels. "spread" averages three taps along the direction
// _Parameter, in UV units.
shader "Hidden/J/Blur"
queue overlay
property _MainTex texture white
property _Parameter vector 0 0 0 0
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

pass "shrink"
fragment
    void main()
    {
        vec2 pixel = _MainTex_size.xy, across = _Parameter.xy * pixel.x, up = _Parameter.xy * pixel.y;
        outColor = (texture(_MainTex, uv + vec2(across.x, 0.0)) + texture(_MainTex, uv + vec2(across.y, 0.0))
            + texture(_MainTex, uv + vec2(0.0, up.x)) + texture(_MainTex, uv + vec2(0.0, up.y))) / 4.0;
    }

pass "spread"
fragment
    void main()
    {
        outColor = (texture(_MainTex, uv - _Parameter.xy) + texture(_MainTex, uv) + texture(_MainTex, uv + _Parameter.xy)) / 3.0;
    }
