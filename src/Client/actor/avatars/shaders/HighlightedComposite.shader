// Blends a finished rim over another image, for games that render the outline separately. Avatars do not need it.
shader "Hidden/Highlighted/Composite"
property _MainTex texture clear
blend 1 1-source.a
depth always
depthWrite off
cull off

both
    #include "blit.glsl"

fragment
    void main() { outColor = texture(_MainTex, uv); }
