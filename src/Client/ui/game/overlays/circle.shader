// Covers the screen except for a circular hole. Positions and lengths are in screen pixels from the bottom left.
shader "J/ScreenEffect/ScreenCircleEffect"
queue overlay
property _MainTex texture black
property _Color color 0 0 0 1
property _Center vector 0 0 0 0
property _Alpha float 1
property _Radius float 100
property _BlurRadius float 5
blend source.a 1-source.a 1 1-source.a
depthWrite off
depth always
cull off

vertex
    void main() { gl_Position = toClip(inPosition); }

fragment
    void main()
    {
        float outside = distance(gl_FragCoord.xy, _Center.xy) - _Radius;
        outColor = vec4(_Color.rgb, _Color.a * _Alpha * smoothstep(0.0, max(_BlurRadius, 0.1), outside));
    }
