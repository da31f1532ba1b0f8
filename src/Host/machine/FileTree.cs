using EbonEngine;

namespace Host;

/// <summary>
/// The files under one root folder, by "/"-separated relative paths. A path that escapes the root is treated as missing.
/// </summary>
readonly struct FileTree(string root)
{
    /// <summary>The file's full path; null if it does not exist.</summary>
    public string? Find(string path) => Place(path) is { } place && File.Exists(place) ? place : null;

    public byte[]? Read(string path) => Find(path) is { } file ? File.ReadAllBytes(file) : null;

    /// <summary>A folder's entry names in ordinal order; null if it does not exist.</summary>
    public string[]? Names(string folder)
    {
        if (Place(folder) is not { } place || !Directory.Exists(place)) return null;
        string[] names = Directory.GetFileSystemEntries(place).Select(entry => Path.GetFileName(entry)).ToArray();
        Array.Sort(names, StringComparer.Ordinal);
        return names;
    }

    /// <summary>The paths of all files under a folder, recursively; null if it does not exist.</summary>
    public string[]? FilesBelow(string folder)
    {
        if (Place(folder) is not { } place || !Directory.Exists(place)) return null;
        string start = root;
        return Array.ConvertAll(Directory.GetFiles(place, "*", SearchOption.AllDirectories), file => Path.GetRelativePath(start, file));
    }

    /// <summary>Copies a file atomically. False if the source is missing or the target cannot be written.</summary>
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
