using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using Client.Core;
using Client.Toolkit;
using EbonEngine;
using Travix;

namespace Packer;

/// <summary>
/// Builds a game from its source folder. The output has two folders: "package", which the client plays, and "update", which a server
/// offers to clients with an older package.
/// </summary>
sealed class Package
{
    const string Own = "package/", Offered = "update/";
    const string Source = ".bundle", Main = "scripts/main.lua", LocalList = "pack/rawpack/local_res.json";

    static readonly JsonSerializerOptions json = new()
    {
        WriteIndented = true,
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    readonly Workshop workshop;
    readonly PackageSettings settings;
    /// <summary>The packaged files so far, relative to the package. They go into the file lists.</summary>
    readonly List<string> files = [];

    public Package(Workshop workshop)
    {
        this.workshop = workshop;
        settings = new PackageSettings(workshop);
        if (workshop.Exists(Main)) UsualSources.Supply(workshop, settings);
    }

    /// <summary>Builds each group of outputs in turn and reports one line per group.</summary>
    public void Make(Action<string> tell)
    {
        using var stage = new Stage();   // bundles are written from the engine's own objects
        GameLayers.SetNames();
        ClientShaders.Offer();
        try
        {
            Kind("files", AddFiles);
            Kind("scripts", AddScripts);
            Kind("bundles", AddBundles);
            Kind("lists", AddLists);
            Kind("update", AddUpdate);
            workshop.RemoveOld();
            foreach (string other in workshop.List("bundles/gui/UI").Where(static file => !file.EndsWith(Source)))
                tell($"{other} is no window: the name of a layout ends in \"{Source}\".");
            if (!workshop.Exists(Main)) tell($"The game will not start: there is no {Main}, which holds the functions start and update.");
        }
        finally { workshop.Remember(); }

        void Kind(string name, Func<IEnumerable<string>> add)
        {
            int before = workshop.MadeCount;
            string[] targets = [.. add()];
            foreach (string target in targets) workshop.Need(target);
            tell($"{name,-8} {workshop.MadeCount - before} of {targets.Length} written");
        }
    }

    /// <summary>Everything in "files" is copied unchanged, except that a ".picture" recipe is rendered to a PNG file.</summary>
    IEnumerable<string> AddFiles() => workshop.List("files").Select(file => file.EndsWith(".picture")
        ? Add(Path.ChangeExtension(file["files/".Length..], ".png"), () => new PictureRecipe(workshop, new Palette(workshop)).PaintFile(file).EncodePng())
        : Add(file["files/".Length..], () => Proof.Read(workshop, file)));

    /// <summary>All scripts go into one archive.</summary>
    IEnumerable<string> AddScripts()
    {
        if (workshop.List("scripts").Length == 0) return [];
        foreach (string script in workshop.List("scripts"))
            if (!Ascii.IsValid(script)) throw new SourceError(script, 0, "the name of a script has ASCII letters only");
        return [Add($"scriptspak/{settings.Platform}/game.pak", given: settings.Key ?? "", make: () =>
        {
            uint key = ScriptArchive.KeyOf(settings.Key is { } file ? workshop.ReadText(file) : null);
            return ScriptArchive.Write(workshop.List("scripts").Select(script =>
                ("lua_source/" + script["scripts/".Length..], Proof.Read(workshop, script))), key);
        })];
    }

    /// <summary>Each ".bundle" source becomes a bundle of the same name.</summary>
    IEnumerable<string> AddBundles()
    {
        string folder = $"assetbundle/{settings.Platform}";
        var library = new BundleLibrary(workshop, Own + folder, settings.Encipher is { } app ? TextEncrypt.KeyOf(app) : 0);
        foreach (string source in workshop.List("bundles").Where(static source => source.EndsWith(Source)))
        {
            string name = source["bundles/".Length..^Source.Length];
            yield return Write(name, library.TargetOf(name)[Own.Length..], source);
        }
        foreach (var derived in ModelFolder.BundlesOf(workshop).Concat(EffectSources.BundlesOf(workshop)))
            yield return Add(library.TargetOf(derived.Name)[Own.Length..], () => library.Encipher(derived.Make(workshop, library)), $"{settings.Encipher} {derived.Fingerprint}");
        foreach (string target in AddScenes(library)) yield return target;
        if (workshop.Exists(Main))
            foreach (string list in AddDependencyLists(library, folder + "/")) yield return list;
        // The loading view's bundles go beside its script, where the client can load them before it has any file list.
        foreach (string source in workshop.List("platform").Where(static source => source.EndsWith(Source)))
            yield return Write(source[..^Source.Length], source[..^Source.Length] + BundleLibrary.Extension, source);

        string Write(string name, string target, string source) => Add(target, given: settings.Encipher ?? "",
            make: () => library.Encipher(new BundleRecipe(name, LinesOf(source), workshop, new Palette(workshop), library).Make()));
    }

    /// <summary>Each "maps/NAME.map" becomes the bundles of a 2D map. A 3D scene without an object template gets an empty one.</summary>
    IEnumerable<string> AddScenes(BundleLibrary library)
    {
        foreach (string source in workshop.List("maps").Where(static source => source.EndsWith(".map")))
        {
            var (map, fingerprint) = workshop.ReadForOutputs(source, () => new MapSource(source, LinesOf(source), workshop, library));
            foreach (var (name, assets) in new MapBundles(Path.GetFileNameWithoutExtension(source), map).All()) yield return Write(name, assets, fingerprint);
        }
        foreach (string source in workshop.List("bundles/map/scene").Where(static source => source.EndsWith(Source) && !source.EndsWith("_prefab" + Source)))
        {
            string name = source["bundles/".Length..^Source.Length] + "_prefab";
            if (!library.Has(name)) yield return Write(name, () => [GameObject.NewTemplate(Path.GetFileName(name))], "empty");
        }

        string Write(string name, Func<EngineObject[]> assets, string given) => Add(library.TargetOf(name)[Own.Length..], given: $"{settings.Encipher} {given}", make: () =>
        {
            var writer = new BundleWriter(name);
            foreach (var asset in assets()) writer.Add(asset.Name, asset);
            return library.Encipher(writer.ToArray());
        });
    }

    /// <summary>A list that the game supplies in "files" replaces the generated one.</summary>
    IEnumerable<string> AddDependencyLists(BundleLibrary library, string folder)
    {
        string[] bundles = [.. files.Where(file => file.StartsWith(folder, StringComparison.Ordinal) && file.EndsWith(BundleLibrary.Extension, StringComparison.Ordinal))
            .Select(file => file[folder.Length..^BundleLibrary.Extension.Length])];
        var lists = new DependencyLists(library, bundles);
        foreach (var (name, make) in ((string, Func<byte[]>)[])[("effect.json", lists.Effects), ("model_shader.json", lists.ModelShaders)])
        {
            string file = $"misc/{settings.Platform}/{name}";
            if (!files.Contains(file)) yield return Add(file, make, given: Workshop.Md5(Encoding.UTF8.GetBytes(string.Join('\n', bundles))));
        }
    }

    /// <summary>The top-level lines of a source, with its "include" lines expanded.</summary>
    List<SourceLine> LinesOf(string source)
    {
        var lines = new List<SourceLine>();
        foreach (var line in SourceLine.Parse(workshop.ReadText(source), source))
        {
            if (line.Key != "include") lines.Add(line);
            else if (line.Values is [var file] && workshop.Exists(file)) lines.AddRange(SourceLine.Parse(workshop.ReadText(file), file));
            else throw line.Error($"there is no file '{string.Join(' ', line.Values.ToArray())}'");
        }
        return lines;
    }

    /// <summary>The client finds only the packaged files that these lists name.</summary>
    IEnumerable<string> AddLists()
    {
        yield return AddText("version/version.txt", settings.Version.ToString());
        yield return AddText("version/level.txt", settings.Level.ToString());
        yield return AddText($"version/remote/{settings.Platform}_remain_file.json", "[]");
        yield return AddList($"version/remote/{settings.Platform}_remote_file.json");
        yield return AddList(LocalList);
    }

    /// <summary>The server offers the same files at the same paths.</summary>
    IEnumerable<string> AddUpdate()
    {
        foreach (string file in files)
        {
            workshop.Add(Offered + file, () =>
            {
                workshop.Need(Own + file);
                return File.ReadAllBytes(workshop.PathOf(Own + file));
            });
            yield return Offered + file;
        }
    }

    string Add(string file, Func<byte[]> make, string given = "")
    {
        workshop.Add(Own + file, make, given);
        files.Add(file);
        return Own + file;
    }

    string AddText(string file, string text) => Add(file, () => Encoding.UTF8.GetBytes(text), text);

    /// <summary>
    /// Lists all files so far. A file that is unchanged since the previous release keeps its version, so it is not downloaded again.
    /// </summary>
    string AddList(string file)
    {
        string[] listed = [.. files.Order(StringComparer.Ordinal)];
        return Add(file, given: $"{settings.Version} {settings.Since} {string.Join(' ', listed)}", make: () =>
        {
            var older = settings.Since is { } list ? Proof.ReadJson<Dictionary<string, ResourceInfo>>(workshop, list, json) ?? [] : [];
            return JsonSerializer.SerializeToUtf8Bytes(listed.ToDictionary(static name => "/" + name, name =>
            {
                var made = workshop.Need(Own + name);
                bool same = older.TryGetValue("/" + name, out var old) && old.Md5 == made.Md5;
                return new ResourceInfo(made.Size, same ? old!.Version : settings.Version, made.Md5);
            }), json);
        });
    }

    sealed record ResourceInfo(int Size, int Version, string Md5);
}
