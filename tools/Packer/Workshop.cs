using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Packer;

/// <summary>One built output: its digest and size, its extra cache key, and the fingerprint of each input that it read.</summary>
sealed record Made(string Md5, int Size, string Given, SortedDictionary<string, string> From);

/// <summary>
/// The incremental build. It records the inputs of each output and rebuilds the output only when one has changed. A build function must
/// therefore read all sources and other outputs through this class.
/// </summary>
sealed class Workshop
{
    const string MemoryFile = "made.json";

    readonly string sources, output, tool;
    readonly SortedDictionary<string, (Func<byte[]> Make, string Given)> makers = new(StringComparer.Ordinal);
    readonly SortedDictionary<string, Made> made = new(StringComparer.Ordinal), before = new(StringComparer.Ordinal);
    readonly bool sameTool;
    readonly Dictionary<string, string> fingerprints = [];
    readonly Dictionary<string, byte[]> supplied = [];
    readonly Stack<(string Target, SortedDictionary<string, string> From)> underWay = [];

    public Workshop(string sources, string output, string tool)
    {
        (this.sources, this.output, this.tool) = (Path.GetFullPath(sources), Path.GetFullPath(output), tool);
        if (!Directory.Exists(sources)) throw new SourceError(sources, 0, "there is no such folder");
        if (ReadMemory() is { Made: not null } memory) (before, sameTool) = (new(memory.Made, StringComparer.Ordinal), memory.Tool == tool);
    }

    sealed record Memory(string Tool, SortedDictionary<string, Made> Made);

    /// <summary>The name of the source folder.</summary>
    public string Name => Path.GetFileName(Path.TrimEndingDirectorySeparator(sources));

    /// <summary>The number of outputs built in this run.</summary>
    public int MadeCount { get; private set; }

    public bool Makes(string target) => makers.ContainsKey(target);
    public bool IsMaking(string target) => underWay.Any(other => other.Target == target);

    /// <summary>Registers the function that builds an output. It runs only when the output is required and out of date.</summary>
    /// <param name="given">Stands for inputs that the function does not read through this class. A different key forces a rebuild.</param>
    public void Add(string target, Func<byte[]> make, string given = "")
    {
        if (!makers.TryAdd(target, (make, given))) throw new SourceError(target, 0, "two sources make this file");
    }

    /// <summary>Adds a default for a source file that the game does not have. Call it before anything is built.</summary>
    public void Supply(string source, byte[] bytes)
    {
        if (!Has(source)) supplied.Add(source, bytes);
    }

    /// <summary>Reads a source by its path relative to the source folder, and records the dependency.</summary>
    public byte[] Read(string source)
    {
        Note(source);
        return Bytes(source);
    }
    public string ReadText(string source)
    {
        byte[] bytes = Read(source);
        try { return new UTF8Encoding(false, true).GetString(bytes); }
        catch (DecoderFallbackException e) { throw new SourceError(source, bytes.AsSpan(0, e.Index).Count((byte)'\n') + 1, "the text is not in UTF-8"); }
    }
    public bool Exists(string source)
    {
        Note(source);
        return Has(source);
    }

    /// <summary>All files in a folder of the sources and its sub-folders, sorted by path.</summary>
    public string[] List(string folder)
    {
        Note(folder + "/");
        return Files(folder);
    }

    /// <summary>Builds the output if it is out of date, and records the dependency on it.</summary>
    public Made Need(string target)
    {
        var result = Bring(target);
        Note(">" + target);
        return result;
    }
    public string PathOf(string target) => Path.Combine(output, target);

    /// <summary>Reads a source that determines which outputs exist. Use the fingerprint of all that was read as their cache key.</summary>
    public (T Result, string Fingerprint) ReadForOutputs<T>(string source, Func<T> read)
    {
        underWay.Push((source, new(StringComparer.Ordinal)));
        try { return (read(), Md5(Encoding.UTF8.GetBytes(string.Join('\n', underWay.Peek().From)))); }
        finally { underWay.Pop(); }
    }

    /// <summary>Deletes outputs of earlier runs that no longer have a source.</summary>
    public void RemoveOld()
    {
        foreach (string old in before.Keys.Where(old => !makers.ContainsKey(old)).ToArray())
        {
            File.Delete(PathOf(old));
            before.Remove(old);
        }
    }

