// A white silhouette, for the shadow map. The map may have no alpha channel, so coverage is in the colour.
shader "J/ModelEffect/RawModel"
depth always
depthWrite off
cull off

vertex
    void main() { gl_Position = toClip(inPosition); }

fragment
    void main() { outColor = vec4(1.0); }
