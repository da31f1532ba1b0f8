using Client.Core;
using SQLitePCL;

namespace Client.Res;

/// <summary>
/// A database of file records by normalised path, and of integer settings by key. Its statements are prepared once. Thread-safe;
/// after disposal every query returns an empty result.
/// </summary>
sealed class ResDatabase : IDisposable
{
    readonly sqlite3 db;
    readonly PreparedQuery version, md5, data, info;
    PreparedQuery? setInfo, record;

    ResDatabase(sqlite3 db)
    {
        this.db = db;
        version = new(db, "SELECT version FROM update_file_info WHERE path=?");
        md5 = new(db, "SELECT md5 FROM update_file_info WHERE path=?");
        data = new(db, "SELECT data FROM update_file_info WHERE path=?");
        info = new(db, "SELECT info_value FROM client_info WHERE info_type=?");
    }

    /// <summary>
    /// Opens or creates a database in the writable folder. It uses write-ahead logging, so the main thread does not block while a
    /// download's record is flushed. A power loss may lose the last records, but corrupts none.
    /// </summary>
    public static ResDatabase? OpenOrCreate(string name)
    {
        if (!SQLTools.OpenOrCreateDB(out var db, name, allowDeleteDB: true)) return null;
        SQLTools.ExecuteQuery(db, "PRAGMA journal_mode=WAL");
        SQLTools.ExecuteQuery(db, "PRAGMA synchronous=NORMAL");
        return new(db!)
        {
            setInfo = new(db!, "REPLACE INTO client_info(info_type,info_value) VALUES(?,?)"),
            record = new(db!, "REPLACE INTO update_file_info(path,version,md5) VALUES(?,?,?)"),
        };
    }

    /// <summary>Opens an existing database read-only.</summary>
    public static ResDatabase? Open(string path) => SQLTools.OpenDB(out var db, path) ? new(db!) : null;

    public int VersionOf(string path) => version.First(path) as int? ?? 0;
    public string Md5Of(string path) => md5.First(path) as string ?? "";
    public byte[]? DataOf(string path) => data.First(path) as byte[];
    public bool Record(string path, int version, string md5) => record?.Execute(path, version, md5) ?? false;

    /// <summary>Recorded files whose version lies in that range, whatever its sign: it is negative while the file is being written.</summary>
    public string[] PathsWithVersion(int lowest, int highest)
    {
        using var query = new PreparedQuery(db, "SELECT path FROM update_file_info WHERE abs(version) BETWEEN ? AND ?");
        return [.. query.Column(lowest, highest).OfType<string>()];
    }

    public bool Remove(string path)
    {
        using var query = new PreparedQuery(db, "DELETE FROM update_file_info WHERE path=?");
        return query.Execute(path);
    }

    public int this[string key]
    {
        get => info.First(key) as int? ?? 0;
        set => setInfo?.Execute(key, value);
    }

    public void Dispose()
    {
        foreach (var query in (PreparedQuery?[])[version, md5, data, info, setInfo, record]) query?.Dispose();
        SQLTools.CloseDB(db);
    }
}
