using Client.Core;

namespace Client.Res;

/// <summary>
/// Tracks the installed version and location of every game resource: the writable folder, the downloaded data database or the
/// package. A file is stale if the server has a newer version, and is then downloaded before use. Main thread only, unless noted.
/// </summary>
sealed partial class ResService : Singleton<ResService>
{
    /// <summary>The prefix of bundle paths.</summary>
    public const string BundlePathHeader = "/assetbundle/android/";

    public ResService()
    {
        places = [written, stored, packaged];
        Installed = new(written);
        downloads = new(this);
        missing = new(this, downloads);
        FailedDownloads = new(this, downloads);
        ClientInfo.Resources = this;
        SQLTools.StopWriting = StopWriteDB;
    }

    /// <summary>Reopens the databases: at start-up, and whenever the update restarts.</summary>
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

    /// <summary>Call before downloading a replacement.</summary>
    public void CloseDataNetDB() => stored.Close();

    public void CloseAllDB()
    {
        written.Close();
        stored.Close();
    }

    /// <summary>Whether the downloaded data database is present and has a version.</summary>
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
