namespace Client.Core;

/// <summary>What the resource service keeps about the installation. It hands itself over when it is made.</summary>
interface IInstalledResources
{
    int Version { get; set; }
    int Level { get; set; }
    /// <summary>The data database is worth its download.</summary>
    bool LacksDatabase { get; }

    /// <summary>The newest local copy of a resource; null when there is none.</summary>
    string? GetFilePathWithVersion(string path);
    /// <summary>The MD5 recorded for a downloaded file; null when it was not downloaded.</summary>
    string? GetDownloadedMd5(string path);
    void ForgetDownload(string path);
}

// What follows from the resources installed.
public static partial class ClientInfo
{
    const int FullLevel = 40;

    internal static IInstalledResources Resources
    {
        get => field ?? throw new InvalidOperationException("there is no resource service yet");
        set;
    }

    public static int localResVersion { get => Resources.Version; set => Resources.Version = value; }
    public static int ResLevel { get => Resources.Level; set => Resources.Level = value; }

    public static bool IsFullPackage { get => ResLevel == FullLevel; set => ResLevel = value ? FullLevel : 0; }
    public static bool IsMiniPackage => ResLevel == 1;

    /// <summary>Resources may be downloaded while the game is played: those of scenes, and all others.</summary>
    public static bool bSceneResDownload => !IsFullPackage;
    public static bool bPlayResDownload => !IsFullPackage;

    // As the configuration server is told
    public static int LevelForRequest => IsFullPackage ? ResLevel : 0;
    public static int VersionForRequest => IsFullPackage ? localResVersion : 0;
    public static int AllowDownloadSqlite => ResLevel < 0 && Resources.LacksDatabase ? 1 : 0;

    public static void SetIsFullPackage(bool full) => IsFullPackage = full;
    public static void SetResLevel(int level) => ResLevel = level;
}
