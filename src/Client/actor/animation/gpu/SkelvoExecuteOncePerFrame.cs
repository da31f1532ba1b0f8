using EbonEngine;

namespace Client.Actor;

/// <summary>Lets the first of many players do the shared work of a frame.</summary>
sealed class SkelvoExecuteOncePerFrame
{
    int frameCount = -1;

    /// <summary>True for the first call in a frame.</summary>
    public bool TryEnter()
    {
        if (frameCount == Time.Frame) return false;
        frameCount = Time.Frame;
        return true;
    }
}
