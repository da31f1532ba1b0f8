// Adds the base value to each pixel once if the stencil test works, and once per quad if it does not.
shader "J/Util/CheckSupportStencil"
property _StencilBaseValue float 0.05
blend 1 1
depth always
depthWrite off
cull off
stencil reference 0 test equal pass increase

vertex
    void main() { gl_Position = toClip(inPosition); }

fragment
    void main() { outColor = vec4(_StencilBaseValue, 0.0, 0.0, 0.0); }
