// How a dissolving model disappears, for fragment bodies. The shader declares _ZeroPos, a point in the model's own space from which it
// spreads, and _Reach, the distance in units that it has covered at the end.

// A different value from 0 to 1 for each grain of the surface.
float grainAt(vec3 restPosition) { return fract(sin(dot(floor(restPosition * 24.0), vec3(12.9898, 78.233, 37.719))) * 43758.5453); }

// The value of _Disslove at which a point is gone, below 1.
float goneAt(vec3 restPosition)
{
    return min(distance(restPosition, _ZeroPos.xyz) / _Reach, 1.0) * 0.8 + grainAt(restPosition) * 0.19;
}
