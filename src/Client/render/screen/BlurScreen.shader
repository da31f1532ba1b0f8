// A disc blur in one pass: the samples lie on a golden-angle spiral.
shader "J/ScreenEffect/BlurScreen_Effect_Shader"
property _MainTex texture white
// In screen heights.
property _BlurRadius float 0.012
queue overlay
depth always
depthWrite off
cull off

both
    #include "blit.glsl"

fragment
    const int SAMPLES = 24;
    const mat2 GOLDEN_TURN = mat2(-0.737369, 0.675490, -0.675490, -0.737369);

    void main()
    {
        vec2 radius = _BlurRadius * vec2(_MainTex_size.w * _MainTex_size.x, 1.0);
        vec2 direction = vec2(1.0, 0.0);
        vec4 sum = vec4(0.0);
        for (int i = 0; i < SAMPLES; i++)
        {
            sum += texture(_MainTex, uv + direction * radius * pow((float(i) + 0.5) / float(SAMPLES), 0.7));
            direction = GOLDEN_TURN * direction;
        }
        outColor = sum / float(SAMPLES);
    }
