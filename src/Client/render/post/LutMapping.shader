// The final draw of LutMapping. Until its global keywords are set, bloom is on and grading is off, as in the component.
shader "J/ScreenEffect/LutMapping"
property _LutTex texture white
property _Bloom_Settings vector 0 0 0 0
property _Bloom_Color color 1 1 1 1
keyword _BLOOM_OFF
keyword _COLORGRADING_ON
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

    void main()
    {
        vec4 color = texture(_MainTex, uv);
    #ifndef _BLOOM_OFF
        color.rgb = toGamma(toLinear(color.rgb) + bloomAt(uv, _Bloom_Settings, _Bloom_Color));
    #endif
    #ifdef _COLORGRADING_ON
        color.rgb = lookUp(_LutTex, _LutTex_size, color.rgb);
    #endif
        outColor = color;
    }
