// The vertex stage of a pass that is drawn with Drawing.Copy. Include it under "both".
varying vec2 uv;
#ifdef VERTEX
void main()
{
    gl_Position = toClip(inPosition);
    uv = inUv0.xy;
}
#endif
