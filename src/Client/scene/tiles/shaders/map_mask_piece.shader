// Draws a part of a tile again, over the figures that stand behind it: a roof, a wall, a tree. The mask's alpha says how much
// of them is hidden. It writes depth, so that their shadows and effects are hidden too.
shader "J/Scene/SpriteMask"
queue 2607
property _MainTex texture clear
property _MaskTex texture clear
blend source.a 1-source.a 0 1

both
    varying vec2 uv;
    varying vec2 maskUv;

vertex
    void main()
    {
        gl_Position = toClip(inPosition);
        uv = inUv0.xy;
        maskUv = inUv1.xy;
    }

fragment
    void main()
    {
        outColor = texture(_MainTex, uv);
        outColor.a *= texture(_MaskTex, maskUv).a;
        if (outColor.a < 0.25) discard;
    }
