// A band of waves runs outwards and leaves nothing of the capture behind it. Lengths are in screen heights.
shader "J/Transition/WaterWave"
property _MainTex texture black
// How far the front of the band has come, and the band's width.
property _curWaveDis float 0
property _waveWidth float 0.3
// The phase in radians per unit of distance and per second, and the amplitude in hundredths.
property _distanceFactor float 60
property _timeFactor float -30
property _totalFactor float 1
// Drawn first, so that scene effects lie on top.
queue background
blend source.a 1-source.a
depth always
depthWrite off
cull off

both
    #include "transition.glsl"

fragment
    void main()
    {
        vec2 scale = vec2(_MainTex_size.z * _MainTex_size.y, 1.0), away = (uv - 0.5) * scale;
        float distance = length(away), behind = clamp((_curWaveDis - distance) / max(_waveWidth, 0.001), 0.0, 1.0);
        float wave = sin(distance * _distanceFactor + _Time.x * _timeFactor) * sin(behind * 3.14159265);
        vec3 color = texture(_MainTex, uv + away / max(distance, 0.02) / scale * wave * _totalFactor * 0.01).rgb;
        outColor = vec4(color * (1.0 + wave * 0.12), 1.0 - smoothstep(0.4, 1.0, behind));
    }
