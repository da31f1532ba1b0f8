// The sky with the sun or the moon, behind everything else.
shader "Ferry/Sky"
queue solid 400
property _Clouds texture black
cull off
depthWrite off
depth lessOrEqual

both
    varying vec3 direction;

vertex
    void main()
    {
        direction = inPosition;
        gl_Position = _ViewProjection * vec4(_CameraPosition.xyz + inPosition, 1.0);
        gl_Position.z = gl_Position.w * 0.99999;
    }

fragment
    #include "air.glsl"
    uniform vec4 _Stars, _Disc;

    void main()
    {
        vec3 way = normalize(direction);
        vec3 color = sky(way);
        vec2 high = way.xz / (way.y + 0.18);
        // Long thin clouds, lit from where the sun is.
        float cloud = texture(_Clouds, high * vec2(0.05, 0.16) + vec2(_Time.x * 0.0015, 0.0)).r;
        cloud = smoothstep(0.35, 0.75, cloud) * smoothstep(0.02, 0.2, way.y) * 0.55;
        color = mix(color, _SkyLow.rgb + _SunGlow.rgb * 0.25, cloud);
        // Stars, one in a few cells of the northern sky.
        vec2 grid = way.xy / max(way.z, 0.1) * 46.0, cell = floor(grid);
        float chance = fract(sin(dot(cell, vec2(12.9898, 78.233))) * 43758.5453);
        vec2 off = fract(grid) - 0.5 - 0.3 * vec2(sin(chance * 900.0), cos(chance * 700.0));
        float star = smoothstep(0.10, 0.03, length(off)) * step(0.86, chance) * smoothstep(0.03, 0.15, way.y);
        color += _Stars.rgb * star * (0.6 + 0.4 * sin(_Time.x * (1.0 + 3.0 * chance) + chance * 90.0));
        // The disc itself.
        color = mix(color, _Disc.rgb, smoothstep(1.0, 0.95, distance(way, _SunPlace.xyz) / _SunPlace.w) * (1.0 - 0.4 * cloud));
        // Dithering hides colour banding in the gradients.
        color += (fract(52.9829 * fract(dot(gl_FragCoord.xy, vec2(0.06711, 0.00584)))) - 0.5) / 200.0;
        outColor = vec4(color, 1.0);
    }
