// How far a ring shifts the image at a point: one period of a sine, centred on the radius and faded at both ends.
// "scale" makes distances equal in x and y. The result has a length of at most 1.
vec2 ringOffset(vec2 point, vec2 center, vec2 scale, float radius, float width)
{
    vec2 away = (point - center) * scale;
    float distance = length(away), phase = clamp((distance - radius) / max(width, 0.00001), -0.5, 0.5) * 6.2831853;
    return away / max(distance, 0.00001) / scale * sin(phase) * (1.0 + cos(phase)) * 0.77;
}
