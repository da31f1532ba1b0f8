using Client.Fx;
using Client.Res;
using EbonEngine;

namespace Client.Actor;

/// <summary>
/// A blink that follows a list of keys, which all such blinks share: <see cref="ModelData.SetBlinkEffectUseCustomFrame"/> begins one. It counts
/// frames, not time.
/// </summary>
sealed class BlinkObjectCustomFrame : ModelEffect
{
    static int[] frameList = [];
    static float[] frameToIntensityList = [];

    /// <summary>The keys when the blink began.</summary>
    readonly int[] frames = frameList;
    readonly float[] intensities = frameToIntensityList;
    int curFrame;
    /// <summary>The key that is being approached.</summary>
    int curIndex, nextFrame;
    float curIntensity, curDeltaIntensity, nextIntensity = Intensity.Neutral;

    [HideFromLua]
    public BlinkObjectCustomFrame() => MoveToNextIndex();

    internal static bool HasKeys => frameList.Length > 0;

    /// <summary>
    /// Sets the keys: frame numbers from 0 on that never decrease, and for each an intensity, of which 1 is the normal one and none is
    /// below 0. Any other input leaves the keys as they are.
    /// </summary>
    public static void SetCustomeFrameList(int[]? frames, float[]? intensityList)
    {
        if (frames is null || intensityList is null || frames.Length != intensityList.Length) return;
        for (int i = 0; i < frames.Length; i++)
            if (frames[i] < (i == 0 ? 0 : frames[i - 1]) || intensityList[i] is not >= 0) return;
        frameList = [.. frames];
        frameToIntensityList = [.. intensityList];
    }

    [HideFromLua]
    public override bool Step()
    {
        if (++curFrame < nextFrame) curIntensity += curDeltaIntensity;
        else if (++curIndex < frames.Length) MoveToNextIndex();
        else return false;
        Values.Set(ShaderManager.IntensityId, curIntensity);
        return true;
    }

    /// <summary>Starts the segment from the key that was reached to the one at <see cref="curIndex"/>.</summary>
    void MoveToNextIndex()
    {
        int length = frames[curIndex] - nextFrame;
        curIntensity = nextIntensity;
        nextFrame = frames[curIndex];
        nextIntensity = intensities[curIndex];
        curDeltaIntensity = length > 0 ? (nextIntensity - curIntensity) / length : 0;
    }
}
