namespace Client.Res;

// The installation's integer settings, stored in the info database. A missing one reads as 0.
sealed partial class ResService
{
    internal InstalledVersion Installed { get; }

    public int GetGlobalVersion() => Installed.Local;
    public void SetGlobalVersion(int version) => Installed.Local = version;
    public int GetOriginVersion() => Installed.Origin;
    public void SetOriginVersion(int version) => Installed.Origin = version;
    /// <summary>How much of the game is installed; 40 is everything.</summary>
    public int GetLocalLevel() => Installed.Level;
    public void SetLocalLevel(int level) => Installed.Level = level;
    public int GetOriginLevel() => Installed.OriginLevel;
    public void SetOriginLevel(int level) => Installed.OriginLevel = level;
    public int GetTempVersion() => Installed.Temporary;
    public void SetTempVersion(int version) => Installed.Temporary = version;

    public int getInstallNumber() => written["installed_number"];
    public void SetInstallNumber(int number)
    {
        if (number >= 0) written["installed_number"] = number;
    }

    public bool CheckFirstEnterGame() => written["first_game"] == 0;
    public void SetFirstEnterGameFlag(bool first) => written["first_game"] = first ? 0 : 1;

    /// <summary>An update has finished, so the data database no longer needs to be downloaded.</summary>
    public bool NeverDownloadSqlite() => written["never_download_sqlite"] == 1;
}
