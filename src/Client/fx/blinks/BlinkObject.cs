/*
 * Passes the intensities that TimedBlink computes to one model, which SetArg must supply before
 * SetEnable has any effect.
 */
namespace Client.Fx;

/// <summary>A timed blink of one model, written into its property block.</summary>
public sealed partial class BlinkObject : TimedBlink
{
    IBlinkModel? modelData;

    public void SetArg(IBlinkModel? model, float dur, float to)
    {
        modelData = model;
        SetCurve(dur, to);
    }

    public override void SetEnable(bool flag)
    {
        if (modelData is null) return;
        if (flag) Begin(modelData.HasIntensity());
        else Finish();
    }

    public void Clear()
    {
        // No neutral value is written here, so the model keeps its last intensity unless
        // SetEnable(false) ran before.
        Enabled = false;
        modelData = null;
    }

    private protected override void Write(float intensity) => modelData?.SetIntensity(intensity);
}
