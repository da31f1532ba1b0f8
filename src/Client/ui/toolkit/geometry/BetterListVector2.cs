/*
 * A growable list of two-component vectors that packs two separate floats into one element; other
 * numbers of floats throw NotSupportedException from the base.
 */
using System.Numerics;

namespace Client.Toolkit;

public partial class BetterListVector2 : BetterList<Vector2>
{
    public BetterListVector2() { }
    public BetterListVector2(int capacity) : base(capacity) { }

    internal override void Add(ref float x, ref float y) => Add(new Vector2(x, y));
    internal override void Add(float x, float y) => Add(new Vector2(x, y));

    public sealed override void Add(Vector2 item) => base.Add(item);
}
