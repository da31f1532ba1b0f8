/*
 * A growable list of three-component vectors that also accepts separate floats: two give an
 * element with z = 0, four throw NotSupportedException from the base.
 */
using System.Numerics;

namespace Client.Toolkit;

public partial class BetterListVector3 : BetterList<Vector3>
{
    public BetterListVector3() { }
    public BetterListVector3(int capacity) : base(capacity) { }

    internal override void Add(ref float x, ref float y) => Add(new Vector3(x, y, 0));
    internal override void Add(float x, float y) => Add(new Vector3(x, y, 0));
    internal override void Add(ref float x, ref float y, ref float z) => Add(new Vector3(x, y, z));
    internal override void Add(float x, float y, float z) => Add(new Vector3(x, y, z));

    public sealed override void Add(Vector3 item) => base.Add(item);

    /// <summary>Replaces the contents with the other list's points, transformed by the matrix.</summary>
    public void AddRangeWithMatrix(BetterListVector3 other, in Matrix4x4 place)
    {
        AllocateMoreWithSize(other.size);
        // The size is set before Used is read, since Used spans only that many elements. Both
        // spans are taken after the allocation, which may replace the buffer.
        size = other.size;
        var points = other.Used;
        var placed = Used;
        for (int i = 0; i < points.Length; i++) placed[i] = Vector3.Transform(points[i], place);
    }
}
