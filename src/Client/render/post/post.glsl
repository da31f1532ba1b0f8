// Shared by the post-processing shaders. Their textures are globals: declaring them as properties would hide the global values.
uniform sampler2D _MainTex, _BloomTex;
uniform vec4 _MainTex_size, _BloomTex_size;

// A 3 x 3 tent filter, for smooth upsampling.
vec3 tent(sampler2D image, vec2 at, vec2 stride)
{
    vec4 d = vec4(stride, -stride.x, 0.0);
    vec3 corners = texture(image, at - d.xy).rgb + texture(image, at + d.xy).rgb + texture(image, at - d.zy).rgb + texture(image, at + d.zy).rgb;
    vec3 sides = texture(image, at - d.xw).rgb + texture(image, at + d.xw).rgb + texture(image, at - d.wy).rgb + texture(image, at + d.wy).rgb;
    return (corners + sides * 2.0 + texture(image, at).rgb * 4.0) / 16.0;
}

// The bloom in linear light. "settings" holds the sample scale in x and the strength in y.
vec3 bloomAt(vec2 at, vec4 settings, vec4 tint)
{
    if (settings.y == 0.0) return vec3(0.0);
    return boxFilter(_BloomTex, at, _BloomTex_size.xy * settings.x * 0.5).rgb * settings.y * tint.rgb;
}

// Looks a colour up in a strip of N slices of N x N texels: red along x, green along y, blue from slice to slice.
// A missing table is a single texel and changes nothing.
vec3 lookUp(sampler2D table, vec4 size, vec3 color)
{
    if (size.w < 2.0) return color;
    vec3 cell = clamp(color, 0.0, 1.0) * (size.w - 1.0);
    float slice = min(floor(cell.b), size.w - 2.0);
    vec2 at = (cell.rg + 0.5 + vec2(slice * size.w, 0.0)) * size.xy;
    return mix(textureLod(table, at, 0.0).rgb, textureLod(table, at + vec2(size.w * size.x, 0.0), 0.0).rgb, cell.b - slice);
}