    /// <summary>Saves the build cache for the next run. Also called when this run has failed.</summary>
    public void Remember()
    {
        // Outputs of another packer version stay listed as invalid, so that the next run rebuilds or deletes them.
        foreach (var (target, old) in before) made.TryAdd(target, sameTool ? old : old with { Size = -1 });
        Write(new Memory(tool, made));
    }

    /// <summary>Called before the first write, so that a killed run leaves no cache that describes overwritten files.</summary>
    void Distrust() => Write(new Memory(Tool: "", before));

    void Write(Memory memory)
    {
        Directory.CreateDirectory(output);
        File.WriteAllText(PathOf(MemoryFile), JsonSerializer.Serialize(memory));
    }

    Made Bring(string target)
    {
        if (made.TryGetValue(target, out var done)) return done;
        if (IsMaking(target)) throw new SourceError(target, 0, $"it needs itself, by way of {underWay.Peek().Target}");
        var (make, given) = makers[target];
        if (sameTool && before.TryGetValue(target, out var old) && old.Given == given && Unchanged(target, old))
            return made[target] = old;

        underWay.Push((target, new(StringComparer.Ordinal)));
        try
        {
            byte[] bytes = make();
            if (MadeCount++ == 0) Distrust();
            string path = PathOf(target);
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllBytes(path, bytes);
            return made[target] = new Made(Md5(bytes), bytes.Length, given, underWay.Peek().From);
        }
        finally { underWay.Pop(); }
    }

    bool Unchanged(string target, Made old)
    {
        if (new FileInfo(PathOf(target)) is not { Exists: true } file || file.Length != old.Size) return false;
        underWay.Push((target, []));
        // Check sources first: a changed source may have removed or reversed a dependency on another output.
        try { return old.From.OrderBy(static input => input.Key[0] == '>').All(input => Fingerprint(input.Key) == input.Value); }
        finally { underWay.Pop(); }
    }

    void Note(string input)
    {
        if (underWay.TryPeek(out var current)) current.From[input] = Fingerprint(input);
    }

    /// <summary>An input is a file, a folder (with a trailing slash) or another output (with a leading ">").</summary>
    string Fingerprint(string input)
    {
        if (input[0] == '>') return makers.ContainsKey(input[1..]) && !IsMaking(input[1..]) ? Bring(input[1..]).Md5 : "";
        if (fingerprints.TryGetValue(input, out string? known)) return known;
        return fingerprints[input] =
            input.EndsWith('/') ? Md5(Encoding.UTF8.GetBytes(string.Join('\n', Files(input[..^1]))))
            : Has(input) ? Md5(Bytes(input))
            : "";
    }

    bool Has(string source) => supplied.ContainsKey(source) || File.Exists(Path.Combine(sources, source));
    byte[] Bytes(string source) => supplied.GetValueOrDefault(source) ?? File.ReadAllBytes(Path.Combine(sources, source));

    string[] Files(string folder)
    {
        string path = Path.Combine(sources, folder);
        bool holdsOutput = (output + "/").StartsWith(path + "/", StringComparison.Ordinal);
        if (holdsOutput) throw new SourceError(folder, 0, "the output lies in this folder, and would be packed into itself");
        var own = Directory.Exists(path) ? Directory.EnumerateFiles(path, "*", SearchOption.AllDirectories) : [];
        return [.. own.Select(file => Path.GetRelativePath(sources, file).Replace('\\', '/'))
            .Where(static file => !Path.GetFileName(file).StartsWith('.'))
            .Concat(supplied.Keys.Where(source => source.StartsWith(folder + "/", StringComparison.Ordinal)))
            .Order(StringComparer.Ordinal)];
    }

    /// <summary>Null on the first run, or when the cache file is damaged.</summary>
    Memory? ReadMemory()
    {
        try { return JsonSerializer.Deserialize<Memory>(File.ReadAllText(PathOf(MemoryFile))); }
        catch (Exception e) when (e is IOException or JsonException) { return null; }
    }

    public static string Md5(byte[] bytes) => Convert.ToHexStringLower(MD5.HashData(bytes));
}
