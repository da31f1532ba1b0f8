using EbonEngine;
using SQLitePCL;
using static Client.Core.SQLite3;

namespace Client.Core;

public static partial class SQLTools
{
    const SQLiteOpenFlags shared = SQLiteOpenFlags.FullMutex | SQLiteOpenFlags.SharedCache;

    /// <summary>The busy timeout: milliseconds that a statement waits while another connection locks the database.</summary>
    internal static int busyTimeoutMilliseconds = 5_000;

    /// <summary>Opens an existing database read-only, and checks its integrity.</summary>
    public static bool OpenDB(out sqlite3? db, string dbPath)
    {
        db = null;
        if (!File.Exists(dbPath)) JLog.LogWarning("database not exist.\tdbPath[{0}]", dbPath);
        else if (Open(out db, dbPath, SQLiteOpenFlags.ReadOnly) != Result.OK) JLog.LogError("database exist but open error.\tdbPath[{0}]", dbPath);
        else if (PassesIntegrityCheck(ref db, dbPath, out _)) return true;
        return false;
    }

    /// <summary>
    /// Opens a database in the writable folder, or creates it with the client's two tables. If <paramref name="allowDeleteDB"/>
    /// is set, a corrupt database is renamed to ".broken" and recreated, once.
    /// </summary>
    public static bool OpenOrCreateDB(out sqlite3? db, string dbFileName, bool allowDeleteDB)
    {
        if (Paths.Below(Locations.WritableFolder, dbFileName) is not { } dbPath)
        {
            JLog.LogError("{0} is not a database in the writable folder", dbFileName);
            db = null;
            return false;
        }
        return OpenOrCreate(out db, dbFileName, dbPath, out bool damaged)
            || damaged && allowDeleteDB && SetAside(dbPath) && OpenOrCreate(out db, dbFileName, dbPath, out _);
    }

    public static void CloseDB(sqlite3? db)
    {
        if (db is null || db.IsInvalid) return;
        var result = (Result)raw.sqlite3_close(db);
        if (result != Result.OK) JLog.LogWarning("close database file error: ({0})", result);
    }

    public static bool DBIntegrityCheck(sqlite3? db) => Passes(db, "integrity_check");
    public static bool DBQuickCheck(sqlite3? db) => Passes(db, "quick_check");

    /// <summary>Turns on write-ahead logging without synchronous writes: later commits survive a process crash, but not a power loss.</summary>
    public static void SetDBSyncModeOff(sqlite3? db)
    {
        if (ExecuteQuery(db, "PRAGMA synchronous;") is not { Rows: [var setting, ..] } || setting["synchronous"] is not (int and not 0)) return;
        ExecuteQuery(db, "PRAGMA synchronous=OFF;");
        ExecuteQuery(db, "PRAGMA journal_mode=WAL;");
    }

    static bool OpenOrCreate(out sqlite3? db, string name, string dbPath, out bool damaged)
    {
        db = null;
        damaged = false;
        bool existed = File.Exists(dbPath);
        if (!existed && !MakeFolder(dbPath)) return false;
        if (existed && HasUnknownWriteVersion(dbPath))
        {
            JLog.LogError("database open success but not valid.\tdbPath[{0}]", dbPath);
            damaged = true;
            return false;
        }
        var opened = Open(out db, dbPath, SQLiteOpenFlags.ReadWrite | (existed ? 0 : SQLiteOpenFlags.Create));
        if (opened != Result.OK)
        {
            JLog.LogError(existed ? "database open error.\tdbPath[{0}]" : "create database error.\tdbPath[{0}]", dbPath);
            damaged = existed && IsCorruption(opened);
            return false;
        }
        // Write-ahead logging then needs no shared-memory file, for which a full disk has no room. No other process uses these databases.
        ExecuteQuery(db, "PRAGMA locking_mode=EXCLUSIVE");
        if (!existed && !CreateTables(ref db, name)) return false;
        // An interrupted creation can leave a database without tables.
        return PassesIntegrityCheck(ref db, dbPath, out damaged) && (!existed || HasTables(db) || CreateTables(ref db, name));
    }

