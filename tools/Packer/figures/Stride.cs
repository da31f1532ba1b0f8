using System.Numerics;

namespace Packer;

/// <summary>
/// The path of one foot in a looping gait. On the ground it moves back exactly as fast as the character advances along +z, so it does
/// not slide; then it swings forward through the air.
/// </summary>
sealed class Stride
{
    const float ToesDown = 40, ToesUp = 14;

    /// <summary>How far the character advances in one cycle.</summary>
    readonly float distance;
    /// <summary>In normalized time: how long the foot is on the ground, and when it lands.</summary>
    readonly float stance, landingTime;
    readonly float lift;

    public Stride(ArgumentReader words)
    {
        distance = words.Number("the way of one round");
        stance = words.Number("the part on the ground");
        lift = words.Number("the height of a step");
        landingTime = words.Number("the time of landing");
        if (stance is <= 0 or >= 1) throw words.Error("a foot stands for a part of the clip, between 0 and 1");
    }

    /// <summary>The offset from the foot's rest position.</summary>
    public Vector3 OffsetAt(float at)
    {
        float swing = SwingProgress(at);
        // Relative to the ground, the foot advances one cycle's distance per swing, easing in and out.
        float advanced = distance * swing * swing * (3 - 2 * swing);
        return new(0, lift * MathF.Sqrt(float.SinPi(swing)) * (1 + float.SinPi(swing)) / 2, distance * (stance / 2 - Phase(at)) + advanced);
    }

    /// <summary>Degrees: the heel rises first and lands first.</summary>
    public float PitchAt(float at) => float.SinPi(2 * SwingProgress(at)) * (SwingProgress(at) < 0.5f ? ToesDown : ToesUp);

    float Phase(float at) => at - landingTime - MathF.Floor(at - landingTime);
    /// <summary>The progress of the swing from 0 to 1; 0 while the foot is on the ground.</summary>
    float SwingProgress(float at) => Math.Clamp((Phase(at) - stance) / (1 - stance), 0, 1);
}
