namespace EbonEngine;

/// <summary>
/// The one rule for names that others give, such as a server, an archive or a script: each leads to something below the
/// folder that it is meant for, or to nothing.
/// </summary>
public static class Paths
{
    /// <summary>
    /// The full path of a name below a folder, whether or not anything is there. Folders are separated by "/", and one at the
    /// beginning doesn't count. None for a name that leads out of the folder or that another system would read in its own way.
    /// </summary>
    public static string? Below(string folder, string name)
    {
        if (name.Contains('\\')) return null;
        string path = Path.TrimEndingDirectorySeparator(folder) + "/" + name;
        return IsBelow(folder, path) ? Path.GetFullPath(path) : null;
    }

    /// <summary>Whether a path stays below a folder once every ".." in it is followed. The folder itself doesn't.</summary>
    public static bool IsBelow(string folder, string path)
    {
        if (path.Contains('\0')) return false;
        string root = Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder));
        if (!Path.EndsInDirectorySeparator(root)) root += Path.DirectorySeparatorChar;
        string whole = Path.GetFullPath(path);
        return whole.Length > root.Length && whole.StartsWith(root, StringComparison.Ordinal);
    }
}
