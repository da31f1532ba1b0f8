namespace EbonEngine;

/// <summary>
/// An open <c>.ebon3d</c> file. It references its assets weakly: an asset in use outlives the bundle, and an unused one is freed,
/// with its GPU resources, by the next <see cref="CollectUnused"/>. One file may be open several times.
/// </summary>
public sealed class AssetBundle : EngineObject
{
    /// <summary>The maximum length of a chain of asset references.</summary>
    internal const int MaxLinkDepth = 32;

    [ThreadStatic] static int depth;

    readonly BundleFile file;
    readonly Dictionary<(string Name, string Kind), int> indices = [];
    readonly WeakReference<EngineObject>?[] loaded;

    AssetBundle(BundleFile file)
    {
        this.file = file;
        Name = file.Name;
        loaded = new WeakReference<EngineObject>?[file.Entries.Length];
        for (int i = 0; i < file.Entries.Length; i++) indices.TryAdd((file.Entries[i].Name, file.Entries[i].Kind), i);
        Engine.Current.Bundles.Add(this);
    }

    /// <summary>Throws <see cref="InvalidDataException"/>, naming file and cause, when the contents are damaged.</summary>
    public static AssetBundle Open(string path) => new(new BundleFile(path));
    /// <param name="source">The name to use in error messages.</param>
    public static AssetBundle Open(ReadOnlyMemory<byte> file, string source) => new(new BundleFile(file, source));

    /// <summary>The request has an error when the file is missing or damaged.</summary>
    public static Request<AssetBundle> OpenInBackground(string path) => InBackground(() => new BundleFile(path));
    /// <summary>As for a path, from a file that is in memory.</summary>
    /// <param name="source">The name to use in error messages.</param>
    public static Request<AssetBundle> OpenInBackground(ReadOnlyMemory<byte> file, string source) => InBackground(() => new BundleFile(file, source));
    /// <param name="decipher">Runs on a worker thread. Returns the decrypted contents, or null for a file that is not encrypted.</param>
    public static Request<AssetBundle> OpenInBackground(string path, Func<byte[]?> decipher) =>
        InBackground(() => decipher() is { } contents ? new BundleFile(contents, path) : new BundleFile(path));
    static Request<AssetBundle> InBackground(Func<BundleFile> open) => new(() => { var file = open(); return () => new AssetBundle(file); });

    public IReadOnlyList<AssetEntry> Entries => file.Entries;
    /// <summary>Empty for a bundle without scenes.</summary>
    public string[] ScenePaths => [.. file.Entries.Where(static entry => entry.Kind == "scene").Select(static entry => entry.Name)];

    /// <summary>The names of the bundles that this one references directly.</summary>
    public string[] Dependencies => [.. file.Links.Select(static link => link.Bundle).OfType<string>().Distinct()];

    /// <summary>Of any type.</summary>
    public bool Contains(string name) => Find(name, typeof(EngineObject)) >= 0;

    /// <summary>The bundle's first asset; null for an empty bundle.</summary>
    public EngineObject? Main => loaded.Length == 0 ? null : LoadAt(0);

    /// <summary>The first asset of that name and type, or null. It is loaded by the first call and then shared.</summary>
    public EngineObject? Load(string name, Type type) => Find(name, type) is >= 0 and var at ? LoadAt(at) : null;
    /// <summary>The first asset of that name, whatever its type, or null. It is loaded by the first call and then shared.</summary>
    public EngineObject? Load(string name) => Load(name, typeof(EngineObject));
    public T? Load<T>(string name) where T : EngineObject => Load(name, typeof(T)) as T;
    /// <summary>All assets, in the order of <see cref="Entries"/>.</summary>
    public EngineObject[] LoadAll() => [.. Enumerable.Range(0, loaded.Length).Select(LoadAt)];

    /// <summary>
    /// As <see cref="Load(string, Type)"/>, without holding up the frame. The request's result is null if there is no such asset.
    /// </summary>
    public Request<EngineObject> LoadInBackground(string name, Type type)
    {
        int at = Find(name, type);
        return new(() =>
        {
            if (at < 0) return static () => null;
            return Prepare(at);
        });
    }

    /// <summary>As <see cref="LoadAll"/>, without holding up the frame.</summary>
    public Request<EngineObject[]> LoadAllInBackground() => new(() =>
    {
        var last = Enumerable.Range(0, loaded.Length).Select(Prepare).ToArray();
        return () => [.. last.Select(static load => load())];
    });

