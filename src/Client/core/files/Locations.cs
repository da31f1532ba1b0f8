using EbonEngine;

namespace Client.Core;

/// <summary>
/// Maps relative resource names ("/"-separated) to paths in the writable folder or the package. It does not check them for
/// traversal: code that writes must.
/// </summary>
static class Locations
{
    // Initially the engine's folders. Scripts may override them.
    public static string DataFolder = "", WritableFolder = "", PackageFolder = "", CacheFolder = "";
    /// <summary>The path prefix for opening bundles inside the package.</summary>
    public static string BundleFolder = "";
    /// <summary>The folder of the sound bundles.</summary>
    public static string SoundFolder = "sound";
    /// <summary>The path of the file with the script archives' key seed.</summary>
    public static string LuaKeyFile = "";
    /// <summary>The platform folder's name as scripts set it; empty for the default.</summary>
    public static string PlatformOverride = "";

    public static string Platform => PlatformOverride.Length == 0 ? "android" : PlatformOverride;

    /// <summary>Resets the folders to the engine's, and drops the name map loaded from the old ones.</summary>
    public static void UseEngineFolders()
    {
        var folders = Application.Folders;
        DataFolder = folders.Data;
        WritableFolder = folders.Writable;
        PackageFolder = folders.Package;
        CacheFolder = folders.Cache;
        BundleFolder = DataFolder + "!assets";
        NameMap.Forget();
    }

    /// <summary>Adds a leading "/" if there is none, and replaces each "//" with "/" in a single pass.</summary>
    public static string Normalize(string name) => (name.StartsWith('/') ? name : "/" + name).Replace("//", "/");

    /// <summary>Removes one leading "/", and replaces each "//" with "/" in a single pass.</summary>
    public static string WithoutSlash(string name) => (name.StartsWith('/') ? name[1..] : name).Replace("//", "/");

    public static string Writable(string name) => WritableFolder + Normalize(name);

    /// <summary>The full path of a file or folder that a script names: a relative path is below the writable folder.</summary>
    public static string Full(string path) => Path.Combine(WritableFolder, path);

    public static string Packaged(string name)
    {
        string packed = NameMap.HandlePath(name, out bool isNewPath), path = PackageFolder + Normalize(packed);
        if (isNewPath && !File.Exists(path)) JLog.LogError("找不到混淆后的资源路径 {0}，原路径为 {1}", packed, name);
        return path;
    }

    public static string PackagedBundle(string name) => BundleFolder + Normalize(NameMap.HandlePath(name, out _));

    /// <summary>The writable folder's copy if there is one, else the package's.</summary>
    public static string Readable(string name) => IsWritten(name, out string path) ? path : Packaged(name);

    public static string ReadableBundle(string name) => IsWritten(name, out string path) ? path : PackagedBundle(name);

    /// <summary>
    /// The resource name of a bundle: "/assetbundle/android/gui/UI/bag.ebon3d" for "gui/UI/bag.ebon3d". It ignores
    /// <c>Util.m_Platform</c>.
    /// </summary>
    public static string Bundle(string name) => $"/assetbundle/{ClientInfo.GetOsType()}/{name}";

    /// <summary>
    /// The URL of a resource in the server's current version. The path keeps its leading "/", so the URL contains "//".
    /// </summary>
    public static string DownloadUrl(string name, bool useBackup)
    {
        string? root = useBackup ? ClientInfo.resRootBak : ClientInfo.resRoot;
        int version = ClientInfo.remoteResVersion;
        string path = string.Join('/', Normalize(name).Split('/').Select(Uri.EscapeDataString));
        return ClientInfo.bOpenUrlRewrite
            ? $"{root}/mobileclient_version_{version}/{path}?v={version}"
            : $"{root}/{path}?v={version}";
    }

    public static bool IsWritten(string name, out string path) => File.Exists(path = Writable(name));

    /// <summary>
    /// Converts a bundle path to a file path. On a phone "!assets" points into the package archive; here the package is a folder.
    /// </summary>
    public static string FileOfBundle(string path) =>
        path.StartsWith(BundleFolder, StringComparison.Ordinal) ? PackageFolder + path[BundleFolder.Length..] : path;
}
