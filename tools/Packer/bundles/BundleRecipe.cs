using System.Text;
using System.Text.RegularExpressions;
using Client.Core;
using Client.Res;
using Client.Toolkit;
using EbonEngine;

namespace Packer;

/// <summary>
/// Builds one bundle from its source. Each top-level line declares an asset by kind and name. Assets refer to each other by name, in
/// any order, and to assets of other bundles by "bundle:name".
/// </summary>
sealed partial class BundleRecipe(string name, IReadOnlyList<SourceLine> lines, BuildGraph graph, Palette palette, BundleLibrary library)
{
    /// <summary>The asset type that each kind of line produces.</summary>
    static readonly Dictionary<string, Type> kinds = new()
    {
        ["text"] = typeof(TextAsset), ["webp"] = typeof(TextAsset), ["texture"] = typeof(Texture), ["material"] = typeof(Material),
        ["mesh"] = typeof(Mesh), ["meshes"] = typeof(Mesh), ["object"] = typeof(GameObject),
        ["window"] = typeof(GameObject), ["scene"] = typeof(Scene), ["data"] = typeof(DataAsset),
        ["sound"] = typeof(AudioClip), ["font"] = typeof(Font), ["letters"] = typeof(EngineObject),
        ["labelfont"] = typeof(EngineObject), ["artfont"] = typeof(EngineObject), ["atlas"] = typeof(EngineObject),
        ["shaders"] = typeof(Shader), ["shadertable"] = typeof(DataAsset), ["manifest"] = typeof(DataAsset), ["map"] = typeof(TextAsset),
        ["skeleton"] = typeof(void), ["clip"] = typeof(AnimationClip), ["controller"] = typeof(AnimatorController),
        ["lut"] = typeof(EngineObject), ["story"] = typeof(GameObject),
    };

    readonly Dictionary<SourceLine, (string Name, EngineObject Asset)[]> built = [];
    readonly HashSet<SourceLine> inProgress = [];
    readonly List<EngineObject> generated = [];

    public ClipTargets ClipTargets { get; } = new();

    public byte[] Make()
    {
        CheckNameOfMainAsset();
        // A mistyped kind is reported before the lines that refer to its asset.
        foreach (var line in lines.Where(static line => !kinds.ContainsKey(line.Key))) Assets(line);
        var writer = new BundleWriter(name);
        foreach (var line in lines)
            foreach (var (assetName, asset) in Assets(line))
                Guard(line, () => writer.Add(assetName, asset));
        foreach (var asset in generated) writer.Add(asset.Name, asset);
        CheckLines();
        try { return writer.ToArray(); }
        catch (InvalidDataException e) { throw lines[0].ErrorOfFile(e.Message); }
    }

    /// <summary>Finds what only shows when all assets are built: lines without effect, and clips that do not fit their players.</summary>
    public void CheckLines()
    {
        // Nobody reads a skeleton that nothing uses.
        foreach (var line in built.Keys.Where(static line => line.Key != "skeleton")) line.CheckRead();
        ClipTargets.Check();
    }

    /// <summary>The client finds windows, sounds and scenes by the name of their bundle; one with another name would never appear.</summary>
    void CheckNameOfMainAsset()
    {
        string wanted = Path.GetFileName(name);
        string? kind = name.StartsWith("gui/UI/", StringComparison.Ordinal) ? "window"
            : name.StartsWith("sound/", StringComparison.Ordinal) ? "sound"
            : Path.GetDirectoryName(name) != "map/scene" ? null
            : wanted.EndsWith("_prefab", StringComparison.Ordinal) ? "object" : "scene";
        if (lines.FirstOrDefault(line => line.Key == kind) is not { } first) return;
        bool isNamed = lines.Any(line => (line.Key == kind || kind == "window" && line.Key == "object") && NameOf(line) == wanted);
        if (!isNamed) throw first.Error($"the {kind} must be called like its file: '{wanted}'");
    }

