using Client.Core;
using Client.Script;
using EbonEngine;

namespace Client.Toolbox;

/// <summary>General helpers for scripts. This file maps resource names to paths; the rules are in <see cref="Locations"/>.</summary>
public partial class Util
{
    public static string m_data_path { get => Locations.DataFolder; set => Locations.DataFolder = value; }
    public static string m_persistent_data_path { get => Locations.WritableFolder; set => Locations.WritableFolder = value; }
    public static string m_streaming_assets_path { get => Locations.PackageFolder; set => Locations.PackageFolder = value; }
    public static string m_android_loadfromfile_path { get => Locations.BundleFolder; set => Locations.BundleFolder = value; }
    public static string m_temporary_cache_path { get => Locations.CacheFolder; set => Locations.CacheFolder = value; }
    public static string sound_path { get => Locations.SoundFolder; set => Locations.SoundFolder = value; }
    public static string m_lua_script_path = "";
    /// <summary>The path of the file with the script archives' key seed.</summary>
    public static string lua_key_path { get => Locations.LuaKeyFile; set => Locations.LuaKeyFile = value; }
    /// <summary>The platform folder's name as scripts set it; empty means "android".</summary>
    public static string m_Platform { get => Locations.PlatformOverride; set => Locations.PlatformOverride = value; }

    /// <summary>Initialises the folders from the engine's, at start-up.</summary>
    internal static void Initpath() => Locations.UseEngineFolders();

    public static string NormalizePath(string path) => Locations.Normalize(path);
    public static string StripFirstSplash(string path) => Locations.WithoutSlash(path);
    public static string GetWritablePath(string url) => Locations.Writable(url);
    public static string GetReadOnlyPath(string url) => Locations.Packaged(url);
    public static string GetReadOnlyPathForLoadFromFile(string url) => Locations.PackagedBundle(url);
    public static string GetReadablePath(string url) => Locations.Readable(url);

    public static string GetReadablePathForLoadFromFile(string url) => Locations.ReadableBundle(url);

    public static string GetDownWritablePath(string url) => "file:///" + GetWritablePath(url);
    public static string GetDownReadOnlyPath(string url) => GetReadOnlyPath(url);
    public static string GetDownStreamPath(string url) => Locations.IsWritten(url, out string path) ? "file:///" + path : GetReadOnlyPath(url);
    public static string GetCachePath(string url) => Application.Folders.Cache + NormalizePath(url);

    /// <summary>Always uses the server's current version; <paramref name="version"/> is ignored.</summary>
    public static string GetHTTPDownloadPath(string url, int version, bool useBakUrl) => Locations.DownloadUrl(url, useBakUrl);

    /// <summary>The bundle of that name inside the platform's folder.</summary>
    public static string GetAssetPath(string resName) => Locations.Bundle(resName);

    public static string GetPlatForm() => Locations.Platform;
    public static string GetOsType() => GetPlatForm();

    internal static string GetLuaScriptPath() => m_lua_script_path.Length > 0 ? m_lua_script_path
        : throw new InvalidOperationException("load lua script failed, pls check your lua script path in platform.lua");

    /// <summary>Lets "require" find plain script files in the writable folder.</summary>
    internal static void AddSearchPath()
    {
        JLog.Log("AddSearchPath : {0}", m_persistent_data_path);
        LuaScriptMgr.Instance.AddSearchPath(m_persistent_data_path);
    }
}
