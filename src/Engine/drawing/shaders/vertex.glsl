// What every vertex body starts with. The streams hold what the mesh was given, unchanged.
#define varying out
layout(location = 0) in vec3 inPosition;
layout(location = 1) in vec3 inNormal;
layout(location = 2) in vec4 inTangent;
layout(location = 3) in vec4 inColor;
layout(location = 4) in vec4 inUv0;
layout(location = 5) in vec4 inUv1;
layout(location = 6) in vec4 inUv2;
layout(location = 7) in vec4 inUv3;
layout(location = 8) in vec4 inBoneWeights;
layout(location = 9) in vec4 inBoneIndices;
layout(location = 10) in mat4 inPlace;

uniform mat4 _View, _Projection, _ViewProjection;
uniform vec4 _CameraPosition, _Time, _ScreenSize;

vec3 toWorld(vec3 position) { return (inPlace * vec4(position, 1.0)).xyz; }
vec4 toClip(vec3 position) { return _ViewProjection * (inPlace * vec4(position, 1.0)); }

// Holds for uneven and mirrored scales, too.
vec3 normalToWorld(vec3 normal)
{
    vec3 x = inPlace[0].xyz, y = inPlace[1].xyz, z = inPlace[2].xyz;
    vec3 across = cross(y, z);
    return normalize(mat3(across, cross(z, x), cross(x, y)) * normal) * sign(dot(x, across));
}

vec2 placed(vec2 uv, vec4 place) { return uv * place.xy + place.zw; }