    /// <summary>Closes the file, and destroys the loaded assets unless they are to be kept.</summary>
    public void Close(bool keepLoaded)
    {
        if (!keepLoaded)
            foreach (var reference in loaded)
                if (reference is not null && reference.TryGetTarget(out var asset)) DestroyNow(asset);
        DestroyNow(this);
    }

    /// <summary>
    /// Starts freeing unreferenced assets, without blocking. <see cref="EngineObject.DestroyNow"/> frees a single asset
    /// immediately; its bundle loads it again on the next request.
    /// </summary>
    public static void CollectUnused() => GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);

    internal override void End()
    {
        Engine.Current.Bundles.Remove(this);
        file.Dispose();
    }

    /// <summary>Resolves a reference number written by <see cref="BundleWriter.LinkTo"/>.</summary>
    internal EngineObject? Linked(int number)
    {
        if (number == 0) return null;
        if (number < 0 || number > file.Links.Length) throw new InvalidDataException($"{file.Source}: there is no link {number}.");
        var link = file.Links[number - 1];
        if (link.Bundle is null) return indices.TryGetValue((link.Name, link.Kind), out int at) ? LoadAt(at) : null;
        foreach (var bundle in Engine.Current.Bundles)
            if (bundle.Name == link.Bundle && bundle.indices.TryGetValue((link.Name, link.Kind), out int index)) return bundle.LoadAt(index);
        // Shaders outlive their bundle, which a game closes once it has loaded them all.
        if (link.Kind == "shader" && Shader.Find(link.Name) is { } shader) return shader;
        Log.Warning($"{Name} refers to {link.Kind} {link.Name} of {link.Bundle}, which is not open.");
        return null;
    }

    internal T? Linked<T>(BoundedReader from) where T : EngineObject => Linked(from.Count(0)) as T;

    internal AssetAddress? AddressOf(EngineObject asset)
    {
        for (int i = 0; i < loaded.Length; i++)
            if (loaded[i] is { } reference && reference.TryGetTarget(out var own) && ReferenceEquals(own, asset))
                return new AssetAddress(Name, file.Entries[i].Name, file.Entries[i].Kind);
        return null;
    }

    int Find(string name, Type type)
    {
        int first = -1;
        // Also a type below the kind's: all data assets are of one kind, and only reading one shows its class.
        foreach (var kind in AssetKind.All)
            if ((type.IsAssignableFrom(kind.Type) || kind.Type.IsAssignableFrom(type))
                && indices.TryGetValue((name, kind.Name), out int at) && (first < 0 || at < first)) first = at;
        return first;
    }

    EngineObject LoadAt(int at) => Loaded(at) ?? Keep(at, Read(at, file.Read(file.Entries[at])));

    /// <summary>Does the thread-safe part of a load and returns the remainder, which must run on the main thread.</summary>
    Func<EngineObject> Prepare(int at)
    {
        var bytes = file.Read(file.Entries[at]);
        if (!KindAt(at).AnyThread) return () => Loaded(at) ?? Keep(at, Read(at, bytes));
        var asset = Read(at, bytes);
        return () => Loaded(at) ?? Keep(at, asset);
    }

    EngineObject? Loaded(int at) => loaded[at] is { } reference && reference.TryGetTarget(out var asset) ? asset.OrNull() : null;

    EngineObject Keep(int at, EngineObject asset)
    {
        loaded[at] = new WeakReference<EngineObject>(asset);
        return asset;
    }

    AssetKind KindAt(int at) => Array.Find(AssetKind.All, kind => kind.Name == file.Entries[at].Kind)
        ?? throw new InvalidDataException($"{file.Source}: {file.Entries[at].Name} has the unknown asset kind {file.Entries[at].Kind}.");

    EngineObject Read(int at, BoundedReader bytes)
    {
        if (depth == MaxLinkDepth) throw bytes.Damaged("its references are a circle");
        depth++;
        try { return KindAt(at).Read(file.Entries[at].Name, bytes, this); }
        catch (Exception e) when (e is ArgumentException or FormatException) { throw new InvalidDataException($"{bytes.Source}: {e.Message}", e); }
        finally { depth--; }
    }
}
