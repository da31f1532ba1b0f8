/*
 * Serves versions, bytes and integer settings from one read-only database that Open attaches and
 * Close releases; while none is attached, lookups give 0 or null, so the inherited Holds is false.
 */
using Client.Core;

namespace Client.Res;

/// <summary>Resource files stored in a single downloaded database.</summary>
sealed class DataDatabase : ResourcePlace
{
    ResDatabase? m_data_db_from_net;

    /// <summary>
    /// WritableFolder.DestinationOf sends any path ending in "jwdb" here, whatever its own name.
    /// </summary>
    public static string FilePath => Locations.Writable(ROTEncrypt.Encode($"pack/dbpack/{Locations.Platform}_data_res.jwdb"));

    public override LocalResourceStatus Status => LocalResourceStatus.READ_DATABASE_FROM_NET;
    public bool IsOpen => m_data_db_from_net is not null;

    public bool Open()
    {
        m_data_db_from_net = ResDatabase.Open(FilePath);
        return IsOpen;
    }

    public void Close()
    {
        m_data_db_from_net?.Dispose();
        // IsOpen tests only for null, so a disposed database must not stay in the field.
        m_data_db_from_net = null;
    }

    public override int VersionOf(string path) => m_data_db_from_net?.VersionOf(path) ?? 0;
    public override byte[]? Read(string path) => m_data_db_from_net?.DataOf(Locations.Normalize(path));

    /// <summary>An integer from the database's info table; 0 if missing.</summary>
    public int this[string key] => m_data_db_from_net?[key] ?? 0;
}
