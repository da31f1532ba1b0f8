// Dissolves the capture, first where the mask is dark. The second variant has a glowing rim.
shader "J/Transition/Mask"
variant "J/Transition/RimMask" RIM=1
property _MainTex texture black
property _MaskTex texture white
property _Color color 1 1 1 1
property _Progress float 0
// The rim's outer and inner colour, its width in mask values, and its brightness.
property _DissolveColorA color 1 0 0 1
property _DissolveColorB color 0 0 0 1
property _ColorFactorA float 0.04
property _Brightness float 0.5
// The progress from which what is left of the capture fades as a whole.
property _TransparentStartPoint float 0.5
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
        // How far the dissolving edge still is from this pixel. It starts and ends a whole rim outside the mask's range.
        float rim = max(_ColorFactorA, 0.001) * 3.0;
        float ahead = texture(_MaskTex, uv).r - mix(-rim, 1.0, _Progress);
        vec3 color = texture(_MainTex, uv).rgb * _Color.rgb;
    #ifdef RIM
        float heat = 1.0 - smoothstep(0.0, rim, ahead);
        vec3 glow = mix(_DissolveColorA.rgb, _DissolveColorB.rgb, smoothstep(0.4, 0.95, heat)) * _Brightness * 2.0;
        float fade = 1.0 - smoothstep(min(_TransparentStartPoint, 0.999), 1.0, _Progress);
        outColor = vec4(mix(color, glow, smoothstep(0.0, 0.5, heat)), smoothstep(0.0, rim * 0.1, ahead) * fade);
    #else
        outColor = vec4(color, smoothstep(0.0, rim, ahead));
    #endif
    }
