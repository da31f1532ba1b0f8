/*
 * Gathers the renderers' materials anew at each start, lets the first one decide whether the blink
 * may run, and then receives the intensities from TimedBlink through Write.
 */
using EbonEngine;

namespace Client.Fx;

/// <summary>A timed blink on the material copies of some renderers. It runs once when it starts.</summary>
public sealed partial class Blink2DObject : TimedBlink
{
    [Stored] List<Renderer?>? rendererList;

    Material?[] materials = [];

    public void SetRendereringList(List<Renderer?>? list) => rendererList = list;
    public void SetArg(float dur, float to) => SetCurve(dur, to);

    public override void SetEnable(bool flag)
    {
        if (flag) Restart();
        else Finish();
    }

    protected override void OnStart() => Restart();

    void Restart()
    {
        var renderers = rendererList ?? [];
        materials = [.. renderers.Select(static renderer => renderer.OrNull()?.Material)];
        bool lacksRenderer = renderers.Exists(static renderer => renderer == null);
        // One missing renderer disables the blink for the whole list, while a null or empty list
        // passes and runs its time without writing to anything.
        Begin(!lacksRenderer && (materials.Length == 0 || materials[0].HasIntensity()));
    }

    private protected override void Write(float intensity) => materials.SetIntensity(intensity);
}
