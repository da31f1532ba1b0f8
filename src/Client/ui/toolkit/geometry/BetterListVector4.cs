/*
 * A growable list of four-component vectors that packs four separate floats into one element; two
 * or three throw NotSupportedException from the base.
 */
using System.Numerics;

namespace Client.Toolkit;

public partial class BetterListVector4 : BetterList<Vector4>
{
    public BetterListVector4() { }
    public BetterListVector4(int capacity) : base(capacity) { }

    internal override void Add(ref float x, ref float y, ref float z, ref float w) => Add(new Vector4(x, y, z, w));
    internal override void Add(float x, float y, float z, float w) => Add(new Vector4(x, y, z, w));

    public sealed override void Add(Vector4 item) => base.Add(item);
}
