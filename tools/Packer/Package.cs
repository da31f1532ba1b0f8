using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.RegularExpressions;
using Client.Core;
using Client.Toolkit;
using EbonEngine;
using Travix;

namespace Packer;

/// <summary>
/// Builds a game from its source folder. The output has two folders: "package", which the client plays, and "update", which a server
/// offers to clients with an older package.
/// </summary>
sealed partial class Package
{
    const string PackageFolder = "package/", UpdateFolder = "update/";
    const string BundleSource = ".bundle", MainScript = "scripts/main.lua", LocalList = "pack/rawpack/local_res.json";

    static readonly JsonSerializerOptions json = new()
    {
        WriteIndented = true,
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    readonly BuildGraph graph;
    readonly PackageSettings settings;
    /// <summary>The packaged files so far, relative to the package. They go into the file lists.</summary>
    readonly List<string> files = [];

    /// <summary>Changes with every build of the packer or of a library that it writes with, which invalidates all outputs.</summary>
    static readonly string toolVersion = string.Join(' ',
        new[] { typeof(Package), typeof(Engine), typeof(GameLayers), typeof(ScriptArchive) }.Select(static type => type.Module.ModuleVersionId));

    /// <summary>Brings the output folder up to date with the sources.</summary>
    /// <param name="report">Receives one line per group of outputs, and any warnings.</param>
    public static void Build(string sources, string output, Action<string>? report = null) =>
        new Package(new BuildGraph(sources, output, toolVersion)).Make(report ?? delegate { });

    Package(BuildGraph graph)
    {
        this.graph = graph;
        settings = new PackageSettings(graph);
        if (graph.Exists(MainScript)) DefaultSources.AddTo(graph, settings);
    }

    void Make(Action<string> report)
    {
        using var stage = new Stage();   // bundles are written from the engine's own objects
        GameLayers.SetNames();
        ClientShaders.Offer();
        try
        {
            BuildGroup("files", AddFiles);
            BuildGroup("scripts", AddScripts);
            BuildGroup("bundles", AddBundles);
            BuildGroup("lists", AddLists);
            BuildGroup("update", AddUpdate);
            graph.DeleteStaleOutputs();
            foreach (string source in graph.UnusedSources.Where(static source => SourceName().IsMatch(source)))
                report($"warning: {source} is not packed: no source in this folder has this ending.");
            if (!graph.Exists(MainScript)) report($"warning: The game will not start: there is no {MainScript}, which holds the functions start and update.");
        }
        finally { graph.SaveCache(); }

        void BuildGroup(string name, Func<IEnumerable<string>> add)
        {
            int before = graph.BuiltCount;
            string[] targets = [.. add()];
            foreach (string target in targets) graph.Require(target);
            report($"{name,-8} {graph.BuiltCount - before} of {targets.Length} written");
        }
    }

    /// <summary>A layout, or what looks like another source, perhaps with an ending that a text editor has added.</summary>
    [GeneratedRegex(@"^bundles/gui/UI/|\.(bundle|effect|model|map)(\.txt)?$")]
    private static partial Regex SourceName();

    /// <summary>Everything in "files" is copied unchanged, except that a ".picture" recipe is rendered to a PNG file.</summary>
    IEnumerable<string> AddFiles() => graph.List("files").Select(file => file.EndsWith(".picture")
        ? Add(Path.ChangeExtension(file["files/".Length..], ".png"), () => new PictureRecipe(graph, new Palette(graph)).PaintFile(file).EncodePng())
        : Add(file["files/".Length..], () => SourceValidator.Read(graph, file)));

    /// <summary>All scripts go into one archive.</summary>
    IEnumerable<string> AddScripts()
    {
        if (graph.List("scripts").Length == 0) return [];
        foreach (string script in graph.List("scripts"))
            if (!Ascii.IsValid(script)) throw new SourceError(script, 0, "the name of a script has ASCII letters only");
        return [Add($"scriptspak/{settings.Platform}/game.pak", cacheKey: settings.Key ?? "", make: () =>
        {
            uint key = ScriptArchive.KeyOf(settings.Key is { } file ? graph.ReadText(file) : null);
            return ScriptArchive.Write(graph.List("scripts").Select(script =>
                ("lua_source/" + script["scripts/".Length..], SourceValidator.Read(graph, script))), key);
        })];
    }

    /// <summary>Each ".bundle" source becomes a bundle of the same name.</summary>
    IEnumerable<string> AddBundles()
    {
        string folder = $"assetbundle/{settings.Platform}";
        var library = new BundleLibrary(graph, PackageFolder + folder, settings.Encipher is { } app ? TextEncrypt.KeyOf(app) : 0);
        foreach (string source in graph.List("bundles").Where(static source => source.EndsWith(BundleSource)))
        {
            string name = source["bundles/".Length..^BundleSource.Length];
            yield return Write(name, library.TargetOf(name)[PackageFolder.Length..], source);
        }
        foreach (var derived in ModelFolder.BundlesOf(graph).Concat(EffectSources.BundlesOf(graph)))
            yield return Add(library.TargetOf(derived.Name)[PackageFolder.Length..],
                () => library.Encipher(derived.Make(graph, library)), $"{settings.Encipher} {derived.Fingerprint}");
        foreach (string target in AddScenes(library)) yield return target;
        if (graph.Exists(MainScript))
            foreach (string list in AddDependencyLists(library, folder + "/")) yield return list;
        // The loading view's bundles go beside its script, where the client can load them before it has any file list.
        foreach (string source in graph.List("platform").Where(static source => source.EndsWith(BundleSource)))
            yield return Write(source[..^BundleSource.Length], source[..^BundleSource.Length] + BundleLibrary.Extension, source);

        string Write(string name, string target, string source) => Add(target, cacheKey: settings.Encipher ?? "",
            make: () => library.Encipher(new BundleRecipe(name, LinesOf(source), graph, new Palette(graph), library).Make()));
    }

    /// <summary>Each "maps/NAME.map" becomes the bundles of a 2D map. A 3D scene without an object template gets an empty one.</summary>
    IEnumerable<string> AddScenes(BundleLibrary library)
    {
        foreach (string source in graph.List("maps").Where(static source => source.EndsWith(".map")))
        {
            var (map, fingerprint) = graph.ReadForOutputs(source, () => new MapSource(source, LinesOf(source), graph, library));
            foreach (var (name, assets) in new MapBundles(Path.GetFileNameWithoutExtension(source), map).All()) yield return Write(name, assets, fingerprint);
        }
        foreach (string source in graph.List("bundles/map/scene").Where(static source =>
            source.EndsWith(BundleSource) && !source.EndsWith("_prefab" + BundleSource)))
        {
            string name = source["bundles/".Length..^BundleSource.Length] + "_prefab";
            if (!library.Has(name)) yield return Write(name, () => [GameObject.NewTemplate(Path.GetFileName(name))], "empty");
        }

        string Write(string name, Func<EngineObject[]> assets, string cacheKey) =>
            Add(library.TargetOf(name)[PackageFolder.Length..], cacheKey: $"{settings.Encipher} {cacheKey}", make: () =>
            {
                var writer = new BundleWriter(name);
                foreach (var asset in assets()) writer.Add(asset.Name, asset);
                return library.Encipher(writer.ToArray());
            });
    }

    /// <summary>A list that the game supplies in "files" replaces the generated one.</summary>
    IEnumerable<string> AddDependencyLists(BundleLibrary library, string folder)
    {
        string[] bundles = [.. files.Where(file => file.StartsWith(folder, StringComparison.Ordinal)
            && file.EndsWith(BundleLibrary.Extension, StringComparison.Ordinal))
            .Select(file => file[folder.Length..^BundleLibrary.Extension.Length])];
        var lists = new DependencyLists(library, bundles);
        foreach (var (name, make) in ((string, Func<byte[]>)[])[("effect.json", lists.Effects), ("model_shader.json", lists.ModelShaders)])
        {
            string file = $"misc/{settings.Platform}/{name}";
            if (!files.Contains(file)) yield return Add(file, make, cacheKey: BuildGraph.Md5(Encoding.UTF8.GetBytes(string.Join('\n', bundles))));
        }
    }

    /// <summary>The top-level lines of a source, with its "include" lines expanded.</summary>
    List<SourceLine> LinesOf(string source)
    {
        var lines = new List<SourceLine>();
        foreach (var line in SourceLine.Parse(graph.ReadText(source), source))
        {
            if (line.Key == "include") line.CheckRead();
            if (line.Key != "include") lines.Add(line);
            else if (line.Values is [var file] && graph.Exists(file)) lines.AddRange(SourceLine.Parse(graph.ReadText(file), file));
            else throw line.Error($"there is no file '{string.Join(' ', line.Values.ToArray())}'");
        }
        return lines;
    }

    /// <summary>The client finds only the packaged files that these lists name.</summary>
    IEnumerable<string> AddLists()
    {
        yield return AddText("version/version.txt", settings.Version.ToString());
        yield return AddText("version/level.txt", settings.Level.ToString());
        yield return AddList($"version/remote/{settings.Platform}_remote_file.json");
        // After the remote list: authors of mini packages replace this one, and the server's replies hold its digest.
        yield return AddText($"version/remote/{settings.Platform}_remain_file.json", "[]");
        yield return AddList(LocalList);
    }

    /// <summary>The server offers the same files at the same paths.</summary>
    IEnumerable<string> AddUpdate()
    {
        foreach (string file in files)
        {
            graph.Add(UpdateFolder + file, () =>
            {
                graph.Require(PackageFolder + file);
                return File.ReadAllBytes(graph.PathOf(PackageFolder + file));
            });
            yield return UpdateFolder + file;
        }
    }

    string Add(string file, Func<byte[]> make, string cacheKey = "")
    {
        graph.Add(PackageFolder + file, make, cacheKey);
        files.Add(file);
        return PackageFolder + file;
    }

    string AddText(string file, string text) => Add(file, () => Encoding.UTF8.GetBytes(text), text);

    /// <summary>
    /// Lists all files so far. A file that is unchanged since the previous release keeps its version, so it is not downloaded again.
    /// </summary>
    string AddList(string file)
    {
        string[] listed = [.. files.Order(StringComparer.Ordinal)];
        return Add(file, cacheKey: $"{settings.Version} {settings.Since} {string.Join(' ', listed)}", make: () =>
        {
            var older = settings.Since is { } list ? SourceValidator.ReadJson<Dictionary<string, ResourceInfo>>(graph, list, json) ?? [] : [];
            int released = older.Values.Select(static old => old.Version).DefaultIfEmpty().Max();
            return JsonSerializer.SerializeToUtf8Bytes(listed.ToDictionary(static name => "/" + name, name =>
            {
                var made = graph.Require(PackageFolder + name);
                if (older.TryGetValue("/" + name, out var old) && old.Md5 == made.Md5) return new ResourceInfo(made.Size, old.Version, made.Md5);
                // Installed games ask only for files of later versions.
                if (settings.Version <= released)
                    throw new SourceError(PackageSettings.File, 0, $"'version' must be higher than {released}, the last release: since then {name} has changed");
                return new ResourceInfo(made.Size, settings.Version, made.Md5);
            }), json);
        });
    }

    sealed record ResourceInfo(int Size, int Version, string Md5);
}
