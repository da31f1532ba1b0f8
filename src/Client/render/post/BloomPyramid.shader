// The passes of BloomPyramid. The first reads the gamma-encoded image; the levels hold linear light.
shader "J/ScreenEffect/Bloom"
// Threshold, threshold - knee, 2 x knee, 0.25 / knee.
property _Threshold vector 0.2 0.1 0.2 2.5
property _SampleScale float 1
// The most light that a level holds.
property _Limit float 1000
queue overlay
depth always
depthWrite off
cull off

both
    #include "clip_space.glsl"

fragment
    #include "color_space.glsl"
    #include "blur_filters.glsl"
    #include "post.glsl"

pass Prefilter
fragment
    void main()
    {
        vec3 color = min(toLinear(boxFilter(_MainTex, uv, _MainTex_size.xy).rgb), _Limit);
        float brightness = max(color.r, max(color.g, color.b));
        float soft = clamp(brightness - _Threshold.y, 0.0, _Threshold.z);
        outColor = vec4(color * max(soft * soft * _Threshold.w, brightness - _Threshold.x) / max(brightness, 0.0001), 1.0);
    }

pass Downsample
fragment
    void main() { outColor = boxFilter(_MainTex, uv, _MainTex_size.xy); }

pass Upsample
fragment
    void main() { outColor = vec4(min(tent(_MainTex, uv, _MainTex_size.xy * _SampleScale) + texture(_BloomTex, uv).rgb, _Limit), 1.0); }
