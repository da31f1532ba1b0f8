using Client.Core;
using Client.Script;

namespace Client.Res;

/// <summary>The files shipped with the program, as given by the package's file list.</summary>
sealed class GamePackage : ResourcePlace
{
    const string List = "pack/rawpack/local_res.json";
    Dictionary<string, ResService.ResInfo?> local_res_list = [];
    bool hasDigests;

    public override LocalResourceStatus Status => LocalResourceStatus.READ_STREAMINGASSETS;
    public IReadOnlyCollection<string> Paths => local_res_list.Keys;

    /// <summary>The list never changes while the program runs.</summary>
    public void ReadList()
    {
        if (hasDigests && local_res_list.Count > 0) return;
        local_res_list = ServerLists.Parse<Dictionary<string, ResService.ResInfo?>>(List, FileHelperEx.ReadAllTextInStreamingAsset(List)) ?? [];
        hasDigests = true;
    }

    /// <summary>Frees their memory. The next update reads them again.</summary>
    public void ForgetDigests()
    {
        foreach (var info in local_res_list.Values) info?.md5 = "";
        hasDigests = false;
    }

    public string? Md5Of(string path)
    {
        if (!hasDigests) ReadList();
        return local_res_list.GetValueOrDefault(path)?.md5;
    }

    public override int VersionOf(string path) => local_res_list.GetValueOrDefault(path)?.version ?? 0;
    public override byte[]? Read(string path) => FileHelperEx.ReadAllBytesInStreamingAsset(path);
    public override string FileOf(string path) => ExportedCopyOf(path) ?? Locations.Packaged(path);
    public override string BundleFileOf(string path) => ExportedCopyOf(path) ?? Locations.PackagedBundle(path);

    /// <summary>
    /// On a phone packaged files cannot be opened, so script archives are read from their exported copies. Null if there is none, or if
    /// it is another program's: the disk may have been full when this one was installed.
    /// </summary>
    static string? ExportedCopyOf(string path)
    {
        if (!path.StartsWith("/scriptspak", StringComparison.Ordinal)) return null;
        string copy = Locations.Writable(LuaLoader.Exported(path)), original = Locations.Packaged(path);
        return File.Exists(copy) && (!File.Exists(original) || HaveSameContent(copy, original)) ? copy : null;
    }

    static bool HaveSameContent(string one, string other) =>
        new FileInfo(one).Length == new FileInfo(other).Length && File.ReadAllBytes(one).AsSpan().SequenceEqual(File.ReadAllBytes(other));
}
