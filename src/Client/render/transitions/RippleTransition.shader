// Fades the capture out under ripples that grow with the progress.
shader "J/Transition/Ripple"
property _MainTex texture black
property _Progress float 0
// The ripples' phase in radians over the whole transition, and per screen height.
property _Speed float 50
property _Amplitude float 100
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
        vec2 away = uv - 0.5;
        float distance = length(away * vec2(_MainTex_size.z * _MainTex_size.y, 1.0));
        vec2 shift = away * sin(distance * _Amplitude - _Progress * _Speed) * _Progress * 0.08;
        outColor = vec4(texture(_MainTex, uv + shift).rgb, 1.0 - smoothstep(0.2, 1.0, _Progress));
    }
