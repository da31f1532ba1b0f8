using Client.Core;
using Client.Script;
using EbonEngine;

namespace Client.Toolbox;

/// <summary>General helpers for scripts.</summary>
/// <remarks>This file maps resource names to paths; the rules are in <see cref="Locations"/>.</remarks>
public partial class Util
{
    /// <summary>The program's data folder.</summary>
    public static string m_data_path { get => Locations.DataFolder; set => Locations.DataFolder = value; }
    /// <summary>The writable folder.</summary>
    public static string m_persistent_data_path { get => Locations.WritableFolder; set => Locations.WritableFolder = value; }
    /// <summary>The package's folder.</summary>
    public static string m_streaming_assets_path { get => Locations.PackageFolder; set => Locations.PackageFolder = value; }
    /// <summary>What <see cref="GetReadOnlyPathForLoadFromFile"/> puts before a name.</summary>
    public static string m_android_loadfromfile_path { get => Locations.BundleFolder; set => Locations.BundleFolder = value; }
    /// <summary>The cache folder. <see cref="GetCachePath"/> does not follow a change.</summary>
    public static string m_temporary_cache_path { get => Locations.CacheFolder; set => Locations.CacheFolder = value; }
    /// <summary>The folder of the sound bundles, "sound" unless the package sets another.</summary>
    public static string sound_path { get => Locations.SoundFolder; set => Locations.SoundFolder = value; }
    /// <summary>Has no effect.</summary>
    public static string m_lua_script_path = "";
    /// <summary>The path of the file with the script archives' key seed.</summary>
    public static string lua_key_path { get => Locations.LuaKeyFile; set => Locations.LuaKeyFile = value; }
    /// <summary>The platform folder's name as scripts set it; empty means "android".</summary>
    public static string m_Platform { get => Locations.PlatformOverride; set => Locations.PlatformOverride = value; }

    /// <summary>Initialises the folders from the engine's, at start-up.</summary>
    internal static void Initpath() => Locations.UseEngineFolders();

    /// <inheritdoc cref="Locations.Normalize"/>
    public static string NormalizePath(string path) => Locations.Normalize(path);
    /// <inheritdoc cref="Locations.WithoutSlash"/>
    public static string StripFirstSplash(string path) => Locations.WithoutSlash(path);
    /// <summary>The full path of a file in the writable folder, whether it exists or not.</summary>
    /// <param name="url">The file's path below that folder.</param>
    public static string GetWritablePath(string url) => Locations.Writable(url);
    /// <summary>The full path of a file in the package.</summary>
    /// <param name="url">Its path below the package's folder, such as "misc/loading.lua".</param>
    public static string GetReadOnlyPath(string url) => Locations.Packaged(url);
    /// <summary>
    /// A packaged bundle's path in the client, which scripts cannot open: they call SyncResLoader.LoadBundle("cube.ebon3d", nil).
    /// </summary>
    public static string GetReadOnlyPathForLoadFromFile(string url) => Locations.PackagedBundle(url);
    /// <inheritdoc cref="Locations.Readable"/>
    public static string GetReadablePath(string url) => Locations.Readable(url);

    /// <summary>The writable folder's copy if there is one, else as <see cref="GetReadOnlyPathForLoadFromFile"/>.</summary>
    public static string GetReadablePathForLoadFromFile(string url) => Locations.ReadableBundle(url);

    /// <summary>As <see cref="GetWritablePath"/>, as a URL.</summary>
    public static string GetDownWritablePath(string url) => "file:///" + GetWritablePath(url);
    /// <summary>As <see cref="GetReadOnlyPath"/>.</summary>
    public static string GetDownReadOnlyPath(string url) => GetReadOnlyPath(url);
    /// <summary>The URL of the writable folder's copy if there is one, else the path in the package.</summary>
    public static string GetDownStreamPath(string url) => Locations.IsWritten(url, out string path) ? "file:///" + path : GetReadOnlyPath(url);
    /// <summary>The full path of a file in the cache folder.</summary>
    /// <param name="url">The file's path below that folder.</param>
    public static string GetCachePath(string url) => Application.Folders.Cache + NormalizePath(url);

    /// <summary>A file's address on the update server, in its current version.</summary>
    /// <param name="version">Has no effect.</param>
    /// <param name="useBakUrl">True for the backup server.</param>
    public static string GetHTTPDownloadPath(string url, int version, bool useBakUrl) => Locations.DownloadUrl(url, useBakUrl);

    /// <inheritdoc cref="Locations.Bundle"/>
    public static string GetAssetPath(string resName) => Locations.Bundle(resName);

    /// <summary>The name of the platform's folders, "android" on a desktop too.</summary>
    public static string GetPlatForm() => Locations.Platform;
    /// <summary>As <see cref="GetPlatForm"/>.</summary>
    public static string GetOsType() => GetPlatForm();

    // Nothing here calls these two: they belong to the interface.

    internal static string GetLuaScriptPath() => m_lua_script_path.Length > 0 ? m_lua_script_path
        : throw new InvalidOperationException("load lua script failed, pls check your lua script path in platform.lua");

    /// <summary>Lets "require" find plain script files in the writable folder.</summary>
    internal static void AddSearchPath()
    {
        JLog.Log("AddSearchPath : {0}", m_persistent_data_path);
        LuaScriptMgr.Instance.AddSearchPath(m_persistent_data_path);
    }
}
