using Client.Core;

namespace Client.Res;

/// <summary>The files shipped with the program, as given by the package's file list.</summary>
sealed class GamePackage : ResourcePlace
{
    const string List = "pack/rawpack/local_res.json";
    Dictionary<string, ResService.ResInfo?> local_res_list = [];

    public override LocalResourceStatus Status => LocalResourceStatus.READ_STREAMINGASSETS;
    public IReadOnlyCollection<string> Paths => local_res_list.Keys;

    /// <summary>The list never changes while the program runs.</summary>
    public void ReadList()
    {
        if (local_res_list.Count == 0)
            local_res_list = ServerLists.Parse<Dictionary<string, ResService.ResInfo?>>(List, FileHelperEx.ReadAllTextInStreamingAsset(List)) ?? [];
    }

    public void ForgetDigests()
    {
        foreach (var info in local_res_list.Values) info?.md5 = "";
    }

    public override int VersionOf(string path) => local_res_list.GetValueOrDefault(path)?.version ?? 0;
    public override byte[]? Read(string path) => FileHelperEx.ReadAllBytesInStreamingAsset(path);
    public override string FileOf(string path) => IsScript(path) ? Locations.Writable(Exported(path)) : Locations.Packaged(path);
    public override string BundleFileOf(string path) =>
        IsScript(path) ? Locations.ReadableBundle(Exported(path)) : Locations.PackagedBundle(path);

    // Script archives are read from where they were exported to.
    static bool IsScript(string path) => path.StartsWith("/scriptspak", StringComparison.Ordinal);
    static string Exported(string path) => path.Replace("scriptspak", "scriptspak_source");
}
