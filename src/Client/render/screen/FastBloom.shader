// The six passes of BloomChain. The masked form only lets light through where "_BloomMask" is bright.
shader "J/ScreenEffect/FastBloom"
variant "J/ScreenEffect/FastBloomMask" MASKED=1
property _MainTex texture white
property _Bloom texture black
property _BloomMask texture white
// Spread in texels, unused, threshold, intensity.
property _Parameter vector 1 0 0.25 0.75
queue overlay
depth always
depthWrite off
cull off

both
    #include "blit.glsl"

fragment
    #include "blur_filters.glsl"

pass Combine
fragment
    void main()
    {
        vec4 color = texture(_MainTex, uv);
        vec3 glow = texture(_Bloom, uv).rgb;
        // Over a transparent background, as in a UI avatar, the glow needs coverage of its own.
        outColor = vec4(color.rgb + glow, min(color.a + max(glow.r, max(glow.g, glow.b)), 1.0));
    }

pass Downsample
fragment
    void main()
    {
        vec3 bright = max(boxFilter(_MainTex, uv, _MainTex_size.xy).rgb - _Parameter.z, 0.0) * _Parameter.w;
    #ifdef MASKED
        vec3 mask = texture(_BloomMask, uv).rgb;
        bright *= max(mask.r, max(mask.g, mask.b));
    #endif
        outColor = vec4(bright, 1.0);
    }

pass Vertical
fragment
    void main() { outColor = gaussian(_MainTex, uv, vec2(0.0, _MainTex_size.y * _Parameter.x)); }

pass Horizontal
fragment
    void main() { outColor = gaussian(_MainTex, uv, vec2(_MainTex_size.x * _Parameter.x, 0.0)); }

pass CompactVertical
fragment
    void main() { outColor = compactGaussian(_MainTex, uv, vec2(0.0, _MainTex_size.y * _Parameter.x)); }

pass CompactHorizontal
fragment
    void main() { outColor = compactGaussian(_MainTex, uv, vec2(_MainTex_size.x * _Parameter.x, 0.0)); }
