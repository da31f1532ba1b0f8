// Panel clipping. CLIP is the number of clip regions. Each has a range, the offset and scale that map a position to -1..1, and arguments:
// the sharpness of its edges and the sine and cosine of its rotation.
#define BY_TEXTURE -1
#define BY_PLACE -2
uniform vec4 _ClipRange0, _ClipRange1, _ClipRange2, _ClipRange3;
uniform vec4 _ClipArgs0, _ClipArgs1, _ClipArgs2, _ClipArgs3;
uniform sampler2D _ClipTex;
uniform vec4 _ClipSharpness;

float regionCoverage(vec2 place, vec4 range, vec4 args)
{
    vec2 turned = vec2(place.x * args.w - place.y * args.z, place.x * args.z + place.y * args.w);
    vec2 inside = (1.0 - abs(turned * range.zw + range.xy)) * args.xy;
    return clamp(min(inside.x, inside.y), 0.0, 1.0);
}

float unclipped(vec2 place)
{
    float left = 1.0;
    if (CLIP > 0) left *= regionCoverage(place, _ClipRange0, _ClipArgs0);
    if (CLIP > 1) left *= regionCoverage(place, _ClipRange1, _ClipArgs1);
    if (CLIP > 2) left *= regionCoverage(place, _ClipRange2, _ClipArgs2);
    if (CLIP > 3) left *= regionCoverage(place, _ClipRange3, _ClipArgs3);
    // The mask's alpha is the coverage; outside the mask it is 0.
    if (CLIP == BY_TEXTURE)
    {
        vec2 across = place * _ClipRange0.zw + _ClipRange0.xy;
        left *= max(abs(across.x), abs(across.y)) <= 1.0 ? texture(_ClipTex, across * 0.5 + 0.5).a : 0.0;
    }
    // Legacy soft clipping passes its one region in the main texture's scale and offset.
    if (CLIP == BY_PLACE) left *= regionCoverage(place, vec4(_MainTex_place.zw, _MainTex_place.xy), vec4(_ClipSharpness.xy, 0.0, 1.0));
    return left;
}

// Applies the main texture's scale and offset, unless they hold the clip region.
vec2 mainTextureUv(vec2 uv) { return CLIP == BY_PLACE ? uv : uv * _MainTex_place.xy + _MainTex_place.zw; }
