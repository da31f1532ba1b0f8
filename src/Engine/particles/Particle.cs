using System.Numerics;

namespace EbonEngine;

/// <summary>How a particle began. Where it is and how it looks follows from its age.</summary>
struct Particle
{
    public double Born;
    public Vector3 Place;
    public float Lifetime;
    /// <summary>Units per second.</summary>
    public Vector3 Speed;
    public float Size;
    /// <summary>In radians, and radians per second.</summary>
    public float Angle, Spin;
    public Color32 Color;

    public readonly double Ends => Born + Lifetime;
}

/// <summary>The particles of one system in the order of their births. Those that have ended go when their room is needed.</summary>
sealed class ParticleList
{
    Particle[] items = [];
    int first, end;
    /// <summary>While there are as many as there may be: when the next one ends.</summary>
    double fullUntil = double.NegativeInfinity;
    int fullWith;

    public ReadOnlySpan<Particle> Items => items.AsSpan(first, end - first);

    public void Clear() => (first, end, fullUntil) = (0, 0, double.NegativeInfinity);

    /// <summary>Passes over the oldest ones that have ended.</summary>
    public void Pass(double now)
    {
        while (first < end && !(items[first].Ends > now)) first++;
        if (first == end) first = end = 0;
    }

    /// <summary>False when there are as many living ones as there may be.</summary>
    public bool HasRoom(double now, int most)
    {
        if (now < fullUntil && most <= fullWith) return false;
        if (end < items.Length && end - first < most) return true;
        double nextEnd = RemoveEnded(now);
        if (end >= items.Length / 2 && items.Length < most) Array.Resize(ref items, Math.Min(most, Math.Max(16, items.Length * 2)));
        bool hasRoom = end < Math.Min(items.Length, most);
        if (!hasRoom) (fullUntil, fullWith) = (nextEnd, most);
        return hasRoom;
    }

    public void Add(in Particle particle) => items[end++] = particle;

    double RemoveEnded(double now)
    {
        int kept = 0;
        double nextEnd = double.PositiveInfinity;
        for (int i = first; i < end; i++)
        {
            if (!(items[i].Ends > now)) continue;
            nextEnd = Math.Min(nextEnd, items[i].Ends);
            items[kept++] = items[i];
        }
        (first, end) = (0, kept);
        return nextEnd;
    }
}
