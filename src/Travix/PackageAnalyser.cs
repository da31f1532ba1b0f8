using System.Collections.Concurrent;
using System.Runtime.InteropServices;

namespace Travix;

/// <summary>
/// Reads scripts from a set of archives. If several contain an entry, the last one parsed wins, so a later archive can override
/// single scripts. An unknown handle finds nothing.
/// </summary>
public static class PackageAnalyser
{
    sealed class Analyser
    {
        public readonly Dictionary<string, (ScriptArchive Archive, ScriptArchive.Entry Entry)> Entries = [];
        public uint Key = ScriptArchive.DefaultKey;
    }

    static readonly ConcurrentDictionary<nint, Analyser> analysers = [];
    static int lastAnalyser;

    /// <summary>The default key, for archives written without a seed.</summary>
    public static uint GetEnctyptSeed() => ScriptArchive.DefaultKey;

    public static nint PackageAnalyserNew()
    {
        nint analyser = Interlocked.Increment(ref lastAnalyser);
        analysers[analyser] = new Analyser();
        return analyser;
    }

    /// <summary>Sets the key seed for archives parsed from now on.</summary>
    public static void SetEncryptSeed(nint analyser, string? seed)
    {
        if (analysers.TryGetValue(analyser, out var of)) of.Key = ScriptArchive.KeyOf(seed);
    }

    public static bool ParsePackageFile(nint analyser, string? path) => ParsePackageFile(analyser, path, out _);

    /// <summary>
    /// Adds the entries of an archive file. On failure it adds nothing and returns the reason. If an MD5 is given (32 hex
    /// digits), a file that does not match is rejected before it is parsed.
    /// </summary>
    public static bool ParsePackageFile(nint analyser, string? path, out string error, string? md5 = null)
    {
        error = "";
        try
        {
            var to = analysers.GetValueOrDefault(analyser) ?? throw new ArgumentException("there is no such analyser");
            var archive = ScriptArchive.Read(path ?? throw new FileNotFoundException("no file was given"), to.Key, md5);
            foreach (var entry in archive.Entries)
                to.Entries[ScriptArchive.WithoutSlash(entry.Name)] = (archive, entry);
            return true;
        }
        catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException or ArgumentException or NotSupportedException)
        {
            error = e.Message;
            return false;
        }
    }

    /// <summary>
    /// Reads one entry into native memory, which the caller frees with <see cref="FreeHGlobal"/>. Returns false and no memory if
    /// the entry is missing or corrupt.
    /// </summary>
    public static unsafe bool GetFileBuff(nint analyser, string path, out nint buffer, out int length)
    {
        buffer = 0;
        length = 0;
        if (!analysers.TryGetValue(analyser, out var from) || !from.Entries.TryGetValue(ScriptArchive.WithoutSlash(path), out var found))
            return false;
        nint content = Marshal.AllocHGlobal((nint)found.Entry.Length);
        if (!found.Archive.Open(found.Entry, new Span<byte>((void*)content, (int)found.Entry.Length)))
        {
            Marshal.FreeHGlobal(content);
            return false;
        }
        buffer = content;
        length = (int)found.Entry.Length;
        return true;
    }

    public static bool IsFileExist(nint analyser, string path) =>
        analysers.TryGetValue(analyser, out var of) && of.Entries.ContainsKey(ScriptArchive.WithoutSlash(path));

    /// <summary>Removes all archives. The key is kept.</summary>
    public static bool ClearLuaPak(nint analyser)
    {
        if (!analysers.TryGetValue(analyser, out var of)) return false;
        of.Entries.Clear();
        return true;
    }

    public static bool FreeHGlobal(nint buffer)
    {
        Marshal.FreeHGlobal(buffer);
        return true;
    }
}
