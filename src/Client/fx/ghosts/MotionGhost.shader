// The afterimage of MotionGhost. It is light that adds to the scene, so black is empty.
shader "J/ModelEffect/MotionGhost"
property _MainTex texture black
// The accumulated image: of the last frame in the first pass, of this one in the second.
property _PreviousTex texture black
property _FallOffFactor float 0.97
property _GhostColor color 1 1 1 1
// How far the scene has scrolled since the last frame, in screens.
property _CameraXOffset float 0
property _CameraYOffset float 0
queue overlay
depth always
depthWrite off
cull off

both
    #include "blit.glsl"

pass Accumulate
fragment
    void main()
    {
        vec2 before = uv - vec2(_CameraXOffset, _CameraYOffset);
        vec3 old = before == clamp(before, 0.0, 1.0) ? texture(_PreviousTex, before).rgb : vec3(0.0);
        // Subtract one step, or 8-bit rounding would keep a faint residue for ever.
        old = max(old * _FallOffFactor - 1.0 / 255.0, 0.0);
        outColor = vec4(max(old, texture(_MainTex, uv).rgb * _GhostColor.rgb * _GhostColor.a), 1.0);
    }

pass Blend
fragment
    void main()
    {
        // The brighter of the two, so that the model itself is not washed out by its newest sample.
        vec4 scene = texture(_MainTex, uv);
        outColor = vec4(max(scene.rgb, mix(scene.rgb, texture(_PreviousTex, uv).rgb, 0.75)), scene.a);
    }

pass Clear
fragment
    void main() { outColor = vec4(0.0); }
