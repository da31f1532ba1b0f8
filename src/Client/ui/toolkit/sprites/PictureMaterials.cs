using EbonEngine;

namespace Client.Toolkit;

static class PictureMaterials
{
    static readonly PropertyId mainTexture = "_MainTex";

    /// <summary>The texture that the material was given. What its shader stands in with does not count.</summary>
    public static Texture? OwnTexture(this Material? material) => material.OrNull()?.Properties.GetTexture(mainTexture);

    /// <summary>The texture's colours are already multiplied by their alpha, as the shader's name tells.</summary>
    public static bool IsPremultiplied(this Material? material) =>
        material.OrNull()?.Shader.Name.Contains("Premultiplied", StringComparison.Ordinal) == true;
}
