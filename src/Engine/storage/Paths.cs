namespace EbonEngine;

/// <summary>
/// Guards against path traversal in untrusted names from servers, archives and scripts: a name resolves inside its folder or not
/// at all.
/// </summary>
public static class Paths
{
    /// <summary>
    /// The full path of a name inside a folder, whether or not it exists. The separator is "/", and a leading one is ignored.
    /// Null if the name escapes the folder or contains a backslash or a NUL character.
    /// </summary>
    public static string? Below(string folder, string name)
    {
        if (name.Contains('\\')) return null;
        string path = Path.TrimEndingDirectorySeparator(folder) + "/" + name;
        return IsBelow(folder, path) ? Path.GetFullPath(path) : null;
    }

    /// <summary>Whether a path is inside a folder after resolving "..". False for the folder itself.</summary>
    public static bool IsBelow(string folder, string path)
    {
        if (path.Contains('\0')) return false;
        string root = Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder));
        if (!Path.EndsInDirectorySeparator(root)) root += Path.DirectorySeparatorChar;
        string whole = Path.GetFullPath(path);
        return whole.Length > root.Length && whole.StartsWith(root, StringComparison.Ordinal);
    }
}
