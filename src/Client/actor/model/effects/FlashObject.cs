using EbonEngine;

namespace Client.Actor;

/// <summary>Pulses a model's colour between two colours, in real time, until it is switched off.</summary>
/// <param name="frequency">Pulses in two seconds.</param>
sealed class FlashObject(Color srcColor, Color dstColor, float frequency) : ModelEffect
{
    public override bool Step()
    {
        float amount = MathF.Sin(Time.RealNow * Math.Max(frequency, 0) * MathF.PI) * 0.5f + 0.5f;
        Tint = Color.Lerp(srcColor, dstColor, amount);
        return true;
    }
}
