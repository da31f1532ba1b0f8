/*
 * A growable list of colours whose Add is sealed against overriding in derived classes.
 */
using EbonEngine;

namespace Client.Toolkit;

public partial class BetterListColor32 : BetterList<Color32>
{
    public BetterListColor32() { }
    public BetterListColor32(int capacity) : base(capacity) { }

    public sealed override void Add(Color32 item) => base.Add(item);
}
