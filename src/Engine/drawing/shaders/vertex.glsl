// The prelude of every vertex shader. The attributes hold the mesh's streams unchanged.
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

#if defined(BONES) || defined(OWN_VALUES)
layout(location = 15) in vec2 inFirstMatrices;
#define inFirstBone inFirstMatrices.x
#define inFirstOwnValue inFirstMatrices.y
uniform highp sampler2D _Bones;
#endif

#ifdef OWN_VALUES
// Reads a per-instance property from the bone texture.
vec4 ownValue(int index)
{
    int at = int(inFirstOwnValue + 0.5) + index / 4;
    return texelFetch(_Bones, ivec2(at % 256 * 4 + index % 4, at / 256), 0);
}
#endif

#ifdef BONES
// BONES is the number of influences per vertex. A bone matrix maps mesh space directly to world space.
mat4 bone(float index)
{
    int at = int(inFirstBone + index + 0.5);
    ivec2 texel = ivec2(at % 256 * 4, at / 256);
    return mat4(texelFetch(_Bones, texel, 0), texelFetch(_Bones, texel + ivec2(1, 0), 0),
                texelFetch(_Bones, texel + ivec2(2, 0), 0), texelFetch(_Bones, texel + ivec2(3, 0), 0));
}

mat4 placeByBones()
{
#if BONES == 1
    return bone(inBoneIndices.x);
#else
    // Renormalize the weights when fewer influences are used than the mesh has.
#if BONES == 2
    vec4 weights = inBoneWeights / max(inBoneWeights.x + inBoneWeights.y, 0.001);
#else
    vec4 weights = inBoneWeights;
#endif
    mat4 place = bone(inBoneIndices.x) * weights.x + bone(inBoneIndices.y) * weights.y;
#if BONES > 2
    place += bone(inBoneIndices.z) * weights.z;
#endif
#if BONES > 3
    place += bone(inBoneIndices.w) * weights.w;
#endif
    return place;
#endif
}
#define inPlace placeByBones()
#else
layout(location = 10) in mat4 inPlace;
#endif

#ifdef LIGHTMAP
layout(location = 14) in vec4 inLightMapPlace;
#endif

uniform mat4 _View, _Projection, _ViewProjection;
uniform vec4 _CameraPosition, _Time, _ScreenSize;

vec3 toWorld(vec3 position) { return (inPlace * vec4(position, 1.0)).xyz; }
vec4 toClip(vec3 position) { return _ViewProjection * (inPlace * vec4(position, 1.0)); }

// Also correct for non-uniform and negative scales.
vec3 normalToWorld(vec3 normal)
{
    mat4 place = inPlace;
    vec3 x = place[0].xyz, y = place[1].xyz, z = place[2].xyz;
    vec3 across = cross(y, z);
    return normalize(mat3(across, cross(z, x), cross(x, y)) * normal) * sign(dot(x, across));
}

vec2 placed(vec2 uv, vec4 place) { return uv * place.xy + place.zw; }
