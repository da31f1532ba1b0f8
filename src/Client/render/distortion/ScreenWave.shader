// Concentric waves. Lengths are in screen heights.
shader "J/ScreenEffect/ScreenWave"
property _MainTex texture white
property _CenterX float 0.5
property _CenterY float 0.5
// The phase in radians per unit of distance and per second; with opposite signs the waves run outwards.
property _DistanceFactor float 60
property _TimeFactor float -8
// The amplitude in hundredths, and how far from the centre the waves reach.
property _TotalFactor float 1
property _WaveWidth float 1
queue overlay
depth always
depthWrite off
cull off

both
    #include "clip_space.glsl"

fragment
    void main()
    {
        vec2 scale = vec2(_MainTex_size.z * _MainTex_size.y, 1.0), away = (uv - vec2(_CenterX, _CenterY)) * scale;
        float distance = length(away), fade = 1.0 - smoothstep(0.0, max(_WaveWidth, 0.0001), distance);
        float wave = sin(distance * _DistanceFactor + _Time.x * _TimeFactor) * _TotalFactor * 0.01 * fade;
        outColor = texture(_MainTex, uv + away / max(distance, 0.02) / scale * wave);
    }
