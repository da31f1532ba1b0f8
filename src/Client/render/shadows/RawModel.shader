// A white silhouette, for the shadow map. The map may have no alpha channel, so coverage is in the colour.
shader "J/ModelEffect/RawModel"
keyword ROOTOFF_BLENDOFF
keyword ROOTOFF_BLENDON_CROSSFADEROOTOFF
property _MainTex texture white
property _Cutoff float 0.5
// Its alpha fades the model, and the shadow with it.
property _Color color 1 1 1 1
blend 1 1-source
depth always
depthWrite off
cull off

both
    varying vec2 uv;

vertex
    #include "replaced_model.glsl"
    #include "skelvo.glsl"

    void main()
    {
        vec3 meshPosition, meshNormal;
        modelPose(meshPosition, meshNormal);
        gl_Position = toClip(meshPosition);
        uv = placed(inUv0.xy, _MainTex_place);
    }

fragment
    void main()
    {
        if (texture(_MainTex, uv).a < _Cutoff) discard;
        outColor = vec4(clamp(_Color.a, 0.0, 1.0));
    }
