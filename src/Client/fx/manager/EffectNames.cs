namespace Client.Fx;

/// <summary>The naming rules of effect bundles. A key is a bundle's name below "effect/"; the packer follows the same rules.</summary>
public static class EffectNames
{
    public const string Folder = "effect/", TextureFolder = "Texture/";
    /// <summary>Key suffixes: an effect's object, a material, a WebP file, an engine texture.</summary>
    public const string Prefab = "_prefab", Material = "_mat", WebP = "_png", EngineTexture = "_jpg";
    /// <summary>Separates the names of a material, its main texture and its mask.</summary>
    public const string Separator = "__";

    /// <summary>Such an effect's bundles hold engine textures: nothing is decoded for it.</summary>
    public static bool LoadsDirectly(string effect) => effect.Contains("EtcEffect/", StringComparison.Ordinal);

    /// <summary>The textures that a material's name carries; empty for those that it does not have.</summary>
    public static (string Main, string Mask) TexturesOf(string material) =>
        material.Replace(TextureFolder, "").Split(Separator, StringSplitOptions.RemoveEmptyEntries) switch
        {
            [_, var main] => (main, ""),
            [_, var main, var mask] => (main, mask),
            _ => ("", ""),
        };

    /// <summary>The keys of the texture bundles that a key names; none unless it is a material's.</summary>
    public static IEnumerable<string> TextureBundlesOf(string key)
    {
        if (Stem(key, Material) is not { } material) yield break;
        var (main, mask) = TexturesOf(material);
        if (main.Length > 0) yield return TextureFolder + main + WebP;
        if (mask.Length > 0) yield return TextureFolder + mask + WebP;
    }

    /// <summary>The name without that suffix; null when it does not have it.</summary>
    public static string? Stem(string name, string ending) => name.EndsWith(ending, StringComparison.Ordinal) ? name[..^ending.Length] : null;
}
