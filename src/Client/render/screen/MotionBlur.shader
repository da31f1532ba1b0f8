// Streaks that point to the centre of the screen, which itself stays sharp.
shader "J/ScreenEffect/MotionBlurScreen_Effect_Shader"
property _MainTex texture white
property _BlurTex texture black
// The length of the streaks, and how quickly they grow with the distance from the centre.
property _SampleDist float 0.26
property _SampleStrength float 2.94
queue overlay
depth always
depthWrite off
cull off

both
    #include "blit.glsl"

pass Blur
fragment
    const int SAMPLES = 12;

    void main()
    {
        vec2 streak = (0.5 - uv) * _SampleDist * 0.6;
        vec4 sum = vec4(0.0);
        for (int i = 0; i < SAMPLES; i++) sum += texture(_MainTex, uv + streak * (float(i) / float(SAMPLES - 1)));
        outColor = sum / float(SAMPLES);
    }

pass Combine
fragment
    void main()
    {
        // The last frames of a fade-out return to full resolution.
        float amount = min(length(uv - 0.5) * _SampleStrength, 1.0) * min(abs(_SampleDist) * 12.0, 1.0);
        outColor = mix(texture(_MainTex, uv), texture(_BlurTex, uv), amount);
    }
