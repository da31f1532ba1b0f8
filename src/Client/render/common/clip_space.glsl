// The vertex stage for a mesh that already covers the screen from -1 to 1. Include it under "both".
varying vec2 uv;
#ifdef VERTEX
void main()
{
    gl_Position = vec4(inPosition.xy, 0.0, 1.0);
    uv = inPosition.xy * 0.5 + 0.5;
}
#endif
