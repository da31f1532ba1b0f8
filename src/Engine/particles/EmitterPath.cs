using System.Numerics;

namespace EbonEngine;

/// <summary>
/// Bounds the recent positions of an emitter, from which living particles may have been emitted. Two boxes alternate: each grows
/// for one particle lifetime and is then kept for another.
/// </summary>
sealed class EmitterPath
{
    Bounds older, newer;
    double begun = double.NegativeInfinity;

    public Bounds Follow(Vector3 position, double now, float lifetime)
    {
        var here = new Bounds(position, Vector3.Zero);
        if (now - begun > lifetime * 2)
        {
            older = here;
            newer = here;
            begun = now;
        }
        else if (now - begun > lifetime)
        {
            older = newer;
            newer = here;
            begun = now;
        }
        else newer = newer.Union(here);
        return newer.Union(older);
    }
}
