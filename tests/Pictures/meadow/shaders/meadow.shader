// Vertex colours under the main and back light of the scene. The lower the alpha of _Color, the more snow covers upward-facing surfaces.
shader "Meadow"
queue solid
property _MainTex texture white
property _Color color 1 1 1 1

both
    varying vec3 position;
    varying vec3 normal;
    varying vec3 color;

vertex
    void main()
    {
        gl_Position = toClip(inPosition);
        position = toWorld(inPosition);
        normal = normalToWorld(inNormal);
        color = inColor.rgb;
    }

fragment
    uniform vec4 _JSceneLightDir, _JSceneLightColor, _JSceneBackLightDir, _JSceneBackLightColor;
    void main()
    {
        vec3 facing = normalize(normal);
        float grain = texture(_MainTex, position.xz / 24.0).r;
        float cover = smoothstep(0.0, 0.35, (1.0 - _Color.a) * (facing.y + grain) - 0.95);
        vec3 surface = mix(color * _Color.rgb * (0.72 + 0.5 * grain), vec3(0.80, 0.84, 0.92) * (0.9 + 0.16 * grain), cover);
        vec3 light = _JSceneLightColor.rgb * max(dot(facing, _JSceneLightDir.xyz), 0.0)
            + _JSceneBackLightColor.rgb * (0.7 + 0.3 * dot(facing, _JSceneBackLightDir.xyz));
        outColor = vec4(surface * light, 1.0);
    }
