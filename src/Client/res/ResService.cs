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
    const string InfoDatabase = "pack/rawpack/update_res.jwdb";

    /// <summary>What was written into the writable folder, and the client's numbers.</summary>
    ResDatabase? m_info_db;
    /// <summary>Whole files, downloaded at once.</summary>
    ResDatabase? m_data_db_from_net;
    /// <summary>Held while the info database changes hands: a download may finish at that moment.</summary>
    readonly Lock databaseLocker = new();

    /// <summary>The file of the downloaded data database.</summary>
    internal static string DataDatabasePath =>
        Util.GetWritablePath(ROTEncrypt.Encode($"pack/dbpack/{Util.GetOsType()}_data_res.jwdb"));

    /// <summary>Opens everything anew: at the start, and whenever the update starts over.</summary>
    public void Reset()
    {
        lock (databaseLocker)
        {
            CloseAllDB();
            m_info_db = ResDatabase.OpenOrCreate(InfoDatabase);
        }
        if (m_info_db is null) JLog.LogError("open info db error");
        OpenDataNetDB();
        if (local_res_list.Count == 0) local_res_list = ReadPackageList();
    }

    public void OpenDataNetDB()
    {
        if (m_data_db_from_net is not null)
        {
            JLog.LogWarning("OpenDataNetDB\tData DB already opened.");
            return;
        }
        m_data_db_from_net = ResDatabase.Open(DataDatabasePath);
        if (m_data_db_from_net is null) JLog.LogWarning("OpenDataNetDB open data db error");
    }

    /// <summary>Before a new one is downloaded in its place.</summary>
    public void CloseDataNetDB()
    {
        m_data_db_from_net?.Dispose();
        m_data_db_from_net = null;
    }

    public void CloseAllDB()
    {
        lock (databaseLocker)
        {
            m_info_db?.Dispose();
            m_info_db = null;
        }
        CloseDataNetDB();
    }

    /// <summary>Whether the downloaded data database holds something.</summary>
    public bool VerifyDataDB()
    {
        int version = m_data_db_from_net?["db_version"] ?? 0;
        JLog.Log("Data DB Info\tdb_level[{0}]\tdb_version[{1}]\tdb_sql_level[{2}]",
            m_data_db_from_net?["db_level"] ?? 0, version, m_data_db_from_net?["db_sql_level"] ?? 0);
        return version > 0;
    }

    // Kept for callers; there is no writer to stop and no cache to clear.
    public void StopWriteDB() { }
    public void ClearResourceStatusCache() { }
}
