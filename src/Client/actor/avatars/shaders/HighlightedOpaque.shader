// The silhouette from which a soft outline is made. It sets the stencil bit that "Hidden/Highlighted/Cut" tests, and leaves
// the depth buffer to the cameras that follow.
shader "Hidden/Highlighted/Opaque"
keyword ROOTOFF_BLENDOFF
keyword ROOTOFF_BLENDON_CROSSFADEROOTOFF
property _MainTex texture white
property _Cutoff float 0.5
depth always
depthWrite off
cull off
stencil reference 1 write 1 test always pass replace

both
    #include "cutout.glsl"

vertex
    #include "replaced_model.glsl"
    #include "skelvo.glsl"

    void main()
    {
        vec3 meshPosition, meshNormal;
        modelPose(meshPosition, meshNormal);
        gl_Position = toClip(meshPosition);
        passUv();
    }

fragment
    uniform vec4 _Outline;

    void main()
    {
        discardHoles();
        outColor = vec4(_Outline.rgb, 1.0);
    }
