using EbonEngine;

namespace Client.Render;

/// <summary>The passes of a radial motion blur, for the shader <see cref="ShaderName"/>.</summary>
static class RadialBlur
{
    public const string ShaderName = "J/ScreenEffect/MotionBlurScreen_Effect_Shader";
    public static readonly PropertyId SampleDistId = "_SampleDist", SampleStrengthId = "_SampleStrength";

    const int BlurPass = 0, CombinePass = 1;
    static readonly PropertyId BlurTexId = "_BlurTex";

    /// <param name="distance">The length of the streaks; at exactly 0 the image is only copied.</param>
    /// <param name="downSample">How many times smaller than the screen the work textures are.</param>
    public static void Draw(Material material, RenderTexture source, RenderTexture? destination, float distance, int downSample)
    {
        if (distance == 0)
        {
            Drawing.Copy(source, destination);
            return;
        }
        downSample = Math.Max(downSample, 1);
        int width = Math.Max(Screen.Width / downSample, 1), height = Math.Max(Screen.Height / downSample, 1);
        using var targets = TemporaryTargets.Begin();
        var small = targets.Borrow(width, height);
        var blurred = targets.Borrow(width, height);

        material.Set(SampleDistId, distance);
        Drawing.Copy(source, small);
        Drawing.Copy(small, blurred, material, BlurPass);
        material.Set(BlurTexId, blurred);
        Drawing.Copy(source, destination, material, CombinePass);
    }
}
