using System.Numerics;
using EbonEngine;

namespace Client.Render;

/// <summary>Blows the capture away in strips, with a scene effect that moves from <paramref name="begin"/> to <paramref name="end"/>.</summary>
/// <param name="height">The number of strips.</param>
/// <param name="verticalOrHorizontal">1 moves along y, anything else along x.</param>
sealed class WindTransition(string shader_name, float size, float height, int verticalOrHorizontal, string? effect_name, float begin, float end)
    : FadewickDelegate
{
    /// <summary>The effect has been moved to its starting point.</summary>
    bool isReset;

    public void Init(Fadewick fadewick)
    {
        isReset = false;
        fadewick.GetEffect(effect_name);   // shows it
        fadewick.UseShader(shader_name);
        fadewick.material.Set("_Size", size);
        fadewick.material.Set("_WindVerticalSegments", height);
        fadewick.material.Set("_XOrY", verticalOrHorizontal);
    }

    public void onScreenObscured(Fadewick fadewick, float progress)
    {
        if (fadewick.ObjectOf(effect_name) is { } scene_effect)
        {
            if (progress >= 1) fadewick.HideEffect(effect_name);
            else Move(scene_effect.Transform, progress);
        }
        fadewick.material.Set(Fadewick.ProgressId, progress);
    }

    public void End(Fadewick fadewick) => fadewick.HideEffect(effect_name);

    void Move(Transform effect, float progress)
    {
        var position = isReset ? effect.LocalPosition : Vector3.Zero;
        float along = isReset ? float.Lerp(begin, end, progress) : begin;
        effect.LocalPosition = verticalOrHorizontal == 1 ? position with { Y = along } : position with { X = along };
        isReset = true;
    }
}
