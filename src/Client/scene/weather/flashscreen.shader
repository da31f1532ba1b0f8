// The scene in a flash of lightning. An intensity of 1 leaves it as it is; more makes it brighter and a little bluer.
shader "J/ScreenEffect/FlashScreen_Effect_Shader"
queue overlay
property _MainTex texture white
property _intensity float 1
depth always
depthWrite off
cull off

both
    #include "clip_space.glsl"

fragment
    void main()
    {
        vec4 scene = texture(_MainTex, uv);
        // Highlights approach white without clipping.
        vec3 exposure = max(1.0 + (_intensity - 1.0) * vec3(0.85, 0.95, 1.25), 0.001);
        outColor = vec4(1.0 - pow(clamp(1.0 - scene.rgb, 0.0, 1.0), exposure), scene.a);
    }
