using Client.Core;
using Client.Platform;
using Travix;

namespace Client.Script;

/// <summary>
/// Keeps the list of the game's script archives, those of the package and those that an update brought, and serves
/// scripts out of them. All archives are read anew, in the order of the list, whenever the scripts are loaded.
/// </summary>
public sealed partial class LuaLoader : Singleton<LuaLoader>
{
    /// <summary>By their names below the archives' folder. Names are only ever added.</summary>
    readonly List<string> pak_files = [];
    nint mPackageAnalyserInstance;
    bool bInitFlag;

    /// <summary>
    /// The MD5 that the list of resources names for a downloaded archive, by its path such as "/scriptspak/android/a.pak";
    /// none for one that it doesn't know. Set by whoever keeps that list. What no list vouches for does not run.
    /// </summary>
    internal static Func<string, string?>? ExpectedMd5 { get; set; }

    static string Folder => $"scriptspak/{ClientInfo.GetOsType()}/";

    /// <summary>Once, at the start. Reads no archive yet.</summary>
    public void Init()
    {
        JLog.Log("LuaLoader Init");
        LuaScriptMgr.CreateInstance();
        pak_files.AddRange((Ebon3DHelper.GetPakFiles(Folder) ?? []).Where(static name => name.Contains(".pak")));
        mPackageAnalyserInstance = PackageAnalyser.PackageAnalyserNew();
        InitSeed();
        LuaScriptMgr.LuaPath = Util.LuaPath;
        LuaScriptMgr.LuaGetBuf = GetFileBuff;
    }

    /// <summary>Reads all archives anew. The first that fails ends that, and the scripts of those after it are missing.</summary>
    public bool ReloadPak()
    {
        ClearLuaPak();
        return LoadPak();
    }

    public bool LoadPak()
    {
        bInitFlag = true;
        return RecursivePackageFile();
    }

    public void ClearLuaPak() => PackageAnalyser.ClearLuaPak(mPackageAnalyserInstance);
    public void Start() => LuaScriptMgr.Instance.Start();
    public void FrameRegister() => LuaBinder.FrameRegister();
    public void RegisterAll() => LuaBinder.RegisterAll();

    public bool IsFileExist(string file_path) => bInitFlag && PackageAnalyser.IsFileExist(mPackageAnalyserInstance, file_path);

    /// <summary>Copies the package's archives to where they can be read as files: all of them, or one.</summary>
    public void ExportLuaPak(string? pak_path)
    {
        if (!string.IsNullOrEmpty(pak_path))
        {
            if (File.Exists(pak_path)) FileHelperEx.ExportFile(pak_path, false);
            return;
        }
        JLog.Log("ExportLuaPak count {0}", pak_files.Count);
        foreach (string name in pak_files)
        {
            JLog.Log("ExportLuaPak file {0}", name);
            string path = Folder + name;
            Ebon3DHelper.ExportResourceFile2OtherPath(path, Exported(path), true);
        }
    }

    /// <summary>The archives' key comes from the seed text in the package's key file. It never shows in the log.</summary>
    void InitSeed()
    {
        if (string.IsNullOrEmpty(Util.lua_key_path) || !File.Exists(Util.GetReadablePath(Util.lua_key_path))) return;
        string seed = FileHelperEx.ReadAllText(Util.lua_key_path);
        PackageAnalyser.SetEncryptSeed(mPackageAnalyserInstance, seed);
        ENCRYPT_SEED = ScriptArchive.KeyOf(seed);
    }

    bool RecursivePackageFile()
    {
        ReInitPakFiles();
        foreach (string name in pak_files)
        {
            string path = "/" + Folder + name;
            string? file = FindArchive(path);
            JLog.Log("Load pak pakPath[{0}] wholePakPath[{1}]", path, file);
            if (Parse(path, file) is not { } error) continue;
            JLog.LogError("{0} Reaad Failed !!\n{1}", path, error);
            return false;
        }
        return true;
    }

    /// <summary>Adds the downloaded archives to the list, except the ones that replace an archive which is there already.</summary>
    void ReInitPakFiles()
    {
        JLog.Log("Lualoader ReInitPakFiles");
        string folder = Util.GetWritablePath(Folder);
        if (!Directory.Exists(folder)) return;
        string[] files = Directory.GetFiles(folder, "*.pak", SearchOption.AllDirectories);
        Array.Sort(files, StringComparer.Ordinal);
        foreach (string file in files)
        {
            string name = Path.GetFileName(file);
            if (pak_files.Exists(listed => Path.GetFileName(listed) == name)) continue;
            if (ClientInfo.LoginMode == 6 && name.Contains("config.pak")) continue;
            pak_files.Add(Path.GetRelativePath(folder, file));
        }
    }

    /// <summary>What went wrong, if anything did.</summary>
    string? Parse(string path, string? file)
    {
        bool downloaded = file is not null && file == Util.GetWritablePath(path);
        string? md5 = downloaded ? ExpectedMd5?.Invoke(path) : null;
        if (downloaded && string.IsNullOrEmpty(md5)) return "no list names the MD5 of this downloaded archive";
        return PackageAnalyser.ParsePackageFile(mPackageAnalyserInstance, file, out string error, md5) ? null : error;
    }

    /// <summary>The downloaded copy, else the one that was exported from the package.</summary>
    static string? FindArchive(string path) =>
        Array.Find([Util.GetWritablePath(path), Util.GetWritablePath(Exported(path))], File.Exists);

    static string Exported(string path) => path.Replace("scriptspak", "scriptspak_source");

    /// <summary>The script host's way to a script's bytes, which then belong to it.</summary>
    byte[]? GetFileBuff(string file_path, out nint ptrFileBuff, out int fileLen)
    {
        if (!PackageAnalyser.GetFileBuff(mPackageAnalyserInstance, file_path, out ptrFileBuff, out fileLen))
            JLog.LogError("Read script failed {0}", file_path);
        return null;
    }
}
