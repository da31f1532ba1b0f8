namespace Client.Fx;

/// <summary>What the names of effect bundles say. A key is a bundle's name below "effect/"; the packer writes by the same rules.</summary>
public static class EffectNames
{
    public const string Folder = "effect/", TextureFolder = "Texture/";
    /// <summary>Endings of keys: an effect's object, a material, a WebP file, an engine texture.</summary>
    public const string Prefab = "_prefab", Material = "_mat", WebP = "_png", EngineTexture = "_jpg";
    /// <summary>Stands between a material's own name, its main texture's and its mask's.</summary>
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

    /// <summary>The name without that ending; null when it has another.</summary>
    public static string? Stem(string name, string ending) => name.EndsWith(ending, StringComparison.Ordinal) ? name[..^ending.Length] : null;
}