    static Result Open(out sqlite3? db, string dbPath, SQLiteOpenFlags flags)
    {
        var result = (Result)raw.sqlite3_open_v2(dbPath, out db, (int)(flags | shared), null);
        if (result == Result.OK) raw.sqlite3_busy_timeout(db, busyTimeoutMilliseconds);
        else Drop(ref db);
        return result;
    }

    /// <summary>
    /// Busy, out-of-memory and too-many-files results do not mean corruption. The generic Error does: SQLite returns it for a
    /// header with an unknown format.
    /// </summary>
    static bool IsCorruption(Result result) => result is Result.Corrupt or Result.NonDBFile or Result.Error;

    /// <summary>Whether the header has an unknown write version, which makes SQLite treat the file as read-only.</summary>
    static bool HasUnknownWriteVersion(string dbPath)
    {
        const int writeVersionOffset = 18, latest = 2;
        try
        {
            using var file = new FileStream(dbPath, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
            file.Position = writeVersionOffset;
            return file.ReadByte() > latest;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return false; // opening the database reports the error
        }
    }

    static void Drop(ref sqlite3? db)
    {
        CloseDB(db);
        db = null;
    }

    static bool PassesIntegrityCheck(ref sqlite3? db, string dbPath, out bool damaged)
    {
        damaged = false;
        if (DBIntegrityCheck(db)) return true;
        var cause = (Result)raw.sqlite3_errcode(db);
        damaged = IsCorruption(cause) || cause is Result.OK or Result.Row or Result.Done; // the check completed and found errors
        JLog.LogError(damaged ? "database open success but not valid.\tdbPath[{0}]" : "database cannot be read now ({1}).\tdbPath[{0}]", dbPath, cause);
        Drop(ref db);
        return false;
    }

    static bool Passes(sqlite3? db, string check) => ExecuteQuery(db, $"PRAGMA {check};") is { Rows: [var row, ..] } && row[check] is "ok";
    static bool HasTables(sqlite3? db) => ExecuteQuery(db, "SELECT 1 FROM sqlite_master LIMIT 1") is { Rows.Count: > 0 };

    static bool CreateTables(ref sqlite3? db, string name)
    {
        if (CreateBasicDbInfo(db!) == Result.OK) return true;
        JLog.LogError("Create Table for database {0} error ({1})", name, GetErrmsg(db!));
        Drop(ref db);
        return false;
    }

    static bool MakeFolder(string dbPath)
    {
        try
        {
            FileHelperEx.MakeFolderOf(dbPath);
            return true;
        }
        catch (Exception e)
        {
            JLog.Log("[KeyPath] OpenOrCreateDB create directory error\tWritablePath[{0}]\tdbPath[{1}]\terror[{2}]",
                Locations.WritableFolder, dbPath, e.Message);
            return false;
        }
    }

    static bool SetAside(string dbPath)
    {
        JLog.Log("backup the broken database and try create one.");
        try
        {
            MoveWithSideFiles(dbPath, dbPath + ".broken");
            return true;
        }
        catch (Exception e)
        {
            JLog.LogError("backup database failed,try delete it.\terror[{0}]", e.Message);
        }
        try
        {
            foreach (string side in sideFiles) File.Delete(dbPath + side);
            File.Delete(dbPath);
            return true;
        }
        catch (Exception e)
        {
            JLog.LogError("delete database failed.\terror[{0}]", e.Message);
            return false;
        }
    }

    /// <summary>SQLite's journal files. Left behind, they would be replayed into a new database of the same name.</summary>
    static readonly string[] sideFiles = ["-journal", "-wal", "-shm"];

    /// <summary>Moves the database last: if this is interrupted, the next start finds the corrupt file and resumes.</summary>
    static void MoveWithSideFiles(string dbPath, string backupDBPath)
    {
        if (File.Exists(backupDBPath))
        {
            JLog.Log("backup database already exist, delete it first.\tbackupDBPath[{0}]", backupDBPath);
            foreach (string side in sideFiles) File.Delete(backupDBPath + side);
            File.Delete(backupDBPath);
        }
        foreach (string side in sideFiles)
            if (File.Exists(dbPath + side)) File.Move(dbPath + side, backupDBPath + side, overwrite: true);
        File.Move(dbPath, backupDBPath);
    }
}
