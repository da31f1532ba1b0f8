// The filters of a soft outline: four samples around each pixel, averaged for the downsampling and weighted by
// "_Intensity" for the blur.
shader "Hidden/Highlighted/Blit"
variant "Hidden/Highlighted/Blur" CONE=1
property _MainTex texture clear
property _Intensity float 0.3
property _OffsetScale float 1
depth always
depthWrite off
cull off

both
    #include "blit.glsl"

fragment
    #include "blur_filters.glsl"

    void main()
    {
    #ifdef CONE
        outColor = boxFilter(_MainTex, uv, _MainTex_size.xy * _OffsetScale) * 4.0 * _Intensity;
    #else
        outColor = boxFilter(_MainTex, uv, _MainTex_size.xy);
    #endif
    }
