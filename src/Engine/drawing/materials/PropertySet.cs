using System.ComponentModel;
using System.Numerics;

namespace EbonEngine;

/// <summary>
/// Shader property values by name. Used for materials, renderer overrides and the globals. A name without a value reads as 0, null
/// or the identity matrix.
/// </summary>
public sealed class PropertySet
{
    record struct Value
    {
        public Vector4 Vector;
        /// <summary>A texture, or a matrix in a reusable box.</summary>
        public object? Reference;
    }

    static int lastVersion;

    int[] ids = [];
    Value[] values = [];

    /// <summary>Grows with every write and is unique across all sets: an equal version means equal contents, a higher one a later write.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    public int Version { get; private set; } = ++lastVersion;

    public int Count { get; private set; }

    public void Set(PropertyId id, float value) => Set(id, new Vector4(value, 0, 0, 0));
    public void Set(PropertyId id, Color value) => Set(id, new Vector4(value.R, value.G, value.B, value.A));
    public void Set(PropertyId id, Vector4 value) => Slot(id) = new Value { Vector = value };
    public void Set(PropertyId id, Texture? value) => Slot(id) = new Value { Reference = value };

    public void Set(PropertyId id, in Matrix4x4 value)
    {
        ref var slot = ref Slot(id);
        if (slot.Reference is MatrixBox box) box.Value = value;
        else slot = new Value { Reference = new MatrixBox { Value = value } };
    }

    public bool Has(PropertyId id) => Find(id) >= 0;
    public float GetFloat(PropertyId id) => GetVector(id).X;
    public Color GetColor(PropertyId id) { var v = GetVector(id); return new(v.X, v.Y, v.Z, v.W); }
    public Vector4 GetVector(PropertyId id) => Find(id) is >= 0 and var at ? values[at].Vector : default;
    public Texture? GetTexture(PropertyId id) => Find(id) is >= 0 and var at ? (values[at].Reference as Texture).OrNull() : null;
    public Matrix4x4 GetMatrix(PropertyId id) =>
        Find(id) is >= 0 and var at && values[at].Reference is MatrixBox box ? box.Value : Matrix4x4.Identity;

    public void Clear()
    {
        Array.Clear(values, 0, Count);
        Count = 0;
        Version = ++lastVersion;
    }

    /// <summary>Copies all values of the other set and keeps those that only this one has.</summary>
    public void CopyFrom(PropertySet other)
    {
        for (int i = 0; i < other.Count; i++)
        {
            var value = other.values[i];
            if (value.Reference is MatrixBox box) Set(new PropertyId(other.ids[i]), box.Value);   // each set has boxes of its own
            else Slot(new PropertyId(other.ids[i])) = value;
        }
    }

    /// <summary>Also in the same order, as a copy has them.</summary>
    internal bool HasSameValues(PropertySet other) =>
        ids.AsSpan(0, Count).SequenceEqual(other.ids.AsSpan(0, other.Count))
        && values.AsSpan(0, Count).SequenceEqual(other.values.AsSpan(0, other.Count));

    internal int Find(PropertyId id) => Array.IndexOf(ids, id.Number, 0, Count);
    internal PropertyId IdAt(int index) => new(ids[index]);
    internal Vector4 VectorAt(int index) => values[index].Vector;
    internal object? ReferenceAt(int index) => values[index].Reference;

    ref Value Slot(PropertyId id)
    {
        Version = ++lastVersion;
        int at = Find(id);
        if (at >= 0) return ref values[at];
        if (Count == ids.Length)
        {
            int larger = Math.Max(4, Count * 2);
            Array.Resize(ref ids, larger);
            Array.Resize(ref values, larger);
        }
        ids[Count] = id.Number;
        return ref values[Count++];
    }

    internal sealed record MatrixBox { public Matrix4x4 Value; }
}
