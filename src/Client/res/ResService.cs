using Client.Core;

namespace Client.Res;

/// <summary>
/// Knows of every resource of the game, by its path, which version is on the device and where it is read from: a file of
/// the writable folder, the downloaded data database, or the package. What the server offers in a newer version is stale
/// and is downloaded before it is used. Main thread only, unless noted.
/// </summary>
sealed partial class ResService : Singleton<ResService>
{
    /// <summary>What bundle paths begin with.</summary>
    public const string BundlePathHeader = "/assetbundle/android/";

    public ResService()
    {
        places = [written, stored, packaged];
        downloads = new(this);
        missing = new(this, downloads);
        ClientInfo.Resources = this;
        SQLTools.StopWriting = StopWriteDB;
    }

    /// <summary>Opens everything anew: at the start, and whenever the update starts over.</summary>
    public void Reset()
    {
        CloseDataNetDB();
        if (!written.Open()) JLog.LogError("open info db error");
        OpenDataNetDB();
        packaged.ReadList();
    }

    public void OpenDataNetDB()
    {
        if (stored.IsOpen) JLog.LogWarning("OpenDataNetDB\tData DB already opened.");
        else if (!stored.Open()) JLog.LogWarning("OpenDataNetDB open data db error");
    }

    /// <summary>Before a new one is downloaded in its place.</summary>
    public void CloseDataNetDB() => stored.Close();

    public void CloseAllDB()
    {
        written.Close();
        stored.Close();
    }

    /// <summary>Whether the downloaded data database holds something.</summary>
    public bool VerifyDataDB()
    {
        int version = stored["db_version"];
        JLog.Log("Data DB Info\tdb_level[{0}]\tdb_version[{1}]\tdb_sql_level[{2}]", stored["db_level"], version, stored["db_sql_level"]);
        return version > 0;
    }

    // Kept for callers; there is no writer to stop and no cache to clear.
    public void StopWriteDB() { }
    public void ClearResourceStatusCache() { }
}
