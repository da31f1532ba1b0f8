using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Packer;

/// <summary>One built output: its digest and size, its extra cache key, and the fingerprint of each input that it read.</summary>
sealed record OutputRecord(string Md5, int Size, string CacheKey, SortedDictionary<string, string> Inputs);

/// <summary>
/// The incremental build. It records the inputs of each output and rebuilds the output only when one has changed. A build function must
/// therefore read all sources and other outputs through this class.
/// </summary>
sealed class BuildGraph
{
    const string CacheFile = "build-cache.json";

    readonly string sources, output, toolVersion;
    readonly SortedDictionary<string, (Func<byte[]> Make, string CacheKey)> rules = new(StringComparer.Ordinal);
    readonly SortedDictionary<string, OutputRecord> current = new(StringComparer.Ordinal), previous = new(StringComparer.Ordinal);
    readonly bool isSameTool;
    readonly Dictionary<string, string> fingerprints = [];
    readonly Dictionary<string, byte[]> defaults = [];
    readonly HashSet<string> used = [];
    readonly Stack<(string Target, SortedDictionary<string, string> Inputs)> inProgress = [];

    public BuildGraph(string sources, string output, string toolVersion)
    {
        this.sources = Path.GetFullPath(sources);
        this.output = Path.GetFullPath(output);
        this.toolVersion = toolVersion;
        if (!Directory.Exists(sources)) throw new SourceError(sources, 0, "there is no such folder");
        if (ReadCache() is not { Outputs: not null } cache) return;
        previous = new(cache.Outputs, StringComparer.Ordinal);
        isSameTool = cache.ToolVersion == toolVersion;
    }

    sealed record Cache(string ToolVersion, SortedDictionary<string, OutputRecord> Outputs);

    /// <summary>The name of the source folder.</summary>
    public string Name => Path.GetFileName(Path.TrimEndingDirectorySeparator(sources));

    /// <summary>The number of outputs built in this run.</summary>
    public int BuiltCount { get; private set; }

    /// <summary>Whether there is such an output. The answer is an input too.</summary>
    public bool HasRule(string target)
    {
        RecordInput("?" + target);
        return rules.ContainsKey(target);
    }
    public bool IsBuilding(string target) => inProgress.Any(other => other.Target == target);

    /// <summary>Registers the function that builds an output. It runs only when the output is required and out of date.</summary>
    /// <param name="cacheKey">Stands for inputs that the function does not read through this class. A different key forces a rebuild.</param>
    public void Add(string target, Func<byte[]> make, string cacheKey = "")
    {
        if (!rules.TryAdd(target, (make, cacheKey))) throw new SourceError(target, 0, "two sources make this file");
    }

    /// <summary>Adds a default for a source file that the game does not have. Call it before anything is built.</summary>
    public void AddDefault(string source, byte[] bytes)
    {
        if (!Has(source)) defaults.Add(source, bytes);
    }

    /// <summary>Reads a source by its path relative to the source folder, and records the dependency.</summary>
    public byte[] Read(string source)
    {
        byte[] bytes = Bytes(source);
        RecordRead(source, Md5(bytes));
        return bytes;
    }
    public string ReadText(string source)
    {
        byte[] bytes = Read(source);
        try { return new UTF8Encoding(false, true).GetString(bytes); }
        catch (DecoderFallbackException e) { throw new SourceError(source, bytes.AsSpan(0, e.Index).Count((byte)'\n') + 1, "the text is not in UTF-8"); }
    }
    public bool Exists(string source)
    {
        RecordInput(source);
        return Has(source);
    }

    /// <summary>All files in a folder of the sources and its sub-folders, sorted by path.</summary>
    public string[] List(string folder)
    {
        string[] files = Files(folder);
        RecordRead(folder + "/", Md5(files));
        return files;
    }

    /// <summary>The source files that this build has not needed. Call it after the build.</summary>
    public IEnumerable<string> UnusedSources => Directory.EnumerateFiles(sources, "*", new EnumerationOptions { RecurseSubdirectories = true })
        .Select(RelativePath).Where(source => !used.Contains(source)).Order(StringComparer.Ordinal);

    /// <summary>Builds the output if it is out of date, and records the dependency on it.</summary>
    public OutputRecord Require(string target)
    {
        var result = Update(target);
        RecordInput(">" + target);
        return result;
    }
    public string PathOf(string target) => Path.Combine(output, target);

    /// <summary>Reads a source that determines which outputs exist. Use the fingerprint of all that was read as their cache key.</summary>
    public (T Result, string Fingerprint) ReadForOutputs<T>(string source, Func<T> read)
    {
        inProgress.Push((source, new(StringComparer.Ordinal)));
        try { return (read(), Md5(Encoding.UTF8.GetBytes(string.Join('\n', inProgress.Peek().Inputs)))); }
        finally { inProgress.Pop(); }
    }

