// Flakes on the ground: each card settles, lies for a few seconds and melts.
shader "J/Scene/SnowLie"
queue transparent
property _MainTex texture white
blend source.a 1-source.a 0 1
depthWrite off
cull off

both
    varying vec2 uv;
    varying vec4 color;

vertex
    #include "weather_cards.glsl"
    void main()
    {
        float age = fract(_Time.x * (0.12 + 0.1 * cardRandom(1.0)) + cardRandom(2.0));
        gl_Position = toClip(inPosition);
        uv = inUv0.xy;
        color = vec4(inColor.rgb, inColor.a * smoothstep(0.0, 0.05, age) * (1.0 - smoothstep(0.5, 1.0, age)));
    }

fragment
    void main() { outColor = texture(_MainTex, uv) * color; }
