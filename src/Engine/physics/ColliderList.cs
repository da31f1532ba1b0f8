using System.Numerics;

namespace EbonEngine;

/// <summary>
/// The enabled colliders with their world bounds, which are updated lazily. A linear scan over thousands of boxes is faster than
/// maintaining a tree of moving objects.
/// </summary>
sealed class ColliderList
{
    internal struct Entry
    {
        public Vector3 Min, Max;
        /// <summary>The transform's version when the bounds were computed; 0 if they must be computed in any case.</summary>
        public int Version;
        public Collider Collider;
    }

    Entry[] entries = new Entry[64];
    int count, seenMoves;
    bool changed;

    /// <summary>Incremented by <see cref="Current"/> if colliders were added, removed, moved or reshaped since its last call.</summary>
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
            entry.Min = box.Min;
            entry.Max = box.Max;
            entry.Version = version;
            changed = true;
        }
        if (changed) Version++;
        changed = false;
        seenMoves = Transform.Moves;
        return entries.AsSpan(0, count);
    }
}
