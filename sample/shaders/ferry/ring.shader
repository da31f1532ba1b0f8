// A ripple that spreads on the water. Its renderer supplies the start time in seconds.
shader "Ferry/Ring"
queue transparent
property _Born float -100
property _Color color 1 1 1 1
blend source.a 1 0 1
depthWrite off
cull off

both
    varying vec2 corner;
    varying float age;

vertex
    void main()
    {
        corner = inPosition.xy * 2.0;
        age = (_Time.x - _Born) / 3.5;
        float size = age < 1.0 ? 0.3 + 3.2 * sqrt(max(age, 0.0)) : 0.0;
        gl_Position = _ViewProjection * vec4(toWorld(vec3(0.0)) + vec3(corner.x, 0.01, corner.y) * size, 1.0);
    }

fragment
    void main()
    {
        float off = length(corner);
        float rings = smoothstep(0.12, 0.0, abs(off - 0.86)) + 0.6 * smoothstep(0.1, 0.0, abs(off - 0.6));
        outColor = vec4(_Color.rgb, rings * (1.0 - age) * 0.35);
    }
