shader "J/ScreenEffect/GrayScreen_Effect_Shader"
property _MainTex texture white
// How gray the image is, from 0 to 1, and the brightness of the gray.
property _GrayPercent float 1
property _intensity float 1
queue overlay
depth always
depthWrite off
cull off

both
    #include "blit.glsl"

fragment
    #include "color_space.glsl"
    void main()
    {
        vec4 color = texture(_MainTex, uv);
        outColor = vec4(mix(color.rgb, vec3(luma(color.rgb) * _intensity), _GrayPercent), color.a);
    }
