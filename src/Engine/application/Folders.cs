namespace EbonEngine;

/// <summary>The application's folders, without a trailing separator. The host sets them before the first frame.</summary>
/// <param name="Data">The installed program.</param>
/// <param name="Writable">Persistent files: settings, downloads, logs.</param>
/// <param name="Package">The read-only files shipped with the program.</param>
/// <param name="Cache">Files that the system may delete.</param>
public sealed record Folders(string Data, string Writable, string Package, string Cache)
{
    /// <summary>The desktop's standard locations for a program of this name.</summary>
    public static Folders ForProduct(string name)
    {
        string data = AppContext.BaseDirectory.TrimEnd(Path.DirectorySeparatorChar);
        string user = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        string cache = Environment.GetEnvironmentVariable("XDG_CACHE_HOME") is { Length: > 0 } set ? set
            : Environment.GetFolderPath(Environment.SpecialFolder.UserProfile) is { Length: > 0 } home ? Path.Combine(home, ".cache") : Path.GetTempPath();
        return new(data, Path.Combine(user, name), Path.Combine(data, "package"), Path.Combine(cache, name));
    }
}
