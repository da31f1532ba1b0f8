// Writes a blurred silhouette back as a rim in the colour "_Outline", and then clears the silhouette itself.
shader "Hidden/Highlighted/Cut"
property _MainTex texture clear
depth always
depthWrite off
cull off

both
    #include "blit.glsl"

pass Rim
stencil reference 1 read 1 test notEqual
fragment
    uniform vec4 _Outline;

    // At the silhouette's edge the blurred coverage is one half.
    void main() { outColor = vec4(_Outline.rgb, 1.0) * _Outline.a * min(texture(_MainTex, uv).a * 2.0, 1.0); }

pass Hollow
stencil reference 1 read 1 test equal
fragment
    void main() { outColor = vec4(0.0); }
