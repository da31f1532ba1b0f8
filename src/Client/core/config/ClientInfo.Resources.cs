using Client.Res;

namespace Client.Core;

// What follows from the resources installed. The resource service keeps the numbers.
public static partial class ClientInfo
{
    const int FullLevel = 40;

    public static int localResVersion
    {
        get => ResService.Instance.GetGlobalVersion();
        set => ResService.Instance.SetGlobalVersion(value);
    }

    public static int ResLevel
    {
        get => ResService.Instance.GetLocalLevel();
        set => ResService.Instance.SetLocalLevel(value);
    }

    public static bool IsFullPackage { get => ResLevel == FullLevel; set => ResLevel = value ? FullLevel : 0; }
    public static bool IsMiniPackage => ResLevel == 1;

    /// <summary>Resources may be downloaded while the game is played: those of scenes, and all others.</summary>
    public static bool bSceneResDownload => !IsFullPackage;
    public static bool bPlayResDownload => !IsFullPackage;

    // As the configuration server is told
    public static int LevelForRequest => IsFullPackage ? ResLevel : 0;
    public static int VersionForRequest => IsFullPackage ? localResVersion : 0;
    public static int AllowDownloadSqlite =>
        ResLevel < 0 && !ResService.Instance.VerifyDataDB() && !ResService.Instance.NeverDownloadSqlite() ? 1 : 0;

    public static void SetIsFullPackage(bool full) => IsFullPackage = full;
    public static void SetResLevel(int level) => ResLevel = level;
}
