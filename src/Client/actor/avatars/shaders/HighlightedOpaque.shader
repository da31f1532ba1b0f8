// The silhouette from which a soft outline is made. It sets the stencil bit that "Hidden/Highlighted/Cut" tests, and leaves
// the depth buffer to the cameras that follow.
shader "Hidden/Highlighted/Opaque"
property _MainTex texture white
property _Cutoff float 0.5
depth always
depthWrite off
cull off
stencil reference 1 write 1 test always pass replace

both
    #include "cutout.glsl"

vertex
    void main()
    {
        gl_Position = toClip(inPosition);
        passUv();
    }

fragment
    uniform vec4 _Outline;

    void main()
    {
        discardHoles();
        outColor = vec4(_Outline.rgb, 1.0);
    }
