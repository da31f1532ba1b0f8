/*
 * Init gives the shader its constant speed and amplitude once, and each later call passes on only
 * the progress, so nothing here changes between frames.
 */
namespace Client.Render;

/// <summary>Fades the capture out under growing ripples.</summary>
sealed class RippleTransition(string shader_name, float speed, float amplitude) : FadewickDelegate
{
    public void Init(Fadewick fadewick)
    {
        fadewick.UseShader(shader_name);
        fadewick.material.Set("_Speed", speed);
        fadewick.material.Set("_Amplitude", amplitude);
    }

    public void onScreenObscured(Fadewick fadewick, float progress) => fadewick.material.Set(Fadewick.ProgressId, progress);
}