    /// <summary>Adds an asset that has no source line, under a name that cannot collide with a declared one.</summary>
    public T AddGenerated<T>(T asset) where T : EngineObject
    {
        asset.Name += $" #{generated.Count + 1}";
        generated.Add(asset);
        return asset;
    }

    /// <summary>Resolves an asset reference, building the asset if necessary.</summary>
    public EngineObject Find(string word, Type type, SourceLine from) =>
        word.Contains(':') ? library.Load(word, type, from)
        : type == typeof(Material) && FindMaterialElsewhere is { } addressOf ? library.Load(addressOf(word, from), type, from)
        : FindLocal(word, type) ?? throw from.Error($"there is no {type.Name} called '{word}' in this bundle");

    public T Find<T>(string word, SourceLine from) where T : EngineObject => (T)Find(word, typeof(T), from);

    /// <summary>Maps a material's name to "bundle:asset", for sources whose materials have bundles of their own.</summary>
    public Func<string, SourceLine, string>? FindMaterialElsewhere { get; set; }

    public IEnumerable<EngineObject> AssetsOf(SourceLine line) => Assets(line).Select(static asset => asset.Item2);

    public bool HasBundle(string other) => library.Has(other);

    EngineObject? FindLocal(string word, Type type)
    {
        foreach (var line in lines)
            if (MayHold(line, word, type))
                foreach (var (assetName, asset) in Assets(line))
                    if (assetName == word && type.IsInstanceOfType(asset)) return asset;
        return null;
    }

    static string NameOf(SourceLine line) => line.Values.Length > 0 ? line.Values[0] : throw line.Error($"the {line.Key} lacks a name");

    /// <summary>Skips lines that cannot hold the asset. Building them too could produce a false reference cycle.</summary>
    static bool MayHold(SourceLine line, string word, Type type)
    {
        if (!kinds.TryGetValue(line.Key, out var made) || !made.IsAssignableFrom(type) && !type.IsAssignableFrom(made)) return false;
        if (line.Key == "shaders") return true;
        if (line.Values is not [var declared, ..]) return false;
        bool isPrefix = line.Key is "meshes" or "letters" or "labelfont" or "artfont";
        return isPrefix ? word.StartsWith(declared, StringComparison.Ordinal) : word == declared;
    }

    (string, EngineObject)[] Assets(SourceLine line)
    {
        if (built.TryGetValue(line, out var done)) return done;
        if (!inProgress.Add(line)) throw line.Error("it refers to itself");
        var words = new ArgumentReader(line, palette);
        (string, EngineObject)[] assets = [];
        Guard(line, () => assets = line.Key == "shaders" ? Shaders(words) : Make(words.Text("a name"), line, words));
        words.End();
        inProgress.Remove(line);
        return built[line] = assets;
    }

    (string, EngineObject)[] Make(string asset, SourceLine line, ArgumentReader words) => line.Key switch
    {
        "text" => [(asset, new TextAsset(asset, words.Option("from") ? words.File(graph) : Encoding.UTF8.GetBytes(words.Text("its text"))))],
        "webp" => [(asset, new TextAsset(asset, WebP(line, words)))],
        "texture" => [(asset, Texture(asset, line, words))],
        "lut" => [(asset, LutRecipe.Make(asset, line, words, graph, palette))],
        "atlas" => new AtlasRecipe(graph, palette).Make(asset, line, words),
        "material" => [(asset, Material(asset, line, words))],
        "mesh" => [(asset, new ShapeRecipe(this, palette, words.Option("on") ? Skeleton(words.Text("the skeleton"), line) : null).Build(asset, line))],
        "meshes" => MeshSeries(asset, line, words.Integer("the number of meshes", 1, 100)),
        "skeleton" => [],
        "clip" => [(asset, new ClipRecipe(palette, skeleton => Skeleton(skeleton, line), ClipTargets).Build(asset, line, words))],
        "controller" => [(asset, Controller(asset, line, words))],
        "object" => [(asset, new ObjectRecipe(this, palette).Build(asset, line))],
        "window" => [(asset, new ObjectRecipe(this, palette).Build(asset, new WindowRecipe(this, graph, palette).Expand(line, words)))],
        "story" => [(asset, Story(asset, line))],
        "data" => [(asset, Data(asset, line, words))],
        "shadertable" => [(asset, ShaderTable(asset))],
        "manifest" => [(asset, Manifest(asset, line, words))],
        "sound" => [(asset, Sound(asset, line, words))],
        "scene" => [(asset, new SceneRecipe(this, palette).Build(asset, line))],
        "font" => [(asset, new Font(asset, words.File(graph)))],
        "letters" => SdfFontAssets(asset, words),
        "labelfont" => LabelFontAssets(asset, words),
        "map" => [(asset, new TextAsset(asset, Map(words)))],
        "artfont" => new ArtFontRecipe(graph, palette).Build(asset, line, words.Integer("the size of a line", 4, 512)),
        _ => throw line.Error($"there is no kind of asset '{line.Key}': {string.Join(", ", kinds.Keys)}"),
    };

