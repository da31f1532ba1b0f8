// A flower that swings while it is bent. Channel 1 holds each corner's weight, reach and phase; channel 2 is 1 plus the bend.
shader "J/Scene/Flower"
queue transparent
property _MainTex texture white
blend source.a 1-source.a 1 1-source.a
depthWrite off
cull off

both
    varying vec2 uv;

vertex
    void main()
    {
        float bend = max(inUv2.x - 1.0, 0.0);
        float swing = inUv1.x * inUv1.y * bend * sin(_Time.x * 9.0 + inUv1.z);
        // The tip sinks as it swings out, so that the stem keeps its length.
        gl_Position = toClip(inPosition + vec3(swing, -0.5 * swing * swing / max(inPosition.y, 1.0), 0.0));
        uv = inUv0.xy;
    }

fragment
    void main() { outColor = texture(_MainTex, uv); }
