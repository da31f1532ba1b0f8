// Bloom with horizontal streaks.
shader "J/ScreenEffect/Bloom_Effect_Shader"
property _MainTex texture white
property _Bloom texture black
// The threshold of red, green and blue.
property _FilterValue vector 0.6 0.6 0.6 0
// The stride of the first blur in x and y, and that of the horizontal blur after it, in quarter-size texels.
property _Offsets vector 0 1 0 0
property _StretchWidth float 2
// How far the image's alpha limits the bloom, from 0 to 1.
property _AlphaMask float 0
// The strength of the bloom.
property _Combine float 1
queue overlay
depth always
depthWrite off
cull off

both
    #include "blit.glsl"

fragment
    #include "blur_filters.glsl"

pass Filter
fragment
    void main()
    {
        vec4 color = boxFilter(_MainTex, uv, _MainTex_size.xy);
        outColor = vec4(max(color.rgb - _FilterValue.rgb, 0.0) * mix(1.0, color.a, _AlphaMask), 1.0);
    }

pass Blur
fragment
    void main() { outColor = gaussian(_MainTex, uv, _Offsets.xy * _MainTex_size.xy); }

pass Stretch
fragment
    void main()
    {
        // Three overlapping blurs keep a long streak free of gaps.
        vec2 stride = vec2(_StretchWidth * _MainTex_size.x, 0.0);
        outColor = (gaussian(_MainTex, uv - stride / 3.0, stride) + gaussian(_MainTex, uv, stride) + gaussian(_MainTex, uv + stride / 3.0, stride)) / 3.0;
    }

pass Combine
fragment
    void main() { outColor = texture(_MainTex, uv) + vec4(texture(_Bloom, uv).rgb * _Combine, 0.0); }
