// Terrain, buildings and plants: flat-shaded vertex colours, lit by a directional light and up to three lamps. Vertices with
// low alpha are emissive. All lighting is per vertex, which is cheap.
shader "Ferry/Land"
queue solid
tag Mirror On
property _Color color 1 1 1 1
property _Sway float 0
property _Flap float 0

both
    varying vec3 shown;

vertex
    #include "light.glsl"
    #include "air.glsl"
    uniform vec4 _Lamp0, _Lamp1, _Lamp2, _LampColor;

    vec3 lamp(vec4 place, vec3 position, vec3 normal)
    {
        vec3 way = place.xyz - position;
        float near = clamp(1.0 - length(way) / max(place.w, 0.001), 0.0, 1.0);
        return _LampColor.rgb * near * near * (0.35 + 0.65 * max(dot(normalize(way), normal), 0.0));
    }

    void main()
    {
        vec3 position = toWorld(inPosition), normal = normalToWorld(inNormal);
        // Wind: the higher a part stands above its root, the farther it swings.
        vec2 wind = sin(vec2(_Time.x * 1.1, _Time.x * 0.9) + position.xz * 0.35) + 0.4 * sin(_Time.x * 2.7 + position.zx * 1.3);
        position.xz += wind * _Sway * inPosition.y;

        // Wings: vertices flap up and down by their distance from the centre line.
        position.y += _Flap * abs(inPosition.x) * sin(_Time.x * 6.0 + inPlace[3].x);

        float facing = dot(normal, -_SunDirection.xyz);
        vec3 light = mix(_AmbientGround.rgb, _AmbientSky.rgb, normal.y * 0.5 + 0.5) + _LightColor.rgb * max(facing * 0.8 + 0.2, 0.0);
        light += lamp(_Lamp0, position, normal) + lamp(_Lamp1, position, normal) + lamp(_Lamp2, position, normal);
        vec3 color = inColor.rgb * _Color.rgb;
        shown = hazed(mix(color * 1.25, color * light, inColor.a), position);
        gl_Position = _ViewProjection * vec4(position, 1.0);
    }

fragment
    void main() { outColor = vec4(shown, 1.0); }
