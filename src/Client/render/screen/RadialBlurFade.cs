using EbonEngine;

namespace Client.Render;

/// <summary>The course of a <see cref="RadialBlur"/>: it holds for some seconds, then its streaks shrink by a step in each frame.</summary>
struct RadialBlurFade()
{
    const float ShrinkPerFrame = 0.02f, MinDistance = 0.009f;

    /// <summary>The distance to restore at the end.</summary>
    public float mBeginSampleDist = -1;
    /// <summary>Seconds held so far.</summary>
    float mPassTime;

    /// <summary>Runs one frame. At the end it returns true and is ready to run again.</summary>
    public bool Advance(ref float distance, float holdSeconds)
    {
        if (mPassTime <= holdSeconds)
        {
            mPassTime += Time.Delta;
            return false;
        }
        distance -= ShrinkPerFrame;
        if (distance >= MinDistance) return false;
        mPassTime = 0;
        distance = mBeginSampleDist;
        return true;
    }
}
