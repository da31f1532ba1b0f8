using EbonEngine;

namespace Host;

/// <summary>
/// The files under one root folder, by "/"-separated relative paths. A path that escapes the root is treated as missing.
/// </summary>
readonly struct FileTree(string root)
{
    /// <summary>The file's full path; null if it does not exist.</summary>
    public string? Find(string path) => Resolve(path) is { } fullPath && File.Exists(fullPath) ? fullPath : null;

    public byte[]? Read(string path) => Find(path) is { } file ? File.ReadAllBytes(file) : null;

    /// <summary>A folder's entry names in ordinal order; null if it does not exist.</summary>
    public string[]? Names(string folder)
    {
        if (Resolve(folder) is not { } fullPath || !Directory.Exists(fullPath)) return null;
        string[] names = Directory.GetFileSystemEntries(fullPath).Select(entry => Path.GetFileName(entry)).ToArray();
        Array.Sort(names, StringComparer.Ordinal);
        return names;
    }

    /// <summary>The paths of all files under a folder, recursively; null if it does not exist.</summary>
    public string[]? FilesBelow(string folder)
    {
        if (Resolve(folder) is not { } fullPath || !Directory.Exists(fullPath)) return null;
        string start = root;
        return Array.ConvertAll(Directory.GetFiles(fullPath, "*", SearchOption.AllDirectories), file => Path.GetRelativePath(start, file));
    }

    /// <summary>
    /// Copies a file atomically. False if the source is missing or the target cannot be written. A target that is there and may not be
    /// overwritten counts as copied.
    /// </summary>
    public bool Copy(string path, FileTree target, string targetPath, bool overwrite)
    {
        if (Find(path) is not { } source || target.Resolve(targetPath) is not { } fullPath) return false;
        if (!overwrite && File.Exists(fullPath)) return true;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(fullPath)!);
            using var from = File.OpenRead(source);
            using var copy = new ReplacingFile(fullPath);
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

    string? Resolve(string path) => Paths.Below(root, path);
}
