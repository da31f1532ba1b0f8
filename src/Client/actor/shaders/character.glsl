// The surface of a character: texture, vertex colour and _Color under the scene's light, scaled by an intensity.
// Include it under "both", after light.glsl. The shader declares _MainTex, _Color, _Cutoff and _Gloss.
varying vec2 uv;
varying vec3 position;
varying vec3 normal;
varying vec4 vertexColor;

#ifdef VERTEX
// The vertex is given in the space of the mesh.
void placeCharacter(vec3 meshPosition, vec3 meshNormal)
{
    gl_Position = toClip(meshPosition);
    position = toWorld(meshPosition);
    normal = normalToWorld(meshNormal);
    uv = placed(inUv0.xy, _MainTex_place);
    vertexColor = inColor;
}
#else
// The cutoff tests the texture alone, so that a character that fades by its _Color keeps its outline.
vec4 characterAlbedo()
{
    vec4 texel = texture(_MainTex, uv);
    if (texel.a < _Cutoff) discard;
    return texel * vertexColor * _Color;
}

vec3 shadeCharacter(vec3 albedo, float intensity)
{
#ifndef UNLIT
    albedo = lit(albedo, normalize(normal), position, _Gloss);
#endif
    return fogged(albedo * intensity, position);
}
#endif
