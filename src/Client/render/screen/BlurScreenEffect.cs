/*
 * Draws the camera's image once through a blur shader that OnStart looks up before it runs the
 * base start, and draws nothing itself when PassesThrough returns true.
 */
using Client.Res;
using EbonEngine;

namespace Client.Render;

/// <summary>Blurs the camera's image evenly while it is enabled.</summary>
public sealed partial class BlurScreenEffect : ImageEffectBase
{
    protected override void OnStart()
    {
        shader = ShaderManager.Instance.FindShader("J/ScreenEffect/BlurScreen_Effect_Shader");
        base.OnStart();
    }

    protected override void OnImageEffect(RenderTexture source, RenderTexture? destination)
    {
        if (!PassesThrough(source, destination)) Drawing.Copy(source, destination, material);
    }
}
