// Drifting mist over the water in front of the mountains.
shader "Ferry/Mist"
queue transparent
property _Clouds texture white
property _Height float 12
blend source.a 1-source.a 1 1-source.a
depthWrite off
cull off

both
    varying vec3 position;

vertex
    void main()
    {
        position = toWorld(inPosition);
        gl_Position = toClip(inPosition);
    }

fragment
    #include "air.glsl"
    void main()
    {
        float cloud = texture(_Clouds, vec2(position.x * 0.006 + _Time.x * 0.004, position.y * 0.02 + position.z * 0.01)).r;
        float height = position.y / _Height;
        float amount = smoothstep(0.2, 0.7, cloud + 0.35 - height * 0.7) * smoothstep(1.0, 0.5, height);
        vec3 way = normalize(position - _CameraPosition.xyz);
        outColor = vec4(sky(vec3(way.x, 0.05, way.z)), amount * 0.75);
    }
