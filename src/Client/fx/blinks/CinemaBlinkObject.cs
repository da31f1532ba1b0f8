/*
 * Takes the actor's materials in OnStart and writes the intensities that TimedBlink computes into
 * them.
 */
using EbonEngine;

namespace Client.Fx;

/// <summary>A timed blink on the materials of a cutscene actor.</summary>
public sealed partial class CinemaBlinkObject : TimedBlink
{
    Material?[]? materials;

    public void SetArg(float dur, float to) => SetCurve(dur, to);

    public override void SetEnable(bool flag)
    {
        // Materials that are still null, or empty, let the blink begin; otherwise the first one
        // alone decides.
        if (flag) Begin(materials is not [var first, ..] || first.HasIntensity());
        else Finish();
    }

    protected override void OnStart() => materials = ActorSkins.CopyMaterials(Transform);

    private protected override void Write(float intensity) => materials?.SetIntensity(intensity);
}
