// The projected head light brightens what it falls on: _ShadowTex is its spot, and the alpha of _FalloffTex its
// strength from the projector's near plane (left) to its far plane (right).
shader "J/ModelEffect/ProjectorLight"
queue transparent
property _ShadowTex texture white
property _FalloffTex texture white
property _Color color 1 1 1 1
property _intensity float 1
property _Opacity float 1
blend target 1 0 1
depth lessOrEqual
depthWrite off

both
    uniform mat4 _Projector;
    varying vec4 projected;

vertex
    void main()
    {
        gl_Position = toClip(inPosition);
        projected = _Projector * vec4(toWorld(inPosition), 1.0);
    }

fragment
    void main()
    {
        vec3 at = projected.xyz / projected.w;
        if (at != clamp(at, 0.0, 1.0)) discard;
        vec4 spot = texture(_ShadowTex, at.xy);
        float strength = spot.a * texture(_FalloffTex, vec2(at.z, 0.5)).a * _intensity * _Opacity;
        outColor = vec4(spot.rgb * _Color.rgb * strength, 1.0);
    }
