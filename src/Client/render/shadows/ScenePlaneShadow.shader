// Flattens a model along the light onto the plane y = 0 of the receiver's space.
// One stencil bit marks the shaded pixels, so overlapping limbs and figures darken the ground only once.
shader "J/ModelEffect/ScenePlaneShadow"
queue transparent
keyword ROOTOFF_BLENDOFF
keyword ROOTOFF_BLENDON_CROSSFADEROOTOFF
property _MainTex texture white
property _Cutoff float 0.5
// Its alpha fades the model, and the shadow with it.
property _Color color 1 1 1 1
blend source.a 1-source.a 0 1
depthWrite off
cull off
stencil reference 128 read 128 write 128 test notEqual pass replace

both
    #include "cutout.glsl"
    varying float height;
    varying vec3 ground;

vertex
    #include "replaced_model.glsl"
    #include "skelvo.glsl"
    uniform mat4 _World2Receiver;
    uniform vec4 _LightDirection;

    // World units above the ground, against z-fighting.
    const float LIFT = 0.02;

    void main()
    {
        vec3 meshPosition, meshNormal;
        modelPose(meshPosition, meshNormal);
        passUv();

        vec4 plane = transpose(_World2Receiver)[1];
        plane /= length(plane.xyz);
        vec3 position = toWorld(meshPosition);
        height = dot(plane, vec4(position, 1.0));

        // The direction may point to the light or away from it. A horizontal one casts straight down.
        float slope = dot(plane.xyz, _LightDirection.xyz);
        vec3 perHeight = abs(slope) > 0.001 ? _LightDirection.xyz / slope : plane.xyz;
        ground = position - perHeight * height + plane.xyz * LIFT;
        gl_Position = _ViewProjection * vec4(ground, 1.0);
    }

fragment
    #include "light.glsl"
    #include "opacity.glsl"
    uniform vec4 _ShadowColor;

    void main()
    {
        if (height < -0.01) discard;
        discardHoles();
        outColor = vec4(fogged(_ShadowColor.rgb, ground), _ShadowColor.a * opacity());
        if (outColor.a <= 0.0) discard;
    }