    /// <summary>Deletes outputs of earlier runs that no longer have a source.</summary>
    public void DeleteStaleOutputs()
    {
        foreach (string old in previous.Keys.Where(old => !rules.ContainsKey(old)).ToArray())
        {
            if (File.Exists(PathOf(old))) File.Delete(PathOf(old));   // its folder may have been moved away
            previous.Remove(old);
        }
    }

    /// <summary>Saves the build cache for the next run. Also called when this run has failed.</summary>
    public void SaveCache()
    {
        // Outputs of another packer version stay listed as invalid, so that the next run rebuilds or deletes them.
        foreach (var (target, old) in previous) current.TryAdd(target, isSameTool ? old : old with { Size = -1 });
        Write(new Cache(toolVersion, current));
    }

    /// <summary>Called before the first write, so that a killed run leaves no cache that describes overwritten files.</summary>
    void InvalidateCache() => Write(new Cache(ToolVersion: "", previous));

    void Write(Cache cache)
    {
        Directory.CreateDirectory(output);
        File.WriteAllText(PathOf(CacheFile), JsonSerializer.Serialize(cache));
    }

    OutputRecord Update(string target)
    {
        if (current.TryGetValue(target, out var done)) return done;
        if (IsBuilding(target)) throw new SourceError(target, 0, $"it needs itself, by way of {inProgress.Peek().Target}");
        var (make, cacheKey) = rules[target];
        if (isSameTool && previous.TryGetValue(target, out var old) && old.CacheKey == cacheKey && IsUpToDate(target, old))
            return current[target] = old;

        inProgress.Push((target, new(StringComparer.Ordinal)));
        try
        {
            byte[] bytes = make();
            if (BuiltCount++ == 0) InvalidateCache();
            string path = PathOf(target);
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllBytes(path, bytes);
            return current[target] = new OutputRecord(Md5(bytes), bytes.Length, cacheKey, inProgress.Peek().Inputs);
        }
        finally { inProgress.Pop(); }
    }

    bool IsUpToDate(string target, OutputRecord old)
    {
        if (new FileInfo(PathOf(target)) is not { Exists: true } file || file.Length != old.Size) return false;
        inProgress.Push((target, []));
        // Check sources first: a changed source may have removed or reversed a dependency on another output.
        try { return old.Inputs.OrderBy(static input => input.Key[0] == '>').All(input => Fingerprint(input.Key) == input.Value); }
        finally { inProgress.Pop(); }
    }

    void RecordInput(string input)
    {
        if (inProgress.TryPeek(out var building)) building.Inputs[input] = Fingerprint(input);
    }

    /// <summary>If the source has been saved since this run first looked at it, what is built from it now is out of date in the next run.</summary>
    void RecordRead(string input, string fingerprint)
    {
        if (!fingerprints.TryAdd(input, fingerprint) && fingerprints[input] != fingerprint) fingerprints[input] = "saved during the build";
        RecordInput(input);
    }

    /// <summary>An input is a file, a folder (with a trailing slash), another output (with a leading ">") or whether that exists ("?").</summary>
    string Fingerprint(string input)
    {
        if (input[0] == '?') return rules.ContainsKey(input[1..]) ? "exists" : "";
        if (input[0] == '>') return rules.ContainsKey(input[1..]) && !IsBuilding(input[1..]) ? Update(input[1..]).Md5 : "";
        if (fingerprints.TryGetValue(input, out string? known)) return known;
        return fingerprints[input] =
            input.EndsWith('/') ? Md5(Files(input[..^1]))
            : Has(input) ? Md5(Bytes(input))
            : "";
    }

    bool Has(string source) => defaults.ContainsKey(source) || File.Exists(Path.Combine(sources, source));
    byte[] Bytes(string source)
    {
        used.Add(source);
        return defaults.GetValueOrDefault(source) ?? File.ReadAllBytes(Path.Combine(sources, source));
    }

    string[] Files(string folder)
    {
        string path = Path.Combine(sources, folder);
        bool holdsOutput = (output + "/").StartsWith(path + "/", StringComparison.Ordinal);
        if (holdsOutput) throw new SourceError(folder, 0, "the output lies in this folder, and would be packed into itself");
        var own = Directory.Exists(path) ? Directory.EnumerateFiles(path, "*", SearchOption.AllDirectories) : [];
        return [.. own.Select(RelativePath)
            .Where(static file => !file.Contains("/."))   // such as an editor's settings
            .Concat(defaults.Keys.Where(source => source.StartsWith(folder + "/", StringComparison.Ordinal)))
            .Order(StringComparer.Ordinal)];
    }

    string RelativePath(string file) => Path.GetRelativePath(sources, file).Replace('\\', '/');

    /// <summary>Null on the first run, or when the cache file is damaged.</summary>
    Cache? ReadCache()
    {
        try { return JsonSerializer.Deserialize<Cache>(File.ReadAllText(PathOf(CacheFile))); }
        catch (Exception e) when (e is IOException or JsonException) { return null; }
    }

    static string Md5(string[] files) => Md5(Encoding.UTF8.GetBytes(string.Join('\n', files)));
    public static string Md5(byte[] bytes) => Convert.ToHexStringLower(MD5.HashData(bytes));
}