    /// <summary>
    /// Every shader in the named files, under its own name. "client" stands for all of the client's built-in shaders, of which another line
    /// may replace some.
    /// </summary>
    (string, EngineObject)[] Shaders(ArgumentReader words)
    {
        var shaders = new List<(string, EngineObject)>();
        while (words.More)
        {
            if (words.Option("client"))
            {
                var replaced = lines.Where(static line => line.Key == "shaders" && !line.Values.Contains("client")).SelectMany(AssetsOf)
                    .Select(static shader => shader.Name).ToHashSet();
                foreach (var (file, text) in ClientShaders.Texts)
                    if (!Shader.NamesIn(text).Any(replaced.Contains)) Add(text, file);
            }
            else
            {
                var (file, text) = words.TextFile(graph);
                Add(ShaderIncludes.Join(text, file, graph), file);
            }
        }
        return [.. shaders];

        void Add(string text, string file)
        {
            try { foreach (string shader in Shader.NamesIn(text)) shaders.Add((shader, Shader.Parse(text, file, shader))); }
            catch (FormatException e) { throw new SourceError(ErrorPosition().Replace(e.Message, "$1:$2: ")); }
        }
    }

    /// <summary>Matches the "file(line): " prefix of the shader parser's errors.</summary>
    [GeneratedRegex(@"^(.+?)\((\d+)\): ")]
    private static partial Regex ErrorPosition();

    /// <summary>Lists the shaders of this bundle. Each shader's asset name is its shader name.</summary>
    ShaderEXConfig ShaderTable(string asset)
    {
        string[] names = [.. lines.Where(static line => line.Key == "shaders").SelectMany(Assets).Select(static shader => shader.Item1)];
        return new ShaderEXConfig { Name = asset, shaderNames = names, shaderPaths = names };
    }

    /// <summary>Meshes numbered from 0, each with different random placements.</summary>
    (string, EngineObject)[] MeshSeries(string prefix, SourceLine line, int count) =>
        [.. Enumerable.Range(0, count).Select(i =>
            (prefix + i, (EngineObject)new ShapeRecipe(this, palette, skeleton: null, variant: i).Build(prefix + i, line)))];

    /// <summary>The client opens the bundle "story/NAME" and loads the object NAME from it.</summary>
    GameObject Story(string asset, SourceLine line) => name == "story/" + asset
        ? new ObjectRecipe(this, palette).Build(asset, new StoryRecipe(palette, this).Expand(asset, line))
        : throw line.Error($"the story '{asset}' must stand in bundles/story/{asset}.bundle");

    AudioClip Sound(string asset, SourceLine line, ArgumentReader words)
    {
        if (!words.Option("from")) return new AudioClip(asset, SoundRecipe.Mix(line, palette));
        var sound = new AudioClip(asset, words.File(graph));
        if (sound.Length <= 0) throw line.Error($"{asset} is no sound that can be read.");
        try { sound.CheckFile(); }
        catch (InvalidDataException e) { throw line.Error($"{asset} cannot be played: {e.Message}"); }
        return sound;
    }

