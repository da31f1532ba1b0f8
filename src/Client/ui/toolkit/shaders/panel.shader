// Shows a panel's cached render texture. It was rendered over black, and its alpha is how much of the background still shows.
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
