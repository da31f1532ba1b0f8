using EbonEngine;

namespace Client.Fx;

/// <summary>A blink of one model that follows a list of keys, which all such blinks share. It counts frames, not time.</summary>
public sealed partial class BlinkObjectCustomFrame : ScriptBehaviour
{
    static int[] frameList = [];
    static float[] frameToIntensityList = [];

    IBlinkModel? modelData;
    int curFrame;
    /// <summary>The key that is being approached.</summary>
    int curIndex, nextFrame;
    float nextIntensity;
    float curIntensity, curDeltaIntensity;

    /// <summary>
    /// Sets the keys: frame numbers from 0 on that never decrease, and an intensity of 0 or more for each. Any other input
    /// leaves the keys as they are.
    /// </summary>
    public static void SetCustomeFrameList(int[]? frames, float[]? intensityList)
    {
        if (frames is null || intensityList is null || frames.Length != intensityList.Length) return;
        for (int i = 0; i < frames.Length; i++)
            if (frames[i] < (i == 0 ? 0 : frames[i - 1]) || intensityList[i] is not >= 0) return;
        frameList = [.. frames];
        frameToIntensityList = [.. intensityList];
    }

    public void SetArg(IBlinkModel? model)
    {
        modelData = model;
        Rewind();
    }

    public void SetEnable(bool flag)
    {
        if (flag && frameList.Length == 0) Enabled = false;
        else if (modelData is null) return;
        else if (flag) Enabled = modelData.HasIntensity();
        else
        {
            Rewind();
            Enabled = false;
            modelData.SetIntensity(Intensity.Neutral);
        }
    }

    public void Clear()
    {
        Enabled = false;
        modelData = null;
    }

    protected override void OnUpdate()
    {
        if (modelData is null) return;
        if (++curFrame < nextFrame)
        {
            curIntensity += curDeltaIntensity;
            modelData.SetIntensity(curIntensity);
            return;
        }
        modelData.SetIntensity(nextIntensity);
        if (++curIndex < frameList.Length) MoveToNextIndex();
        else SetEnable(false);
    }

    void Rewind()
    {
        curFrame = 0;
        curIndex = 0;
        nextFrame = 0;
        nextIntensity = Intensity.Neutral;
        if (frameList.Length > 0) MoveToNextIndex();
    }

    /// <summary>Starts the segment from the key that was reached to the one at <see cref="curIndex"/>.</summary>
    void MoveToNextIndex()
    {
        int frames = frameList[curIndex] - nextFrame;
        curIntensity = nextIntensity;
        nextFrame = frameList[curIndex];
        nextIntensity = frameToIntensityList[curIndex];
        curDeltaIntensity = frames > 0 ? (nextIntensity - curIntensity) / frames : 0;
    }
}
