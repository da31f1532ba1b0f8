using System.Collections.Concurrent;
using System.Runtime.InteropServices;

namespace Travix;

/// <summary>
/// Serves scripts out of the archives that were handed to it. Where several archives hold an entry, the one parsed last wins,
/// so that a later archive can replace single scripts of an earlier one. A handle that was never given finds nothing.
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

    /// <summary>The library's own seed: the key of archives that were written without a seed text.</summary>
    public static uint GetEnctyptSeed() => ScriptArchive.DefaultKey;

    public static nint PackageAnalyserNew()
    {
        nint analyser = Interlocked.Increment(ref lastAnalyser);
        analysers[analyser] = new Analyser();
        return analyser;
    }

    /// <summary>Sets the seed text of the archives that are parsed from now on.</summary>
    public static void SetEncryptSeed(nint analyser, string? seed)
    {
        if (analysers.TryGetValue(analyser, out var of)) of.Key = ScriptArchive.KeyOf(seed);
    }

    public static bool ParsePackageFile(nint analyser, string? path) => ParsePackageFile(analyser, path, out _);

    /// <summary>
    /// Adds the entries of an archive file. On failure nothing is added, and the cause is told. A file of another MD5 than
    /// the one given, 32 hex digits, is refused before anything in it is looked at.
    /// </summary>
    public static bool ParsePackageFile(nint analyser, string? path, out string error, string? md5 = null)
    {
        error = "";
        try
        {
            var to = analysers.GetValueOrDefault(analyser) ?? throw new ArgumentException("there is no such analyser");
            var archive = ScriptArchive.Read(path ?? throw new FileNotFoundException("no file was given"), to.Key, md5);
            foreach (var entry in archive.Entries)
                to.Entries[ScriptArchive.Stripped(entry.Name)] = (archive, entry);
            return true;
        }
        catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException or ArgumentException or NotSupportedException)
        {
            error = e.Message;
            return false;
        }
    }

    /// <summary>
    /// Reads one entry into memory that belongs to the caller, who gives it back with <see cref="FreeHGlobal"/>.
    /// False, and no memory, when there is no such entry or its data is damaged.
    /// </summary>
    public static unsafe bool GetFileBuff(nint analyser, string path, out nint buffer, out int length)
    {
        buffer = 0;
        length = 0;
        if (!analysers.TryGetValue(analyser, out var from) || !from.Entries.TryGetValue(ScriptArchive.Stripped(path), out var found))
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
        analysers.TryGetValue(analyser, out var of) && of.Entries.ContainsKey(ScriptArchive.Stripped(path));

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
