using EbonEngine;

namespace Host;

/// <summary>The files below one folder, by paths with "/" between names. A path that leads out of it names nothing.</summary>
readonly struct FileTree(string root)
{
    /// <summary>Where the file is; none when there is no such file.</summary>
    public string? Find(string path) => Place(path) is { } place && File.Exists(place) ? place : null;

    public byte[]? Read(string path) => Find(path) is { } file ? File.ReadAllBytes(file) : null;

    /// <summary>The names in a folder, in alphabetical order; none when there is no such folder.</summary>
    public string[]? Names(string folder)
    {
        if (Place(folder) is not { } place || !Directory.Exists(place)) return null;
        string[] names = Directory.GetFileSystemEntries(place).Select(entry => Path.GetFileName(entry)).ToArray();
        Array.Sort(names, StringComparer.Ordinal);
        return names;
    }

    /// <summary>The paths of all files below a folder; none when there is no such folder.</summary>
    public string[]? FilesBelow(string folder)
    {
        if (Place(folder) is not { } place || !Directory.Exists(place)) return null;
        string start = root;
        return Array.ConvertAll(Directory.GetFiles(place, "*", SearchOption.AllDirectories), file => Path.GetRelativePath(start, file));
    }

    /// <summary>The target gets the whole file or keeps what it has. False when the source is missing or the target cannot be written.</summary>
    public bool Copy(string path, FileTree target, string targetPath, bool overwrite)
    {
        if (Find(path) is not { } source || target.Place(targetPath) is not { } place) return false;
        if (!overwrite && File.Exists(place)) return true;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(place)!);
            using var from = File.OpenRead(source);
            using var copy = new ReplacingFile(place);
            from.CopyTo(copy.Stream);
            copy.Commit();
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"the packed file {path} could not be copied to {targetPath}: {e.Message}");
            return false;
        }
    }

    string? Place(string path) => Paths.Below(root, path);
}
