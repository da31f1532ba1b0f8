using Client.Core;

namespace Client.Res;

// The installation's integer settings, stored in the info database. A missing one reads as 0.
sealed partial class ResService
{
    int m_temp_version = int.MinValue;

    /// <summary>The version of the installed resources; that of the package until an update has stored another.</summary>
    public int GetGlobalVersion() => Get("local_version") is not 0 and var stored ? stored
        : int.TryParse(FileHelperEx.ReadAllTextInStreamingAsset("version/version.txt"), out int packaged) ? packaged : 0;
    public void SetGlobalVersion(int version) => Set("local_version", version);

    public int GetOriginVersion() => Get("origin_version");
    public void SetOriginVersion(int version) => Set("origin_version", version);

    /// <summary>The version that an unfinished update was loading.</summary>
    public int GetTempVersion() => m_temp_version = Get("tmp_version");
    public void SetTempVersion(int version)
    {
        if (version == m_temp_version) return;
        m_temp_version = version;
        Set("tmp_version", version);
    }

    /// <summary>The version that the latest update began to install, whether it finished or not.</summary>
    internal int TargetVersion { get => Get("target_version"); set => Set("target_version", value); }

    public int getInstallNumber() => Get("installed_number");
    public void SetInstallNumber(int number)
    {
        if (number >= 0) Set("installed_number", number);
    }

    public int GetOriginLevel() => Get("origin_level");
    public void SetOriginLevel(int level) => Set("origin_level", level);

    /// <summary>How much of the game is installed; 40 is everything.</summary>
    public int GetLocalLevel() => Get("local_level");
    public void SetLocalLevel(int level) => Set("local_level", level);

    public bool CheckFirstEnterGame() => Get("first_game") == 0;
    public void SetFirstEnterGameFlag(bool first) => Set("first_game", first ? 0 : 1);

    /// <summary>An update has finished, so the data database no longer needs to be downloaded.</summary>
    public bool NeverDownloadSqlite() => Get("never_download_sqlite") == 1;

    int Get(string key) => written[key];

    void Set(string key, int value)
    {
        JLog.Log("[KeyPath] set {0} with {1}", key, value);
        written[key] = value;
    }
}
