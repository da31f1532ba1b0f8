// Flowing water over an image: two layers of ripples drift against each other, displace it and catch some light.
// The ripples lie in world space, so that neighbouring tiles join without a seam. Include it under "both".
varying vec2 uv;
varying vec2 ground;

#ifdef VERTEX
void main()
{
    gl_Position = toClip(inPosition);
    uv = placed(inUv0.xy, _MainTex_place);
    ground = toWorld(inPosition).xz / 8.0 * _TexAtlasTiling.xy;
}
#else
vec4 underWater()
{
    vec2 first = texture(_Normal, ground + fract(_Time.x * vec2(0.031, 0.047))).xy;
    vec2 second = texture(_Normal, ground * 1.7 - fract(_Time.x * vec2(0.053, 0.022))).xy;
    vec2 slope = (first + second - 1.0) * _UVStrength;

    // The displacement fades out towards the edges, beyond which the image has nothing to show.
    vec2 toEdge = min(uv, 1.0 - uv);
    vec4 color = texture(_MainTex, uv + slope * 0.07 * smoothstep(0.0, 0.02, min(toEdge.x, toEdge.y)));
    color.rgb = color.rgb * _ColorIntensity + max(slope.x + slope.y, 0.0) * vec3(0.8, 0.9, 1.0);
    return color;
}
#endif
