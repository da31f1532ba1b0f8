namespace EbonEngine;

/// <summary>Where the application's files lie, without a separator at the end. The host sets them before the first frame.</summary>
/// <param name="Data">The installed program.</param>
/// <param name="Writable">What must last: settings, downloads, logs.</param>
/// <param name="Package">The files that came with the program; nothing writes there.</param>
/// <param name="Cache">What the system may throw away.</param>
public sealed record Folders(string Data, string Writable, string Package, string Cache)
{
    /// <summary>The desktop's own places for a program of this name.</summary>
    public static Folders ForProduct(string name)
    {
        string data = AppContext.BaseDirectory.TrimEnd(Path.DirectorySeparatorChar);
        string user = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        string cache = Environment.GetEnvironmentVariable("XDG_CACHE_HOME") is { Length: > 0 } set ? set
            : Environment.GetFolderPath(Environment.SpecialFolder.UserProfile) is { Length: > 0 } home ? Path.Combine(home, ".cache") : Path.GetTempPath();
        return new(data, Path.Combine(user, name), Path.Combine(data, "package"), Path.Combine(cache, name));
    }
}
