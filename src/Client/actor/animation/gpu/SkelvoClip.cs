using EbonEngine;

namespace Client.Actor;

public enum SkelvoWrapMode { Once, Loop }

/// <summary>One clip of a <see cref="SkelvoAnimation"/>.</summary>
public sealed partial class SkelvoClip
{
    [Stored] public string name = "";
    /// <summary>Seconds.</summary>
    [Stored] public float length;
    [Stored] public int fps;
    [Stored] public SkelvoWrapMode wrapMode;
    [Stored] public SkelvoFrame[] frames = [];
    /// <summary>The pixel of the texture at which the first frame begins, counted row after row.</summary>
    [Stored] public int pixelSegmentation;
    [Stored] public bool rootMotionEnabled;
    /// <summary>Players of this loop get different time offsets, so that they do not move in unison.</summary>
    [Stored] public bool individualDifferenceEnabled;
    [Stored] public SkelvoAnimEvent[] events = [];

    /// <summary>At least 1.</summary>
    public int FrameCount => Math.Max(1, (int)(length * fps));

    /// <summary>A clip that plays once stays on its last frame.</summary>
    public int FrameAt(double seconds)
    {
        long frame = (long)(seconds * fps);
        int last = FrameCount - 1;
        bool isOver = wrapMode == SkelvoWrapMode.Loop ? seconds == length : seconds >= length || frame > last;
        return isOver ? last : (int)(frame % FrameCount);
    }
}
