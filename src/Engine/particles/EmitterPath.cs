using System.Numerics;

namespace EbonEngine;

/// <summary>
/// The box around all places from which living particles may come. Two boxes take turns: each is filled for as long as
/// a particle lives, and kept for as long again.
/// </summary>
sealed class EmitterPath
{
    Bounds older, newer;
    double begun = double.NegativeInfinity;

    public Bounds Follow(Vector3 place, double now, float lifetime)
    {
        var here = new Bounds(place, Vector3.Zero);
        if (now - begun > lifetime * 2) (older, newer, begun) = (here, here, now);
        else if (now - begun > lifetime) (older, newer, begun) = (newer, here, now);
        else newer = newer.Union(here);
        return newer.Union(older);
    }
}
