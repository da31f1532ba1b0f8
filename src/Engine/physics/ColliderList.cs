using System.Numerics;

namespace EbonEngine;

/// <summary>
/// The running colliders with their boxes in the world, which follow the transforms whenever somebody asks. Thousands
/// of boxes in one row are looked through faster than a tree of moving things could be kept in order.
/// </summary>
sealed class ColliderList
{
    internal struct Entry
    {
        public Vector3 Min, Max;
        public int Version;
        public Collider Collider;
    }

    Entry[] entries = new Entry[64];
    int count, seenMoves;
    bool changed;

    /// <summary>Grows with every change of a box.</summary>
    public int Version { get; private set; }

    public void Add(Collider collider)
    {
        if (count == entries.Length) Array.Resize(ref entries, count * 2);
        entries[collider.ListIndex = count++] = new Entry { Collider = collider };
        changed = true;
    }

    public void Remove(Collider collider)
    {
        int index = collider.ListIndex;
        entries[index] = entries[--count];
        entries[index].Collider.ListIndex = index;
        entries[count] = default;
        collider.ListIndex = -1;
        changed = true;
    }

    public void Reshape(Collider collider)
    {
        if (collider.ListIndex < 0) return;
        entries[collider.ListIndex].Version = 0;
        changed = true;
    }

    /// <summary>Hot when many colliders move. PhysicsBenchmarks watches it.</summary>
    public ReadOnlySpan<Entry> Current()
    {
        if (!changed && seenMoves == Transform.Moves) return entries.AsSpan(0, count);
        foreach (ref var entry in entries.AsSpan(0, count))
        {
            int version = entry.Collider.Transform.Version;
            if (entry.Version == version) continue;
            var box = entry.Collider.Bounds;
            (entry.Min, entry.Max, entry.Version) = (box.Min, box.Max, version);
            changed = true;
        }
        if (changed) Version++;
        (changed, seenMoves) = (false, Transform.Moves);
        return entries.AsSpan(0, count);
    }
}
