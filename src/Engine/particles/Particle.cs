using System.Numerics;

namespace EbonEngine;

/// <summary>A particle's initial state. Its current position and appearance are computed from its age.</summary>
struct Particle
{
    public double BirthTime;
    public Vector3 Position;
    public float Lifetime;
    /// <summary>Units per second.</summary>
    public Vector3 Velocity;
    public float Size;
    /// <summary>In radians, and radians per second.</summary>
    public float Angle, Spin;
    public Color32 Color;

    public readonly double EndTime => BirthTime + Lifetime;
}

/// <summary>The particles of one system in birth order. Dead ones are removed lazily, when their space is needed.</summary>
sealed class ParticleList
{
    Particle[] items = [];
    int first, end;
    /// <summary>While the list is full, the time at which the next particle dies.</summary>
    double fullUntil = double.NegativeInfinity;
    /// <summary>The maximum number of particles with which it was full.</summary>
    int fullAt;

    public ReadOnlySpan<Particle> Items => items.AsSpan(first, end - first);

    public void Clear()
    {
        first = 0;
        end = 0;
        fullUntil = double.NegativeInfinity;
    }

    /// <summary>Drops the dead particles at the front.</summary>
    public void DropExpired(double now)
    {
        while (first < end && !(items[first].EndTime > now)) first++;   // not "<=": a lifetime may be NaN
        if (first == end) first = end = 0;
    }

    /// <summary>False if the maximum number of particles is alive.</summary>
    public bool HasRoom(double now, int maxCount)
    {
        if (now < fullUntil && maxCount <= fullAt) return false;
        if (end < items.Length && end - first < maxCount) return true;
        double nextEnd = RemoveEnded(now);
        if (end >= items.Length / 2 && items.Length < maxCount) Array.Resize(ref items, Math.Min(maxCount, Math.Max(16, items.Length * 2)));
        bool hasRoom = end < Math.Min(items.Length, maxCount);
        if (!hasRoom)
        {
            fullUntil = nextEnd;
            fullAt = maxCount;
        }
        return hasRoom;
    }

    public void Add(in Particle particle) => items[end++] = particle;

    double RemoveEnded(double now)
    {
        int kept = 0;
        double nextEnd = double.PositiveInfinity;
        for (int i = first; i < end; i++)
        {
            if (!(items[i].EndTime > now)) continue;
            nextEnd = Math.Min(nextEnd, items[i].EndTime);
            items[kept++] = items[i];
        }
        first = 0;
        end = kept;
        return nextEnd;
    }
}
