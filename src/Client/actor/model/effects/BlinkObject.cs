using Client.Fx;
using Client.Res;
using EbonEngine;

namespace Client.Actor;

/// <summary>Raises a model's intensity for a moment, in unscaled time.</summary>
sealed class BlinkObject(float duration, float toIntensity) : ModelEffect
{
    float accuTime;

    public override bool Step()
    {
        Values.Set(ShaderManager.IntensityId, Intensity.At(accuTime, Intensity.Neutral, toIntensity));
        accuTime += Time.UnscaledDelta;
        return accuTime < duration;
    }
}
