// A ghost in _Color: transparent in the middle, glowing at its outline, with a trace of the model's texture.
shader "J/ModelEffect/SoulModel"
queue transparent
property _MainTex texture white
property _Color color 1 1 1 1
blend source.a 1-source.a 1 1-source.a
depthWrite off

both
    varying vec2 uv;
    varying vec3 position;
    varying vec3 normal;

vertex
    void main()
    {
        gl_Position = toClip(inPosition);
        position = toWorld(inPosition);
        normal = normalToWorld(inNormal);
        uv = placed(inUv0.xy, _MainTex_place);
    }

fragment
    void main()
    {
        vec4 texel = texture(_MainTex, uv);
        // An orthographic camera has the same view direction at every point.
        vec3 toCamera = _Projection[3][3] > 0.5 ? vec3(_View[0][2], _View[1][2], _View[2][2]) : normalize(_CameraPosition.xyz - position);
        float rim = 1.0 - abs(dot(normalize(normal), toCamera));
        float light = 0.6 + 0.3 * dot(texel.rgb, vec3(0.3, 0.6, 0.1)) + 0.6 * rim;
        outColor = vec4(_Color.rgb * light, clamp(_Color.a, 0.0, 1.0) * texel.a * mix(0.45, 1.0, rim));
    }
