// Wipes the capture away in ragged strips: upwards if "_XOrY" is 1, otherwise to the right.
shader "J/Transition/Wind"
property _MainTex texture black
property _Progress float 0
// The length of the ragged edge as a fraction of the screen, and the number of strips.
property _Size float 0.3
property _WindVerticalSegments float 100
property _XOrY float 1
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
        vec2 at = abs(_XOrY - 1.0) < 0.5 ? uv.yx : uv;
        float lead = fract(sin(floor(at.y * _WindVerticalSegments) * 91.37) * 4375.85), size = max(_Size, 0.001);
        float ahead = mix(at.x, lead, size) - mix(-size, 1.0, _Progress);
        outColor = vec4(texture(_MainTex, uv).rgb, smoothstep(0.0, size, ahead));
    }
