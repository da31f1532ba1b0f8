// Multiplies a receiver by _Color where the projected shadow map is white.
// _FalloffTex gives the strength from the projector's near plane (left) to its far plane (right), as grey or as alpha.
shader "J/ModelEffect/ProjectorMultiply"
queue transparent
property _ShadowTex texture black
property _FalloffTex texture white
property _Color color 0.5 0.5 0.5 1
property _Opacity float 1
property _OffsetX float 0
property _OffsetY float 0
blend target 0 0 1
depthWrite off

both
    varying vec4 projected;

vertex
    uniform mat4 _Projector;

    void main()
    {
        gl_Position = toClip(inPosition);
        gl_Position.z -= 0.00001 * gl_Position.w;
        projected = _Projector * vec4(toWorld(inPosition), 1.0);
    }

fragment
    // Four bilinear taps soften the edge of the small map.
    float coverage(vec2 uv)
    {
        vec2 tap = _ShadowTex_size.xy * 0.75;
        return (texture(_ShadowTex, uv + tap).r + texture(_ShadowTex, uv - tap).r
            + texture(_ShadowTex, uv + vec2(tap.x, -tap.y)).r + texture(_ShadowTex, uv - vec2(tap.x, -tap.y)).r) / 4.0;
    }

    void main()
    {
        vec3 place = projected.xyz / projected.w + vec3(_OffsetX, _OffsetY, 0.0);
        // Shadows fade towards the border of the map instead of being smeared beyond it.
        vec3 border = min(place, 1.0 - place);
        float inside = smoothstep(0.0, 0.02, min(border.x, border.y)) * step(0.0, border.z);
        vec4 falloff = texture(_FalloffTex, vec2(place.z, 0.5));
        outColor = vec4(mix(vec3(1.0), _Color.rgb, coverage(place.xy) * inside * falloff.r * falloff.a * _Opacity), 1.0);
    }
