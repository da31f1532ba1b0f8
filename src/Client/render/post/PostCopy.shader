shader "Hidden/PostProcessing/CopyStd"
variant "J/ScreenEffect/BlitCopy"
queue overlay
depth always
depthWrite off
cull off

both
    #include "blit.glsl"

fragment
    uniform sampler2D _MainTex;

pass Copy
fragment
    void main() { outColor = texture(_MainTex, uv); }

pass CopyWithoutNan
fragment
    void main()
    {
        // The bits are tested because compilers may assume that isnan is false. An exponent of all ones is NaN or infinity.
        vec4 color = texture(_MainTex, uv);
        bool broken = any(equal(floatBitsToUint(color) & 0x7f800000u, uvec4(0x7f800000u)));
        outColor = broken ? vec4(0.0, 0.0, 0.0, 1.0) : color;
    }
