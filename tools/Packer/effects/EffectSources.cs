using Client.Fx;
using EbonEngine;

namespace Packer;

/// <summary>
/// The ".effect" sources in "bundles/effect". Each object becomes an effect bundle. Each material and texture becomes a bundle shared
/// by all effects, named the way the client's effect manager expects.
/// </summary>
sealed class EffectSources
{
    const string Extension = ".effect", Root = "bundles/effect";

    /// <summary>Kinds of assets that are copied into the bundle of every effect in the same source file.</summary>
    static readonly string[] partKinds = ["mesh", "skeleton", "clip", "controller"];

    readonly List<SourceLine> lines = [];
    readonly Dictionary<string, SourceLine> textures = [], materials = [], effects = [];

    EffectSources(BuildGraph graph)
    {
        foreach (string source in graph.List(Root))
            if (source.EndsWith(Extension)) lines.AddRange(SourceLine.Parse(graph.ReadText(source), source));
        foreach (var line in lines)
        {
            if (line.Key is "webp" or "texture") Register(textures, SharedName(line), line);
            else if (line.Key == "material") Register(materials, SharedName(line), line);
            else if (line.Key == "object") Register(effects, line.File[(Root.Length + 1)..(line.File.LastIndexOf('/') + 1)] + FileName(line), line);
            else if (!partKinds.Contains(line.Key))
                throw line.Error($"an effect source has no '{line.Key}': object, material, webp, texture, {string.Join(", ", partKinds)}");
        }
    }

    public static IEnumerable<ModelBundle> BundlesOf(BuildGraph graph)
    {
        var sources = new EffectSources(graph);
        return [.. sources.textures.Values.Select(Texture), .. sources.materials.Values.Select(sources.Material), .. sources.effects.Select(sources.Effect)];
    }

    static void Register(Dictionary<string, SourceLine> known, string name, SourceLine line)
    {
        if (!known.TryAdd(name, line)) throw line.Error($"'{name}' is taken by {known[name].File}:{known[name].Number}");
    }

    static string FileName(SourceLine line)
    {
        string name = line.Values.Length > 0 ? line.Values[0] : throw line.Error($"the {line.Key} lacks a name");
        ModelFolder.CheckFileName(name, line);
        return name;
    }

    /// <summary>The client finds a material's textures by splitting its name, so names must not contain the separator.</summary>
    static string SharedName(SourceLine line) => FileName(line) is var name && !$"_{name}_".Contains(EffectNames.Separator)
        ? name : throw line.Error($"the name of a {line.Key} neither has '{EffectNames.Separator}' in it nor '_' at an end");

    static string BundleOfTexture(SourceLine line) =>
        EffectNames.Folder + EffectNames.TextureFolder + line.Values[0] + (line.Key == "webp" ? EffectNames.WebP : EffectNames.EngineTexture);

    static ModelBundle Texture(SourceLine line) => new(BundleOfTexture(line), line, [line], recipe => recipe.AssetsOf(line));

    /// <summary>The declaration of the texture that a material's setting names; null for any other setting.</summary>
    SourceLine? TextureOf(SourceLine setting) =>
        setting is { Key: "texture", Values: [_, var name] } ? textures.GetValueOrDefault(name) : null;

    /// <summary>The material's name followed by the names of its WebP textures, which the client decodes and assigns.</summary>
    string AssetNameOf(SourceLine material)
    {
        string main = "", mask = "";
        foreach (var setting in material.Children)
        {
            if (TextureOf(setting) is not { Key: "webp" }) continue;
            if (setting.Values[0] == "_MainTex") main = EffectNames.Separator + setting.Values[1];
            else if (setting.Values[0] == "_MaskTex") mask = EffectNames.Separator + setting.Values[1];
            else throw setting.Error("a webp can only be _MainTex or _MaskTex; make it a texture");
        }
        if (main.Length == 0 && mask.Length > 0) throw material.Error("a webp can only be the mask of a material whose _MainTex is a webp too");
        return material.Values[0] + main + mask;
    }

    static string BundleOfMaterial(string asset) => EffectNames.Folder + asset + EffectNames.Material;

    ModelBundle Material(SourceLine line)
    {
        string asset = AssetNameOf(line);
        var material = line.WithWords(["material", asset, .. line.Values[1..]]);
        foreach (var setting in line.Children)
        {
            setting.CheckRead();   // the copy below drops what is indented under a setting, so it is reported here
            if (TextureOf(setting) is not { } texture) material.Add(setting);
            else if (texture.Key == "texture") material.Add(setting.WithWords("texture", setting.Values[0], $"{BundleOfTexture(texture)}:{texture.Values[0]}"));
        }
        return new(BundleOfMaterial(asset), line, [material], recipe => recipe.AssetsOf(material));
    }

    ModelBundle Effect(KeyValuePair<string, SourceLine> effect)
    {
        var (name, line) = effect;
        SourceLine[] own = [line, .. lines.Where(other => other.File == line.File && partKinds.Contains(other.Key))];
        return new(EffectNames.Folder + name + EffectNames.Prefab, line, own, recipe =>
        {
            recipe.FindMaterialElsewhere = (word, from) => AddressOfMaterial(word, name, from);
            return own.SelectMany(recipe.AssetsOf);
        });
    }

    string AddressOfMaterial(string name, string effect, SourceLine from)
    {
        string asset = materials.TryGetValue(name, out var material)
            ? AssetNameOf(material)
            : throw from.Error($"there is no material called '{name}' below {Root}");
        if (asset != name && EffectNames.LoadsDirectly(effect))
            throw from.Error($"nothing is decoded for {effect}, so its material '{name}' needs textures in place of webps");
        return $"{BundleOfMaterial(asset)}:{asset}";
    }
}
