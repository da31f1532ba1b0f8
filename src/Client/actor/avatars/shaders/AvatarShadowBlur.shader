// The passes of AvatarShadowBlur. "_Parameter" is the first one's spread in texels, and the second one's reach in texture coordinates.
shader "J/ModelEffect/AvatarShadowBlur"
property _MainTex texture clear
property _Parameter vector 0 0 0 0
depth always
depthWrite off
cull off

both
    #include "blit.glsl"

fragment
    #include "blur_filters.glsl"

pass Downsample
fragment
    void main() { outColor = boxFilter(_MainTex, uv, _Parameter.xy * _MainTex_size.xy); }

pass Blur
fragment
    void main() { outColor = gaussian(_MainTex, uv, _Parameter.xy * 0.5); }
