using EbonEngine;

namespace Client.Actor;

/// <summary>A mark at a frame of a <see cref="SkelvoClip"/>.</summary>
public sealed partial class SkelvoAnimEvent
{
    [Stored] public int frameIndex, eventId;

    /// <summary>Later frames come first. It never answers 0, so it is no comparer for the library's sorts.</summary>
    public int CompareTo(SkelvoAnimEvent other) => frameIndex > other.frameIndex ? -1 : 1;
}
