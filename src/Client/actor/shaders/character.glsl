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

// A glow at the edges of the character. A higher power makes it narrower.
vec3 rimLight(vec3 color, float power)
{
    // An orthographic camera looks at every point from the same direction.
    bool orthographic = _Projection[3][3] > 0.5;
    vec3 toCamera = orthographic ? vec3(_View[0][2], _View[1][2], _View[2][2]) : _CameraPosition.xyz - position;
    float edge = 1.0 - abs(dot(normalize(normal), normalize(toCamera)));
    return color * pow(max(edge, 0.0001), power);
}
#endif
