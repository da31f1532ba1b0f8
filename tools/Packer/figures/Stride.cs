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
    readonly float way;
    /// <summary>In normalized time: how long the foot is on the ground, and when it lands.</summary>
    readonly float stands, lands;
    readonly float lift;

    public Stride(Words words)
    {
        way = words.Number("the way of one round");
        stands = words.Number("the part on the ground");
        lift = words.Number("the height of a step");
        lands = words.Number("the time of landing");
        if (stands is <= 0 or >= 1) throw words.Error("a foot stands for a part of the clip, between 0 and 1");
    }

    /// <summary>The offset from the foot's rest position.</summary>
    public Vector3 OffsetAt(float at)
    {
        float swung = Swung(at);
        // Relative to the ground, the foot advances one cycle's distance per swing, easing in and out.
        float advanced = way * swung * swung * (3 - 2 * swung);
        return new(0, lift * MathF.Sqrt(float.SinPi(swung)) * (1 + float.SinPi(swung)) / 2, way * (stands / 2 - Phase(at)) + advanced);
    }

    /// <summary>Degrees: the heel rises first and lands first.</summary>
    public float PitchAt(float at) => float.SinPi(2 * Swung(at)) * (Swung(at) < 0.5f ? ToesDown : ToesUp);

    float Phase(float at) => at - lands - MathF.Floor(at - lands);
    /// <summary>The progress of the swing from 0 to 1; 0 while the foot is on the ground.</summary>
    float Swung(float at) => Math.Clamp((Phase(at) - stands) / (1 - stands), 0, 1);
}
