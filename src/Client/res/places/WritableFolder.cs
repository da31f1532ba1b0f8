using Client.Core;

namespace Client.Res;

/// <summary>
/// The downloaded files. The info database records each file's version, and also holds the installation's integer settings.
/// Download threads write records.
/// </summary>
sealed class WritableFolder : ResourcePlace
{
    const string InfoDatabase = "pack/rawpack/update_res.jwdb";

    ResDatabase? m_info_db;
    /// <summary>A download that finishes while the database is being reopened waits with its record. The database itself is thread-safe.</summary>
    readonly Lock databaseLocker = new();

    /// <summary>Where a download is written. Any database becomes the data database.</summary>
    public static string DestinationOf(string path) =>
        path.EndsWith("jwdb", StringComparison.Ordinal) ? DataDatabase.FilePath : Locations.Writable(path);

    public override LocalResourceStatus Status => LocalResourceStatus.READ_PERSISTENTDATA;

    /// <summary>Reopens the database. Returns false on failure.</summary>
    public bool Open()
    {
        lock (databaseLocker)
        {
            m_info_db?.Dispose();
            m_info_db = ResDatabase.OpenOrCreate(InfoDatabase);
            return m_info_db is not null;
        }
    }

    public void Close()
    {
        lock (databaseLocker)
        {
            m_info_db?.Dispose();
            m_info_db = null;
        }
    }

    // The stored version of a file says what is at its path:
    //    5    the complete file of version 5
    //   -5    nothing to read: version 5 is being written, or the program ended meanwhile
    //    0    nothing to read: the file is lost or damaged, and the next update fetches it again

    public bool RecordFile(string path, int version, string md5) => Record(path, version, md5);
    public bool BeginReplacing(string path, int version) => Record(path, -version, "");
    public bool Forget(string path) => Record(path, 0, "");
    public bool RemoveRecord(string path) => m_info_db?.Remove(path) ?? false;

    public override int VersionOf(string path) => Math.Max(m_info_db?.VersionOf(path) ?? 0, 0);
    public string Md5Of(string path) => m_info_db?.Md5Of(path) ?? "";

    public string[] ForgottenFiles => PathsWithVersion(0, 0);
    /// <summary>Includes files that are being written.</summary>
    public string[] FilesAfter(int version) => PathsWithVersion(version + 1, int.MaxValue);
    /// <summary>Includes files that are being written, and forgotten ones.</summary>
    public string[] FilesUpTo(int version) => PathsWithVersion(0, version);

    /// <summary>The sign of the stored version does not count.</summary>
    string[] PathsWithVersion(int lowest, int highest) => m_info_db?.PathsWithVersion(lowest, highest) ?? [];

    bool Record(string path, int version, string md5)
    {
        lock (databaseLocker) return m_info_db?.Record(path, version, md5) ?? false;
    }

    /// <summary>An integer setting; 0 if it was never stored.</summary>
    public int this[string key]
    {
        get => m_info_db?[key] ?? 0;
        set
        {
            JLog.Log("[KeyPath] set {0} with {1}", key, value);
            if (m_info_db is { } db) db[key] = value;
        }
    }

    public override bool Holds(string path) => File.Exists(Locations.Writable(path));
    /// <summary>
    /// True if the file exists but cannot be opened now, for example because too many files are open. That does not mean it is
    /// corrupt.
    /// </summary>
    public bool IsTemporarilyUnreadable(string path)
    {
        try
        {
            using var file = File.OpenRead(FileOf(path));
            return false;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { return Holds(path); }
    }

    /// <summary>Deciphers the file. If it is missing or cannot be read, the package's copy is read.</summary>
    public override byte[]? Read(string path) => FileHelperEx.ReadAllBytes(path);
    public override string FileOf(string path) => Locations.Writable(path);
    public override string BundleFileOf(string path) => Locations.ReadableBundle(path);
}
