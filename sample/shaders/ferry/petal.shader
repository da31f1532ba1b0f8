// Petals in the wind, lit by the time of day and faded by the haze.
shader "Ferry/Petal"
queue transparent
property _MainTex texture white
blend source.a 1-source.a 1 1-source.a
depthWrite off
cull off

both
    varying vec2 uv;
    varying vec4 shown;

vertex
    #include "light.glsl"
    #include "air.glsl"

    void main()
    {
        vec3 light = _AmbientSky.rgb * 0.8 + _LightColor.rgb * 0.5;
        shown = vec4(hazed(inColor.rgb * light, inPosition), inColor.a);
        uv = inUv0.xy;
        gl_Position = toClip(inPosition);
    }

fragment
    void main() { outColor = texture(_MainTex, uv) * shown; }
