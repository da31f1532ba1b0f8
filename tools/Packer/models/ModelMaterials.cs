using System.Text.Json;
using EbonEngine;

namespace Packer;

/// <summary>
/// The bundles of model materials and of their textures. A material does not link its textures: it lists them in a text
/// asset, and the client loads and decodes each from a bundle of its own.
/// </summary>
static class ModelMaterials
{
    public const string DefaultShader = "J/Character/Lit";
    const string RawFormatSuffix = "_rawformat";

    /// <summary>WebP bytes, or an engine texture if the name ends in "_rawformat".</summary>
    public static ModelBundle Texture(ModelFolder folder, SourceLine line)
    {
        // The client derives the asset's name from the bundle's in this way.
        string asset = line.Values[0].Replace("_png", "").Replace("_tga", "");
        string kind = asset.EndsWith(RawFormatSuffix, StringComparison.Ordinal) ? "texture" : "webp";
        return new(folder.BundleOf(line.Values[0]), line, [ModelFolder.Reword(line, [kind, asset, .. line.Values[1..]])],
            recipe => [recipe.Find<EngineObject>(asset, line)]);
    }

    public static ModelBundle Material(ModelFolder folder, SourceLine line)
    {
        // The client derives the asset's name from the bundle's in this way.
        string asset = line.Values[0].Replace("_mat", "");
        var (shader, isAbsolute) = OptionsOf(folder, line);
        var textures = TexturesOf(folder, line);
        var material = ModelFolder.Reword(line, line.Children.Where(static child => child.Key != "texture"), "material", asset, shader ?? DefaultShader);
        return new(folder.BundleOf(line.Values[0]), line, [material], recipe =>
        {
            var made = recipe.Find<Material>(asset, line);
            var paths = new Dictionary<string, string>();
            foreach (var (setting, property, texture) in textures)
            {
                if (!made.Has(property)) throw setting.Error($"the shader '{made.Shader.Name}' has no property '{property}'");
                paths[property] = isAbsolute ? folder.BundleOf(texture.Values[0]) + BundleLibrary.Extension : texture.Values[0];
            }
            return [made, new TextAsset(asset + "_info", JsonSerializer.SerializeToUtf8Bytes(paths))];
        });
    }

    /// <summary>The lines for a bundle that holds the material together with its textures, as engine textures.</summary>
    public static SourceLine[] SelfContainedLines(ModelFolder folder, SourceLine line, string defaultShader) =>
    [
        ModelFolder.Reword(line, "material", line.Values[0], OptionsOf(folder, line).Shader ?? defaultShader),
        .. TexturesOf(folder, line).Select(static used => used.Texture).Distinct().Select(WithoutQuality),
    ];

    static SourceLine WithoutQuality(SourceLine texture) =>
        texture.Values is [.. var rest, "quality", _] ? ModelFolder.Reword(texture, ["texture", .. rest]) : texture;

    /// <summary>"absolute" is for models that name their assets by full paths.</summary>
    static (string? Shader, bool IsAbsolute) OptionsOf(ModelFolder folder, SourceLine line)
    {
        var words = folder.OptionsOf(line);
        bool isAbsolute = words.Option("absolute");
        string? shader = words.More ? words.Text("a shader") : null;
        isAbsolute |= words.Option("absolute");
        words.End();
        return (shader, isAbsolute);
    }

    static List<(SourceLine Setting, string Property, SourceLine Texture)> TexturesOf(ModelFolder folder, SourceLine line)
    {
        var textures = new List<(SourceLine, string, SourceLine)>();
        foreach (var setting in line.Children.Where(static child => child.Key == "texture"))
        {
            var words = folder.ArgumentsOf(setting);
            textures.Add((setting, words.Text("a property"), folder.Find("texture", words.Text("the texture"), setting)));
            words.End();
            setting.CheckRead();
        }
        return textures;
    }
}
