namespace Client.Core;

/// <summary>The installation state that the resource service keeps. The service registers itself when it is created.</summary>
interface IInstalledResources
{
    int Version { get; set; }
    int Level { get; set; }
    /// <summary>The data database is missing and should be downloaded.</summary>
    bool LacksDatabase { get; }

    /// <summary>The newest local copy of a resource; null when there is none.</summary>
    string? GetFilePathWithVersion(string path);
    /// <summary>The MD5 recorded for a downloaded file; null when it was not downloaded.</summary>
    string? GetDownloadedMd5(string path);
    void ForgetDownload(string path);
}

// Values derived from the installed resources.
public static partial class ClientInfo
{
    /// <summary>The level of a package that has all files.</summary>
    internal const int FullLevel = 40;

    internal static IInstalledResources Resources
    {
        get => field ?? throw new InvalidOperationException("there is no resource service yet");
        set;
    }

    public static int localResVersion { get => Resources.Version; set => Resources.Version = value; }
    public static int ResLevel { get => Resources.Level; set => Resources.Level = value; }

    public static bool IsFullPackage { get => ResLevel == FullLevel; set => ResLevel = value ? FullLevel : 0; }
    /// <summary>Not the opposite of <see cref="IsFullPackage"/>: a package that lacks files may also have another level, such as 0.</summary>
    public static bool IsMiniPackage => ResLevel == 1;

    /// <summary>Whether scene resources may be downloaded during play. The next property covers all other resources.</summary>
    public static bool bSceneResDownload => !IsFullPackage;
    public static bool bPlayResDownload => !IsFullPackage;

    // Values sent to the configuration server
    public static int LevelForRequest => IsFullPackage ? ResLevel : 0;
    public static int VersionForRequest => IsFullPackage ? localResVersion : 0;
    /// <summary>Only a package or a script sets a level below 0.</summary>
    public static int AllowDownloadSqlite => ResLevel < 0 && Resources.LacksDatabase ? 1 : 0;

    public static void SetIsFullPackage(bool full) => IsFullPackage = full;
    public static void SetResLevel(int level) => ResLevel = level;
}
