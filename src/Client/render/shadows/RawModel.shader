// A white silhouette, for the shadow map. The map may have no alpha channel, so coverage is in the colour.
shader "J/ModelEffect/RawModel"
keyword ROOTOFF_BLENDOFF
keyword ROOTOFF_BLENDON_CROSSFADEROOTOFF
property _MainTex texture white
property _Cutoff float 0.5
// Its alpha fades the model, and the shadow with it.
property _Color color 1 1 1 1
depth always
depthWrite off
cull off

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
    #include "opacity.glsl"

    // An ordered dither: a fading model covers some of each 3 x 3 texels, however many of its limbs lie over each other. The
    // projector's taps, 1.5 texels apart, blur exactly this pattern.
    const float RANKS[9] = float[](0.0, 7.0, 3.0, 6.0, 5.0, 2.0, 4.0, 1.0, 8.0);

    void main()
    {
        discardHoles();
        ivec2 place = ivec2(gl_FragCoord.xy) % 3;
        if (opacity() * 9.0 < RANKS[place.y * 3 + place.x] + 0.5) discard;
        outColor = vec4(1.0);
    }
