/*
 * Checks which copy of a file the resource service reads when the writable folder, the data
 * database and the package each know a version of it. The highest version wins; on a tie the
 * writable folder goes before the database, and the database before the package.
 */
using Client.Core;
using Client.Res;
using Client.Tests.Core;
using static Client.Res.LocalResourceStatus;

namespace Client.Tests.Res;

public sealed class ResServiceTests : IDisposable
{
    readonly Installation client = new();
    readonly ResService service = ResService.Instance;
    public void Dispose() => client.Dispose();

    /// <summary>Versions in the writable folder's records, in the data database and in the package; 0 where the file is missing.</summary>
    [Theory]
    [InlineData(5, 5, 0, READ_PERSISTENTDATA)]
    [InlineData(0, 5, 5, READ_DATABASE_FROM_NET)]
    [InlineData(0, 4, 5, READ_STREAMINGASSETS)]
    [InlineData(3, 0, 5, READ_STREAMINGASSETS)]
    [InlineData(0, 0, 0, RESOURCE_NOT_FOUND)]
    public void A_resource_is_read_from_where_its_highest_version_lies(int written, int stored, int packaged, LocalResourceStatus place)
    {
        Installation.Put(client.Package, "pack/rawpack/local_res.json", $$"""{"/a.txt": {"size": 1, "md5": "", "version": {{packaged}} } }""");
        MakeDataDatabase("/a.txt", stored);
        service.Reset();
        service.UpdateRes("/a.txt", written, "");
        // The records hold the path with a leading slash, while the question is asked without one.
        Assert.Equal(place, service.GetLocalResourceStatus("a.txt"));
    }

    static void MakeDataDatabase(string path, int version)
    {
        // OpenOrCreateDB takes a name relative to the writable folder, so that folder is cut off
        // the full path.
        string name = ResService.DataDatabasePath[Util.m_persistent_data_path.Length..];
        Assert.True(SQLTools.OpenOrCreateDB(out var db, name, false));
        Assert.True(SQLTools.UpdatefileDataInfo(db, path, version, "", "stored"u8.ToArray()));
        SQLTools.CloseDB(db);
    }
}
