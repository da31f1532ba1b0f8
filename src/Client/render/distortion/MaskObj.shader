// The replacement shader of the heat haze's mask camera: every object is a opaque silhouette.
shader "J/ScreenEffect/MaskObj"
depth always
depthWrite off
cull off

vertex
    void main() { gl_Position = toClip(inPosition); }

fragment
    void main() { outColor = vec4(1.0); }
