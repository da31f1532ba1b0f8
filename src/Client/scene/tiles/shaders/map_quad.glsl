// The vertex stage that the quads of 2D maps share. Include it under "both".
varying vec2 uv;

#ifdef VERTEX
void main()
{
    gl_Position = toClip(inPosition);
    uv = placed(inUv0.xy, _MainTex_place);
}
#endif
