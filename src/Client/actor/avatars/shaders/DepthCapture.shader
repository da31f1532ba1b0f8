// Writes a shadow map: that of ModelLight, and that of an avatar's self shadow.
shader "Hidden/J/DepthCapture"
variant "J/ModelEffect/DepthTexture"
property _MainTex texture white
property _Cutoff float 0.5
cull off

both
    #include "cutout.glsl"
    #include "shadow_map.glsl"
    varying float lightDistance;

vertex
    void main()
    {
        gl_Position = toClip(inPosition);
        lightDistance = distanceAlongLight(_ViewProjection, toWorld(inPosition));
        passUv();
    }

fragment
    void main()
    {
        discardHoles();
        outColor = packDistance(lightDistance);
    }
