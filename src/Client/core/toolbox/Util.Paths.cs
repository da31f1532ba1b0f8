using Client.Script;
using EbonEngine;

namespace Client.Core;

/// <summary>
/// The scripts' toolbox. This part turns relative resource names, with "/" between folders, into places: the writable
/// folder, the package or the resource server. It composes texts only: whether something may be written there is tested
/// where it is written.
/// </summary>
public partial class Util
{
    public static string m_data_path = "";
    public static string m_persistent_data_path = "";
    public static string m_streaming_assets_path = "";
    /// <summary>The form of path under which bundles are opened inside the package.</summary>
    public static string m_android_loadfromfile_path = "";
    public static string m_temporary_cache_path = "";
    public static string m_lua_script_path = "";
    /// <summary>The folder of the sound bundles.</summary>
    public static string sound_path = "sound";
    /// <summary>Where the script archives' seed file lies.</summary>
    public static string lua_key_path = "";
    /// <summary>The platform folder's name as scripts set it; empty means "android".</summary>
    public static string m_Platform = "";

    /// <summary>Takes over the engine's folders, at the start. The map of changed names belongs to them.</summary>
    internal static void Initpath()
    {
        m_data_path = Application.Folders.Data;
        m_persistent_data_path = Application.Folders.Writable;
        m_streaming_assets_path = Application.Folders.Package;
        m_android_loadfromfile_path = m_data_path + "!assets";
        m_temporary_cache_path = Application.Folders.Cache;
        (resConfuseDirMap, isCheckConfuse, isConfuse) = (null, false, false);
    }

    /// <summary>Begins with "/", and every "//" has become "/" in one pass.</summary>
    public static string NormalizePath(string path) => (path.StartsWith('/') ? path : "/" + path).Replace("//", "/");

    /// <summary>Without one leading "/", and every "//" has become "/" in one pass.</summary>
    public static string StripFirstSplash(string path) => (path.StartsWith('/') ? path[1..] : path).Replace("//", "/");

    public static string GetWritablePath(string url) => m_persistent_data_path + NormalizePath(url);

    public static string GetReadOnlyPath(string url)
    {
        string name = HandlePath(url, out bool isNewPath);
        string path = m_streaming_assets_path + NormalizePath(name);
        if (isNewPath && !File.Exists(path)) JLog.LogError("找不到混淆后的资源路径 {0}，原路径为 {1}", name, url);
        return path;
    }

    public static string GetReadOnlyPathForLoadFromFile(string url) =>
        m_android_loadfromfile_path + NormalizePath(HandlePath(url, out _));

    /// <summary>
    /// The file behind a path for opening bundles. On a phone the package is one file, which "!assets" leads into; here it
    /// is a folder.
    /// </summary>
    internal static string FindInPackage(string path) =>
        path.StartsWith(m_android_loadfromfile_path, StringComparison.Ordinal)
            ? m_streaming_assets_path + path[m_android_loadfromfile_path.Length..] : path;

    public static string GetReadablePath(string url) => IsWritten(url, out string path) ? path : GetReadOnlyPath(url);

    public static string GetReadablePathForLoadFromFile(string url) =>
        IsWritten(url, out string path) ? path : GetReadOnlyPathForLoadFromFile(url);

    public static string GetDownWritablePath(string url) => "file:///" + GetWritablePath(url);
    public static string GetDownReadOnlyPath(string url) => GetReadOnlyPath(url);
    public static string GetDownStreamPath(string url) => IsWritten(url, out string path) ? "file:///" + path : GetReadOnlyPath(url);
    public static string GetCachePath(string url) => Application.Folders.Cache + NormalizePath(url);

    /// <summary>
    /// The address of a resource in the server's current version, whatever version is asked for.
    /// The path keeps its leading "/", so "//" stands before it.
    /// </summary>
    public static string GetHTTPDownloadPath(string url, int version, bool useBakUrl)
    {
        string? root = useBakUrl ? ClientInfo.resRootBak : ClientInfo.resRoot;
        int current = ClientInfo.remoteResVersion;
        string path = NormalizePath(url);
        return ClientInfo.bOpenUrlRewrite
            ? $"{root}/mobileclient_version_{current}/{path}?v={current}"
            : $"{root}/{path}?v={current}";
    }

    /// <summary>The bundle of that name inside the platform's folder.</summary>
    public static string GetAssetPath(string resName) => $"/assetbundle/{ClientInfo.GetOsType()}/{resName}";

    public static string GetPlatForm() => m_Platform.Length == 0 ? "android" : m_Platform;
    public static string GetOsType() => GetPlatForm();

    internal static string GetLuaScriptPath() => m_lua_script_path.Length > 0 ? m_lua_script_path
        : throw new InvalidOperationException("load lua script failed, pls check your lua script path in platform.lua");

    /// <summary>Lets "require" find plain script files in the writable folder.</summary>
    internal static void AddSearchPath()
    {
        JLog.Log("AddSearchPath : {0}", m_persistent_data_path);
        LuaScriptMgr.Instance.AddSearchPath(m_persistent_data_path);
    }

    static bool IsWritten(string url, out string path) => File.Exists(path = GetWritablePath(url));
}