    byte[] Map(ArgumentReader words)
    {
        var (file, text) = words.TextFile(graph);
        return MapRecipe.Make(file, text);
    }

    Image Picture(SourceLine line, ArgumentReader words) =>
        words.Option("from") ? words.Image(graph) : new PictureRecipe(graph, palette).Paint(line);

    /// <summary>A WebP file that the client decodes at run time. Lossless unless a quality is given.</summary>
    byte[] WebP(SourceLine line, ArgumentReader words)
    {
        var image = Picture(line, words);
        if ((long)image.Width * image.Height > MapSettings.LargestImage * MapSettings.LargestImage)
            throw line.Error($"'{line.Values[0]}' has {image.Width} x {image.Height} pixels, more than the client decodes: "
                + $"{MapSettings.LargestImage} x {MapSettings.LargestImage}");
        if (name.StartsWith("gui/", StringComparison.Ordinal)) AtlasPacker.BleedColors(image);   // others may hold masks
        return image.EncodeWebP(words.Option("quality") ? words.Integer("the quality", 1, 100) : null);
    }

    Texture Texture(string asset, SourceLine line, ArgumentReader words)
    {
        var image = Picture(line, words);
        bool mipmaps = false;
        var filter = FilterMode.Bilinear;
        var wrap = WrapMode.Repeat;
        while (words.More)
            if (words.Option("mipmaps"))
            {
                mipmaps = true;
                filter = FilterMode.Trilinear;
            }
            else if (words.Option("point")) filter = FilterMode.Point;
            else if (words.Option("clamp")) wrap = WrapMode.Clamp;
            else words.End();
        var texture = new Texture(image.Width, image.Height, TextureFormat.Rgba32, mipmaps) { Name = asset, Filter = filter, Wrap = wrap };
        texture.SetPixels(image.Pixels);
        return texture;
    }

    Material Material(string asset, SourceLine line, ArgumentReader words)
    {
        string shader = words.Text("a shader");
        var found = shader.Contains(':') ? Find(shader, typeof(Shader), line)
            : FindLocal(shader, typeof(Shader)) ?? Engine.Current.Shaders.FindBuiltIn(shader);
        var own = found as Shader ?? throw line.Error($"neither this bundle nor the engine has a shader '{shader}'; one of another bundle is 'BUNDLE:{shader}'");
        var material = new Material(own) { Name = asset };
        foreach (var setting in line.Children)
        {
            var values = new ArgumentReader(setting, palette);
            switch (setting.Key)
            {
                case "color": material.Set(Property(values), (Color)values.Color("the colour")); break;
                case "number": material.Set(Property(values), values.Vector("the number")); break;
                case "texture": material.Set(Property(values), (Texture)Find(values.Text("the texture"), typeof(Texture), setting)); break;
                case "keyword": material.Keywords.Add(Keyword(values)); break;
                case "queue": material.RenderQueue = values.Integer("the queue", 0, 5000); break;
                default: throw setting.Error($"a material has no '{setting.Key}': color, number, texture, keyword, queue");
            }
            values.End();
        }
        return material;

        string Property(ArgumentReader values) => values.Text("a property") is var name && Regex.IsMatch(own.Source, $@"\b{Regex.Escape(name)}\b")
            ? name : throw values.Error($"the shader '{own.Name}' has no property '{name}'");
        string Keyword(ArgumentReader values) => values.Text("the keyword") is var name && own.Keywords.Contains(name)
            ? name : throw values.Error($"the shader '{own.Name}' has no keyword '{name}'");
    }

    /// <summary>Finds a skeleton declared in this bundle, for its meshes, objects and clips.</summary>
    public SkeletonRecipe Skeleton(string skeleton, SourceLine from) =>
        lines.FirstOrDefault(line => line.Key == "skeleton" && NameOf(line) == skeleton) is { } recipe ? new(recipe, palette)
        : throw from.Error($"there is no skeleton called '{skeleton}' in this bundle");

