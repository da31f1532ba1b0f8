using EbonEngine;

namespace Client.Actor;

/// <summary>A mark at a frame of a <see cref="SkelvoClip"/>.</summary>
public sealed partial class SkelvoAnimEvent
{
    [Stored] public int frameIndex, eventId;

    /// <summary>Later frames come first. It never returns 0, so do not use it with the .NET sort methods.</summary>
    public int CompareTo(SkelvoAnimEvent other) => frameIndex > other.frameIndex ? -1 : 1;
}
