using EbonEngine;

namespace Client.Fx;

/// <summary>
/// Raises an intensity along the sine of the seconds since its start, and ends in the neutral value. A blink shorter than 1.57 seconds does
/// not reach <see cref="toIntensity"/>. It counts unscaled time, so it also runs while the game is slowed or paused.
/// </summary>
public abstract partial class TimedBlink : ScriptBehaviour
{
    /// <summary>Seconds.</summary>
    [Stored] public float duration = 0.3f;
    [Stored] public float fromIntensity = Intensity.Neutral, toIntensity = 6;

    float accuTime;

    public abstract void SetEnable(bool flag);
    private protected abstract void Write(float intensity);

    private protected void SetCurve(float seconds, float to)
    {
        duration = seconds;
        fromIntensity = Intensity.Neutral;
        toIntensity = to;
    }

    /// <summary>Restarts the clock, or disables the blink when its materials cannot show it.</summary>
    private protected void Begin(bool isPossible)
    {
        accuTime = 0;
        Enabled = isPossible;
    }

    private protected void Finish()
    {
        Enabled = false;
        Write(Intensity.Neutral);
    }

    protected override void OnUpdate()
    {
        Write(Intensity.At(accuTime, fromIntensity, toIntensity));
        accuTime += Time.UnscaledDelta;
        if (duration <= accuTime) Finish();
    }
}
