// Rain splashes: each card's image grows from its centre and fades, in a loop with its own period.
shader "J/Scene/SceneRainSplash"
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
        float age = fract(_Time.x * (1.3 + 0.8 * cardRandom(1.0)) + cardRandom(2.0));
        gl_Position = toClip(inPosition);
        uv = (inUv0.xy - 0.5) / mix(0.1, 1.0, sqrt(age)) + 0.5;
        color = vec4(inColor.rgb, inColor.a * (1.0 - age));
    }

fragment
    void main()
    {
        vec2 inside = step(abs(uv - 0.5), vec2(0.5));
        outColor = texture(_MainTex, uv) * color;
        outColor.a *= inside.x * inside.y;
    }
