// Flattens a model along the light onto the avatar's ground plane. The shadow fades with its length, or with its distance
// from the slot. One stencil bit marks the shaded pixels, so overlapping limbs darken the ground only once.
shader "J/ModelEffect/planarShadow"
variant "J/ModelEffect/PlaneShadowUseFixWorldPos" FROM_SLOT=1
queue transparent
keyword ROOTOFF_BLENDOFF
keyword ROOTOFF_BLENDON_CROSSFADEROOTOFF
property _MainTex texture white
property _Cutoff float 0.5
// Its alpha fades the model, and the shadow with it.
property _Color color 1 1 1 1
blend source.a 1-source.a 1 1-source.a
depth always
depthWrite off
cull off
stencil reference 128 read 128 write 128 test notEqual pass replace

both
    #include "cutout.glsl"
    varying float height;
    varying vec2 reach;

vertex
    #include "replaced_model.glsl"
    #include "skelvo.glsl"
    uniform float _AvatarShadowOffsetY;
    uniform vec4 _UIShadowLightDirection, _AvtarZeroPosInWorldSpace;

    void main()
    {
        vec3 meshPosition, meshNormal;
        modelPose(meshPosition, meshNormal);
        vec3 position = toWorld(meshPosition);
        height = position.y - _AvatarShadowOffsetY;
        // The direction may point to the light or away from it. A horizontal one casts straight down.
        vec3 light = _UIShadowLightDirection.xyz;
        vec3 onGround = position - height * (abs(light.y) > 0.001 ? light / light.y : vec3(0.0, 1.0, 0.0));
    #ifdef FROM_SLOT
        reach = onGround.xz - _AvtarZeroPosInWorldSpace.xz;
    #else
        reach = onGround.xz - position.xz;
    #endif
        gl_Position = _ViewProjection * vec4(onGround, 1.0);
        passUv();
    }

fragment
    #include "opacity.glsl"
    uniform vec4 _UIShadowColor;
    uniform float _UIShadowFallOff;

    void main()
    {
        if (height < -0.01) discard;
        discardHoles();
        float strength = clamp(1.0 - length(reach) * _UIShadowFallOff, 0.0, 1.0) * opacity();
        outColor = vec4(_UIShadowColor.rgb, _UIShadowColor.a * strength);
    }
