// A picture of many widgets, drawn over black. Its alpha tells how much of what is behind them still shows.
shader "Hidden/Unlit/Transparent Colored Panel"
queue transparent
property _MainTex texture black
blend 1 source.a 0 1
depth always
depthWrite off
cull off

both
    varying vec2 uv;

vertex
    void main()
    {
        gl_Position = toClip(inPosition);
        uv = inUv0.xy;
    }

fragment
    void main() { outColor = texture(_MainTex, uv); }
