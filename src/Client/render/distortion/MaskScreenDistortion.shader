// Heat haze: two layers of drifting noise shift the image as far as the mask's alpha allows.
shader "J/ScreenEffect/MaskScreenDistortionEffect"
property _MainTex texture white
property _NoiseTex texture white
property _MaskTex texture black
// How fast the noise drifts, in screens per second, and the largest shift, in screens.
property _DistortTimeFactor float 0.15
property _DistortStrength float 0.01
queue overlay
depth always
depthWrite off
cull off

both
    #include "clip_space.glsl"

fragment
    void main()
    {
        float drift = _Time.x * _DistortTimeFactor;
        float rising = texture(_NoiseTex, uv - vec2(0.0, drift)).r;
        float crossing = texture(_NoiseTex, uv + vec2(0.37 + drift * 0.6, 0.61 - drift * 0.5)).r;
        float falling = texture(_NoiseTex, uv.yx + vec2(0.13 - drift, 0.29)).r;
        // Differences cancel the noise's mean, so a plain or missing texture shifts nothing.
        vec2 shift = clamp(vec2(rising - crossing, falling - rising) * 2.0, -1.0, 1.0);
        outColor = texture(_MainTex, uv + shift * _DistortStrength * texture(_MaskTex, uv).a);
    }
