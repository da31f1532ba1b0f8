using Client.Core;
using EbonEngine;

namespace Client.World;

/// <summary>Shows an object for a while, then fades it out and deactivates it.</summary>
static class TimedDisplay
{
    /// <summary>The opacity lost in each frame.</summary>
    const float Step = 0.05f;
    static readonly PropertyId alphaId = "_Alpha";

    public static void ObjShowForSeconds(GameObject? obj, float seconds)
    {
        if (obj == null) return;
        obj.Active = true;
        Routines.Start(FadeAfter(obj, seconds));
    }

    static IEnumerator<Wait?> FadeAfter(GameObject obj, float seconds)
    {
        yield return Wait.Seconds(seconds);
        if (obj == null) yield break;
        Material[] fading =
            [.. obj.GetAll<MeshRenderer>().Select(static renderer => renderer.Material).OfType<Material>().Where(static material => material.Has(alphaId))];
        foreach (var material in fading)
            while (obj != null && material.GetFloat(alphaId) > Step)
            {
                material.Set(alphaId, material.GetFloat(alphaId) - Step);
                yield return null;
            }
        if (obj == null) yield break;
        obj.Active = false;
        foreach (var material in fading) material.Set(alphaId, 1f);
    }
}
