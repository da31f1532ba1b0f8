using Client.Res;
using EbonEngine;

namespace Client.Render;

/// <summary>Dissolves the capture in the order of a mask's brightness, with a scene effect whose clip follows the progress.</summary>
/// <param name="effect_name">Null for no effect.</param>
sealed class MaskTransition(string shader_name, string mask_name, string? effect_name) : FadewickDelegate
{
    public Color colorA = new(1, 0, 0), colorB = Color.Black;
    public float colorFactor = 0.04f, brightness = 0.5f, transparentStartPoint = 0.5f;

    public void Init(Fadewick fadewick)
    {
        fadewick.UseShader(shader_name);
        var material = fadewick.material;
        material.Color = Color.White;
        material.Set(ShaderManager.MaskTexId, SyncResLoader.LoadTexture(mask_name));
        fadewick.GetEffect(effect_name);   // shows it

        if (material.Has("_DissolveColorA")) material.Set("_DissolveColorA", colorA);
        if (material.Has("_DissolveColorB")) material.Set("_DissolveColorB", colorB);
        if (material.Has("_ColorFactorA")) material.Set("_ColorFactorA", colorFactor);
        if (material.Has("_Brightness")) material.Set("_Brightness", brightness);
        if (material.Has("_TransparentStartPoint")) material.Set("_TransparentStartPoint", transparentStartPoint);
    }

    public void onScreenObscured(Fadewick fadewick, float progress)
    {
        if (progress >= 1) fadewick.HideEffect(effect_name);
        if (fadewick.ObjectOf(effect_name) is { } effect && effect.Get<Animation>() is { Clip: { } animclip } animation)
        {
            animation.Stop();   // playing by itself, it would overwrite the sampled pose later in the frame
            animclip.Sample(effect, animclip.Length * progress);
        }
        fadewick.material.Set(Fadewick.ProgressId, progress);
    }

    public void End(Fadewick fadewick) => fadewick.HideEffect(effect_name);
}
