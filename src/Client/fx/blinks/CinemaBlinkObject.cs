using EbonEngine;

namespace Client.Fx;

/// <summary>A timed blink on the materials of a cutscene actor.</summary>
public sealed partial class CinemaBlinkObject : TimedBlink
{
    /// <summary>The children that hold an actor's skins, unless one child is named like the actor.</summary>
    static readonly string[] partNames = ["b", "s", "t"];

    Material?[]? materials;

    public void SetArg(float dur, float to) => SetCurve(dur, to);

    public override void SetEnable(bool flag)
    {
        if (flag) Begin(materials is not [var first, ..] || first.HasIntensity());
        else Finish();
    }

    protected override void OnStart()
    {
        var skins = Transform.Find(Name) is { } whole ? [whole] : Array.ConvertAll(partNames, name => Transform.Find(name));
        materials = [.. skins.SelectMany(static skin => skin?.Get<SkinnedMeshRenderer>()?.Materials ?? [])];
    }

    private protected override void Write(float intensity) => materials?.SetIntensity(intensity);
}