    /// <summary>The base layer has one state per clip, named after it. Child lines add further layers with their weights.</summary>
    AnimatorController Controller(string asset, SourceLine line, ArgumentReader words)
    {
        var layers = new List<AnimatorLayer> { new("Base", States(words, line)) };
        foreach (var layer in line.Children)
        {
            if (layer.Key != "layer") throw layer.Error($"a controller has no '{layer.Key}', only layers");
            var values = new ArgumentReader(layer, palette);
            string name = values.Text("a name");
            float weight = values.Number("its weight");
            layers.Add(new(name, States(values, layer), weight));
        }
        return new AnimatorController(asset, [.. layers]);
    }

    AnimatorState[] States(ArgumentReader words, SourceLine line)
    {
        var states = new List<AnimatorState>();
        while (words.More)
        {
            var clip = (AnimationClip)Find(words.Text("a clip"), typeof(AnimationClip), line);
            // A placeholder for a split clip gets the state name of the clip that will replace it.
            states.Add(new(ModelAnimations.StateOf(clip.Name), clip));
        }
        return [.. states];
    }

    DataAsset Data(string asset, SourceLine line, ArgumentReader words)
    {
        string type = words.Text("a type");
        var data = ObjectTypes.Create<DataAsset>(type) ?? throw line.Error($"no data asset is called '{type}'");
        data.Name = asset;
        new FieldFiller(this, palette, owner: null).Fill(data, line);
        return data;
    }

    /// <summary>The dependencies of the other bundles in a folder, by their paths relative to it.</summary>
    BundleManifest Manifest(string asset, SourceLine line, ArgumentReader words)
    {
        string folder = words.Text("a folder") + "/";
        var direct = new Dictionary<string, string[]>();
        foreach (string source in graph.List("bundles/" + folder[..^1]))
        {
            string bundle = source["bundles/".Length..^".bundle".Length];
            if (bundle != name) direct.Add(Below(bundle), [.. library.Open(bundle, line).Dependencies.Select(Below)]);
        }
        return new BundleManifest(direct) { Name = asset };

        string Below(string bundle) => (bundle.StartsWith(folder, StringComparison.Ordinal) ? bundle[folder.Length..] : bundle) + BundleLibrary.Extension;
    }

    /// <summary>An SDF font with its material and texture.</summary>
    (string, EngineObject)[] SdfFontAssets(string asset, ArgumentReader words)
    {
        using var face = new FontFace(words.File(graph), asset);
        int size = words.Integer("the point size", 8, 256), padding = words.Option("padding") ? words.Integer("the padding", 1, 64) : Math.Max(2, size / 8);
        var font = SdfFontMaker.Make(asset, face, Characters(words), size, padding);
        return [(asset, font), (asset + "_m", font.Material!), (asset + "_t", font.Material!.MainTexture!)];
    }

    /// <summary>An SDF font in the form that labels use. A label falls back to the dynamic font for characters that it lacks.</summary>
    (string, EngineObject)[] LabelFontAssets(string asset, ArgumentReader words)
    {
        using var face = new FontFace(words.File(graph), asset);
        int size = words.Integer("the point size", 8, 256), reach = words.Option("reach") ? words.Integer("the reach", 1, 64) : Math.Max(2, size / 8);
        return LabelFontMaker.Make(asset, face, Characters(words), size, reach);
    }

    /// <summary>Printable ASCII, plus the characters of each text file named with "of".</summary>
    string Characters(ArgumentReader words)
    {
        string text = new([.. Enumerable.Range(' ', 95).Select(static code => (char)code)]);
        while (words.Option("of")) text += words.TextFile(graph).Text;
        return text;
    }

    /// <summary>Reports an exception from the engine as an error of the source line.</summary>
    static void Guard(SourceLine line, Action act)
    {
        try { act(); }
        catch (Exception e) when (e is InvalidDataException or ArgumentException or FormatException or InvalidOperationException)
        {
            throw line.Error(e.Message);
        }
    }
}
