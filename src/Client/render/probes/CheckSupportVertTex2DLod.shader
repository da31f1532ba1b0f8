// Samples a texture of the colour (257, 0, 0) in the vertex stage. Red: the value arrived exactly. Blue: it arrived,
// perhaps clamped to 1.
shader "J/Util/CheckSupportVertTex2DLod"
property _MainTex texture black
cull off

both
    varying vec3 sampled;

vertex
    void main()
    {
        gl_Position = toClip(inPosition);
        sampled = textureLod(_MainTex, inUv0.xy, 0.0).rgb;
    }

fragment
    void main()
    {
        bool exact = abs(sampled.r - 257.0) < 0.5, arrived = sampled.r > 0.99 && sampled.g < 0.01;
        outColor = vec4(exact ? 1.0 : 0.0, 0.0, arrived ? 1.0 : 0.0, 1.0);
    }
