// Shadow maps in 8-bit colour textures. A texel holds a distance along the light in world units, spread over red, green and
// blue, so one bias serves every projection. Black and white both mean that nothing was drawn there.
const float SHADOW_RANGE = 4096.0;

// The z of clip space is linear in the distance, also with perspective.
float distanceAlongLight(mat4 worldToLight, vec3 position)
{
    vec4 row = transpose(worldToLight)[2];
    return dot(row, vec4(position, 1.0)) / length(row.xyz);
}

vec4 packDistance(float distance)
{
    uint bits = uint(clamp(distance / SHADOW_RANGE + 0.5, 0.01, 0.99) * 16777216.0);
    return vec4(vec3(uvec3(bits >> 16, bits >> 8, bits) & 255u) / 255.0, 1.0);
}

float texelLight(sampler2D map, ivec2 texel, float distance)
{
    vec3 bytes = round(texelFetch(map, clamp(texel, ivec2(0), textureSize(map, 0) - 1), 0).rgb * 255.0);
    if (bytes.r == 0.0 || bytes.r == 255.0) return 1.0;
    return step(distance, (dot(bytes, vec3(65536.0, 256.0, 1.0)) / 16777216.0 - 0.5) * SHADOW_RANGE);
}

// 1 in the light, 0 in shadow, filtered over 4 x 4 texels. The matrix transforms from world space to the map's texture coordinates.
float lightAt(sampler2D map, mat4 worldToMap, vec3 position, vec3 normal)
{
    vec4 place = worldToMap * vec4(position, 1.0);
    if (place.w <= 0.0) return 1.0;

    // The point is offset from its surface by the filter's radius, so that the surface does not shadow itself.
    vec2 size = vec2(textureSize(map, 0));
    mat4 rows = transpose(worldToMap);
    float texelInWorld = place.w / min(length(rows[0].xyz) * size.x, length(rows[1].xyz) * size.y);
    position += normal * texelInWorld * 3.0;
    place = worldToMap * vec4(position, 1.0);
    vec2 uv = place.xy / place.w;
    if (uv != clamp(uv, 0.0, 1.0)) return 1.0;

    float distance = distanceAlongLight(worldToMap, position) - texelInWorld;
    vec2 at = uv * size - 0.5;
    float light = 0.0;
    for (int y = -1; y <= 2; y++)
        for (int x = -1; x <= 2; x++)
        {
            vec2 weight = min(2.0 - abs(vec2(x, y) - fract(at)), 1.0);
            light += weight.x * weight.y * texelLight(map, ivec2(floor(at)) + ivec2(x, y), distance);
        }
    return light / 9.0;
}
