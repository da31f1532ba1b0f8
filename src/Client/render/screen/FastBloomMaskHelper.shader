// The replacement shader of a bloom mask camera: white where an object's unlit colour is above the global threshold.
shader "J/ScreenEffect/FastBloomMaskHelper"
keyword ROOTOFF_BLENDOFF
keyword ROOTOFF_BLENDON_CROSSFADEROOTOFF
property _MainTex texture white
property _Color color 1 1 1 1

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
    #include "color_space.glsl"
    uniform float _GlobalBloomThresold;

    void main()
    {
        vec4 color = texture(_MainTex, uv) * _Color;
        if (color.a < 0.1) discard;
        outColor = vec4(vec3(smoothstep(_GlobalBloomThresold, _GlobalBloomThresold + 0.1, luma(color.rgb))), 1.0);
    }
