// Writes a shadow map: that of ModelLight, and that of an avatar's self shadow.
shader "Hidden/J/DepthCapture"
variant "J/ModelEffect/DepthTexture"
keyword ROOTOFF_BLENDOFF
keyword ROOTOFF_BLENDON_CROSSFADEROOTOFF
property _MainTex texture white
property _Cutoff float 0.5
cull off

both
    #include "cutout.glsl"
    #include "shadow_map.glsl"
    varying float lightDistance;

vertex
    #include "replaced_model.glsl"
    #include "skelvo.glsl"

    void main()
    {
        vec3 meshPosition, meshNormal;
        modelPose(meshPosition, meshNormal);
        gl_Position = toClip(meshPosition);
        lightDistance = distanceAlongLight(_ViewProjection, toWorld(meshPosition));
        passUv();
    }

fragment
    void main()
    {
        discardHoles();
        outColor = packDistance(lightDistance);
    }
