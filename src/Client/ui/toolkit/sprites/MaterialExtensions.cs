using EbonEngine;

namespace Client.Toolkit;

static class MaterialExtensions
{
    static readonly PropertyId mainTexture = "_MainTex";

    /// <summary>The texture assigned to the material, ignoring the shader's default texture.</summary>
    public static Texture? OwnTexture(this Material? material) => material.OrNull()?.Properties.GetTexture(mainTexture);

    /// <summary>Whether the shader expects premultiplied alpha, judged by its name.</summary>
    public static bool IsPremultiplied(this Material? material) => (material.OrNull()?.Shader).IsPremultiplied();
    public static bool IsPremultiplied(this Shader? shader) => shader.OrNull()?.Name.Contains("Premultiplied", StringComparison.Ordinal) == true;
}
