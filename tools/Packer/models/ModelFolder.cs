namespace Packer;

/// <summary>
/// The ".model" sources of one bundle folder. Each top-level line becomes a bundle of the same name in that folder, in the layout that
/// the client's spawns read. Lines refer to each other by name across all files of the folder.
/// </summary>
sealed class ModelFolder
{
    const string Extension = ".model", Root = "bundles/";

    static readonly string[] kinds = ["skeleton", "part", "texture", "material", "animations", "whole"];

    readonly string folder;
    readonly Dictionary<string, SourceLine> byName = [];

    /// <summary>Only needed to construct argument readers; the lines read here hold no colours.</summary>
    readonly Palette palette;

    ModelFolder(string folder, IEnumerable<string> sources, BuildGraph graph)
    {
        this.folder = folder;
        palette = new Palette(graph);
        foreach (var line in sources.SelectMany(source => SourceLine.Parse(graph.ReadText(source), source)))
        {
            if (!kinds.Contains(line.Key)) throw line.Error($"a model source has no '{line.Key}': {string.Join(", ", kinds)}");
            string name = ArgumentsOf(line).Text("a name");
            CheckFileName(name, line);
            if (!byName.TryAdd(name, line)) throw line.Error($"'{name}' is taken by {byName[name].File}:{byName[name].Number}");
        }
    }

    public static IEnumerable<ModelBundle> BundlesOf(BuildGraph graph) =>
        graph.List("bundles").Where(static source => source.EndsWith(Extension))
            .GroupBy(static source => source[Root.Length..(source.LastIndexOf('/') + 1)])
            .SelectMany(sources => new ModelFolder(sources.Key, sources, graph).Bundles());

    IEnumerable<ModelBundle> Bundles() => byName.Values.SelectMany(line => line.Key switch
    {
        "skeleton" => [ModelParts.Skeleton(this, line)],
        "part" => [ModelParts.Part(this, line)],
        "texture" => [ModelMaterials.Texture(this, line)],
        "material" => [ModelMaterials.Material(this, line)],
        "animations" => new ModelAnimations(this, line).Bundles(),
        _ => [new WholeModel(this, line).Bundle()],
    });

    /// <summary>The full bundle name of a declaration in this folder.</summary>
    public string BundleOf(string name) => folder + name;

    public SourceLine Find(string kind, string name, SourceLine from) =>
        byName.TryGetValue(name, out var line) && line.Key == kind ? line : throw from.Error($"there is no {kind} called '{name}' in {Root}{folder}");

    public ArgumentReader ArgumentsOf(SourceLine line) => new(line, palette);

    /// <summary>A reader for the arguments that follow a top-level line's name.</summary>
    public ArgumentReader OptionsOf(SourceLine line)
    {
        var words = ArgumentsOf(line);
        words.Text("a name");
        return words;
    }

    public static void CheckFileName(string name, SourceLine line)
    {
        if (name.Length == 0 || !name.All(static letter => char.IsLetterOrDigit(letter) || letter is '_' or '-'))
            throw line.Error($"'{name}' names a file, so it has only letters, digits, '_' and '-'");
    }

    /// <summary>A copy of the line with other words and the same child lines.</summary>
    public static SourceLine Reword(SourceLine line, params string[] words) => Reword(line, line.Children, words);

    public static SourceLine Reword(SourceLine line, IEnumerable<SourceLine> below, params string[] words)
    {
        var reworded = line.WithWords(words);
        foreach (var child in below) reworded.Add(child);
        return reworded;
    }
}
