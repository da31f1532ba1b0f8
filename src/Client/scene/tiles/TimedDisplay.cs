using System.Runtime.CompilerServices;
using Client.Core;
using EbonEngine;

namespace Client.World;

/// <summary>
/// Shows an object for a while, then fades out its materials, one after the other, and deactivates it. Showing it again starts its time anew.
/// </summary>
sealed class TimedDisplay(GameObject obj)
{
    /// <summary>The opacity lost in each frame.</summary>
    const float Step = 0.05f;
    static readonly PropertyId alphaId = "_Alpha";
    static readonly ConditionalWeakTable<GameObject, TimedDisplay> displays = [];

    Routine? ending;
    Material[] fading = [];

    public static void ObjShowForSeconds(GameObject? obj, float seconds)
    {
        if (obj != null) displays.GetValue(obj, static obj => new(obj)).Show(seconds);
    }

    void Show(float seconds)
    {
        ending?.Stop();
        MakeOpaque();
        obj.Active = true;
        ending = Routines.Start(FadeAfter(seconds));
    }

    IEnumerator<Wait?> FadeAfter(float seconds)
    {
        yield return Wait.Seconds(seconds);
        if (obj == null) yield break;
        fading =
            [.. obj.GetAll<MeshRenderer>().Select(static renderer => renderer.Material).OfType<Material>().Where(static material => material.Has(alphaId))];
        foreach (var material in fading)
            while (obj != null && material.GetFloat(alphaId) > Step)
            {
                material.Set(alphaId, material.GetFloat(alphaId) - Step);
                yield return null;
            }
        if (obj == null) yield break;
        obj.Active = false;
        MakeOpaque();
    }

    void MakeOpaque()
    {
        foreach (var material in fading) material.Set(alphaId, 1f);
        fading = [];
    }
}
