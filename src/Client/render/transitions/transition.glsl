// The vertex stage of a screen transition. Include it under "both".
varying vec2 uv;
#ifdef VERTEX
void main()
{
    // The quad is so far from the origin that world coordinates would round it off the pixel grid.
    mat4 place = inPlace;
    vec3 fromCamera = (place[3].xyz - _CameraPosition.xyz) + mat3(place) * inPosition;
    gl_Position = _Projection * vec4(mat3(_View) * fromCamera, 1.0);
    uv = inUv0.xy;
}
#endif
