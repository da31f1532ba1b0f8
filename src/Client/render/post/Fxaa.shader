// Anti-aliasing from the finished image. A pixel on an edge searches along it for the nearer end of its stair step and
// blends with its neighbour across the edge, more strongly the nearer that end is. The high quality searches farther.
shader "J/ScreenEffect/FxaaLow"
variant "J/ScreenEffect/FxaaHigh" HIGH=1
queue overlay
depth always
depthWrite off
cull off

both
    #include "blit.glsl"

fragment
    #include "color_space.glsl"
    uniform sampler2D _MainTex;
    uniform vec4 _MainTex_size;

    #ifdef HIGH
    const int STEPS = 12;
    const float MIN_CONTRAST = 0.04;
    #else
    const int STEPS = 4;
    const float MIN_CONTRAST = 0.08;
    #endif

    float lumaAt(vec2 at) { return luma(textureLod(_MainTex, at, 0.0).rgb); }

    // x: pixels to the end of the edge. y: how the brightness there differs from that on the edge.
    vec2 edgeEnd(vec2 start, vec2 stride, float edgeLuma, float tolerance)
    {
        vec2 end = vec2(0.0);
        for (int i = 0; i < STEPS && abs(end.y) < tolerance; i++)
        {
            end.x += 1.0 + float(i) * 0.4;
            end.y = lumaAt(start + stride * end.x) - edgeLuma;
        }
        return end;
    }

    void main()
    {
        vec2 dx = vec2(_MainTex_size.x, 0.0), dy = vec2(0.0, _MainTex_size.y);
        outColor = textureLod(_MainTex, uv, 0.0);
        float middle = luma(outColor.rgb);
        vec4 around = vec4(lumaAt(uv - dx), lumaAt(uv + dx), lumaAt(uv - dy), lumaAt(uv + dy)), contrast = abs(around - middle);
        float strongest = max(max(contrast.x, contrast.y), max(contrast.z, contrast.w));
        if (strongest < MIN_CONTRAST) return;

        // The diagonal neighbours tell the direction of the edge at the corner of a step.
        vec4 corners = vec4(lumaAt(uv - dx - dy), lumaAt(uv + dx - dy), lumaAt(uv - dx + dy), lumaAt(uv + dx + dy));
        float overY = 2.0 * (contrast.z + contrast.w) + abs(corners.x - corners.z) + abs(corners.y - corners.w);
        float overX = 2.0 * (contrast.x + contrast.y) + abs(corners.x - corners.y) + abs(corners.z - corners.w);
        bool horizontal = overY >= overX;
        vec2 sides = horizontal ? around.zw : around.xy, along = horizontal ? dx : dy, across = horizontal ? dy : dx;
        float other = sides.y;
        if (abs(sides.x - middle) > abs(sides.y - middle))
        {
            other = sides.x;
            across = -across;
        }

        float edgeLuma = (middle + other) * 0.5, tolerance = max(abs(other - middle) * 0.25, 0.001);
        vec2 back = edgeEnd(uv + across * 0.5, -along, edgeLuma, tolerance), ahead = edgeEnd(uv + across * 0.5, along, edgeLuma, tolerance);
        vec2 nearer = back.x < ahead.x ? back : ahead;
        bool otherSideStepsIn = abs(nearer.y) >= tolerance && (nearer.y < 0.0) != (middle < edgeLuma);
        if (otherSideStepsIn) outColor = textureLod(_MainTex, uv + across * (0.5 - (nearer.x - 0.5) / (back.x + ahead.x - 1.0)), 0.0);
    }
