// A shape in one flat colour.
shader "Unlit/Transparent Color"
queue transparent
property _Color color 1 1 1 1
property _AlphaSrcMode float 1
property _AlphaDstMode float 10
blend source.a 1-source.a [_AlphaSrcMode] [_AlphaDstMode]
depth always
depthWrite off
cull off

vertex
    void main() { gl_Position = toClip(inPosition); }

fragment
    void main() { outColor = _Color; }
