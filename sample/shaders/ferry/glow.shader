// A soft glowing billboard that flickers and may drift about. Its opacity depends on the time of day.
shader "Ferry/Glow"
queue transparent
property _Color color 1 1 1 1
property _Size float 1
property _Flicker float 0.1
property _Float float 0
blend source.a 1 0 1
depthWrite off
cull off

both
    varying vec2 corner;
    varying float strength;
    varying float height;     // above the water, into which the glow fades

vertex
    uniform vec4 _Glow;

    void main()
    {
        float phase = dot(inPlace[3].xyz, vec3(1.7, 2.3, 3.1));
        vec3 way = sin(_Time.x * vec3(0.5, 0.9, 0.4) + phase * vec3(1.0, 2.0, 3.0));
        vec4 middle = _View * vec4(toWorld(vec3(0.0)) + way * _Float, 1.0);
        corner = inPosition.xy * 2.0;
        strength = _Glow.x + _Flicker * (sin(_Time.x * 7.0 + phase) + sin(_Time.x * 11.3 + phase * 2.0)) * 0.5;
        middle.xy += corner * _Size * length(inPlace[0].xyz);
        height = dot(_View[1].xyz, middle.xyz - _View[3].xyz);
        gl_Position = _Projection * middle;
    }

fragment
    void main()
    {
        float near = max(1.0 - length(corner), 0.0);
        outColor = vec4(_Color.rgb, _Color.a * near * near * strength * smoothstep(0.0, 0.33, height));
    }
