using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Packer;

/// <summary>What came of one output, and what it was made from, by name and fingerprint.</summary>
sealed record Made(string Md5, int Size, string Given, SortedDictionary<string, string> From);

/// <summary>
/// Makes output files from sources and remembers what each was made from, so that only what has changed is made again.
/// Whoever makes an output reads everything through here, other outputs included.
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

    /// <param name="tool">Changes with every version of the packer; outputs of another version are made again.</param>
    public Workshop(string sources, string output, string tool)
    {
        (this.sources, this.output, this.tool) = (Path.GetFullPath(sources), Path.GetFullPath(output), tool);
        if (!Directory.Exists(sources)) throw new SourceError(sources, 0, "there is no such folder");
        if (ReadMemory() is { Made: not null } memory) (before, sameTool) = (new(memory.Made, StringComparer.Ordinal), memory.Tool == tool);
    }

    sealed record Memory(string Tool, SortedDictionary<string, Made> Made);

    /// <summary>That of the folder of sources.</summary>
    public string Name => Path.GetFileName(Path.TrimEndingDirectorySeparator(sources));

    /// <summary>How many outputs have been made in this run.</summary>
    public int MadeCount { get; private set; }

    public bool Makes(string target) => makers.ContainsKey(target);
    public bool IsMaking(string target) => underWay.Any(other => other.Target == target);

    /// <summary>Tells how to make an output. Nothing happens before somebody needs it.</summary>
    /// <param name="given">What the maker knows without reading it through here. With something else given the output is made again.</param>
    public void Add(string target, Func<byte[]> make, string given = "")
    {
        if (!makers.TryAdd(target, (make, given))) throw new SourceError(target, 0, "two sources make this file");
    }

    /// <summary>Stands in for a source, unless there is such a file. Before anything is made.</summary>
    public void Supply(string source, byte[] bytes)
    {
        if (!Has(source)) supplied.Add(source, bytes);
    }

    /// <summary>The bytes of a source, by its path below the folder of sources.</summary>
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

    /// <summary>All files below a folder of the sources, in the order of their names.</summary>
    public string[] List(string folder)
    {
        Note(folder + "/");
        return Files(folder);
    }

    /// <summary>An output's size and MD5, and its place on the disk. Made first when it isn't up to date.</summary>
    public Made Need(string target)
    {
        var result = Bring(target);
        Note(">" + target);
        return result;
    }
    public string PathOf(string target) => Path.Combine(output, target);

    /// <summary>For sources that decide which outputs there are: each of those outputs is to be given the fingerprint of all that was read.</summary>
    public (T Result, string Fingerprint) ReadForOutputs<T>(string source, Func<T> read)
    {
        underWay.Push((source, new(StringComparer.Ordinal)));
        try { return (read(), Md5(Encoding.UTF8.GetBytes(string.Join('\n', underWay.Peek().From)))); }
        finally { underWay.Pop(); }
    }

    /// <summary>Removes outputs that no source makes any more.</summary>
    public void RemoveOld()
    {
        foreach (string old in before.Keys.Where(old => !makers.ContainsKey(old)).ToArray())
        {
            File.Delete(PathOf(old));
            before.Remove(old);
        }
    }

    /// <summary>Keeps what is known about every output for the next run, also when this one ended early.</summary>
    public void Remember()
    {
        // What another version of the packer has made lies there still, to be made again or removed.
        foreach (var (target, old) in before) made.TryAdd(target, sameTool ? old : old with { Size = -1 });
        Write(new Memory(tool, made));
    }

    /// <summary>Before the first output is written: a run that is killed must not leave a memory that vouches for what it has replaced.</summary>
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
        // Other outputs come last: a source that has changed may no longer need them, and they may need this one now.
        try { return old.From.OrderBy(static input => input.Key[0] == '>').All(input => Fingerprint(input.Key) == input.Value); }
        finally { underWay.Pop(); }
    }

    void Note(string input)
    {
        if (underWay.TryPeek(out var current)) current.From[input] = Fingerprint(input);
    }

    /// <summary>Inputs are files, folders (ending in a slash) and other outputs (after a ">").</summary>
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

    /// <summary>None on the first run, or when the file makes no sense.</summary>
    Memory? ReadMemory()
    {
        try { return JsonSerializer.Deserialize<Memory>(File.ReadAllText(PathOf(MemoryFile))); }
        catch (Exception e) when (e is IOException or JsonException) { return null; }
    }

    public static string Md5(byte[] bytes) => Convert.ToHexStringLower(MD5.HashData(bytes));
}
