// The prelude of every fragment shader.
#define varying in
uniform mat4 _View, _Projection, _ViewProjection;
uniform vec4 _CameraPosition, _Time, _ScreenSize;

out vec4 outColor;
