using Client.Core;
using Scripting;
using Travix;

namespace Client.Script;

/// <summary>
/// Lists the game's script archives, packaged and downloaded, and reads scripts from them. Whenever the scripts are loaded, all
/// archives are read again in list order.
/// </summary>
public sealed partial class LuaLoader : Singleton<LuaLoader>
{
    /// <summary>The "login_mode" in which a "config.pak" is not read if it exists only as a download.</summary>
    const int ModeWithoutDownloadedConfig = 6;

    /// <summary>Names below the archives' folder, in the order of reading: the package's, then those that exist only as downloads.</summary>
    readonly List<string> pak_files = [];
    int packagedCount;
    nint mPackageAnalyserInstance;
    bool bInitFlag;

    /// <summary>Why the last load of the archives failed; null if it succeeded.</summary>
    internal string? LoadError { get; private set; }

    static string Folder => $"scriptspak/{ClientInfo.GetOsType()}/";

    /// <summary>Reads the path of the archives' key file.</summary>
    internal static void ReadSettings()
    {
        var config = LuaState.Current.Table("ConfigTable") ?? throw new KeyNotFoundException("there is no table ConfigTable");
        if (ClientInfo.TextOf(config, "lua_key_path") is { } path) Locations.LuaKeyFile = path.Trim().Replace('\\', '/');
    }

    /// <summary>Once, at the start. Reads no archive yet.</summary>
    public void Init()
    {
        JLog.Log("LuaLoader Init");
        LuaScriptMgr.CreateInstance();
        pak_files.AddRange((Ebon3DHelper.GetPakFiles(Folder) ?? []).Where(static name => name.Contains(".pak")));
        packagedCount = pak_files.Count;
        mPackageAnalyserInstance = PackageAnalyser.PackageAnalyserNew();
        InitSeed();
        LuaScriptMgr.LuaPath = ArchivePath;
        LuaScriptMgr.LuaGetBuf = GetFileBuff;
    }

    /// <summary>Reloads all archives. Stops at the first failure, so the scripts of later archives are then missing.</summary>
    public bool ReloadPak()
    {
        ClearLuaPak();
        return LoadPak();
    }

    public bool LoadPak()
    {
        bInitFlag = true;
        InitSeed(); // an update may have changed it
        return RecursivePackageFile();
    }

    public void ClearLuaPak() => PackageAnalyser.ClearLuaPak(mPackageAnalyserInstance);
    public void Start() => LuaScriptMgr.Instance.Start();
    public void FrameRegister() => LuaBinder.FrameRegister();
    public void RegisterAll() => LuaBinder.RegisterAll();

    public bool IsFileExist(string file_path) => bInitFlag && PackageAnalyser.IsFileExist(mPackageAnalyserInstance, file_path);

    /// <summary>
    /// Copies one packaged archive, or all if the path is empty, to the writable folder, where they can be read as files.
    /// </summary>
    public void ExportLuaPak(string? pak_path)
    {
        if (!string.IsNullOrEmpty(pak_path))
        {
            if (File.Exists(pak_path)) FileHelperEx.ExportFile(pak_path, needEncrypt: false);
            return;
        }
        JLog.Log("ExportLuaPak count {0}", pak_files.Count);
        foreach (string name in pak_files)
        {
            JLog.Log("ExportLuaPak file {0}", name);
            string path = Folder + name;
            Ebon3DHelper.ExportResourceFile2OtherPath(path, Exported(path), overwrite: true);
        }
    }

    /// <summary>Derives the archive key from the seed in the key file; without one it is the default. The key is never logged.</summary>
    void InitSeed()
    {
        bool hasSeed = !string.IsNullOrEmpty(Locations.LuaKeyFile) && File.Exists(Locations.Readable(Locations.LuaKeyFile));
        string seed = hasSeed ? FileHelperEx.ReadAllText(Locations.LuaKeyFile) : "";
        PackageAnalyser.SetEncryptSeed(mPackageAnalyserInstance, seed);
        ENCRYPT_SEED = ScriptArchive.KeyOf(seed);
    }

    bool RecursivePackageFile()
    {
        ReInitPakFiles();
        LoadError = pak_files.Count == 0 ? $"{Folder}: there is no script archive" : null;
        foreach (string name in pak_files)
        {
            string path = "/" + Folder + name;
            string? file = ClientInfo.Resources.GetFilePathWithVersion(path);
            JLog.Log("Load pak pakPath[{0}] wholePakPath[{1}]", path, file);
            if (Parse(path, file) is not { } error) continue;
            JLog.LogError("{0} Reaad Failed !!\n{1}", path, error);
            LoadError = $"{path[1..]}: {error}";
            return false;
        }
        return true;
    }

    /// <summary>
    /// Adds the downloaded archives to the list, except the ones that replace an archive which is there already. A file that
    /// is not recorded as downloaded does not run, and leaves the list if it was discarded since the last load.
    /// </summary>
    void ReInitPakFiles()
    {
        JLog.Log("Lualoader ReInitPakFiles");
        for (int i = pak_files.Count - 1; i >= packagedCount; i--)
            if (!IsDownloaded(pak_files[i])) pak_files.RemoveAt(i);
        string folder = Locations.Writable(Folder);
        if (!Directory.Exists(folder)) return;
        string[] files = Directory.GetFiles(folder, "*.pak", SearchOption.AllDirectories);
        Array.Sort(files, StringComparer.Ordinal);
        foreach (string file in files)
        {
            string name = Path.GetFileName(file);
            if (pak_files.Exists(listed => Path.GetFileName(listed) == name)) continue;
            if (ClientInfo.LoginMode == ModeWithoutDownloadedConfig && name.Contains("config.pak")) continue;
            string path = Path.GetRelativePath(folder, file);
            if (IsDownloaded(path)) pak_files.Add(path);
            else JLog.LogWarning("the archive {0} was not downloaded and is left out", path);
        }
    }

    static bool IsDownloaded(string name) => ClientInfo.Resources.GetDownloadedMd5("/" + Folder + name) is not null;

    /// <summary>Returns the error message, or null on success.</summary>
    string? Parse(string path, string? file)
    {
        if (file is null) return "the package's list of files does not have it";
        // A downloaded archive must still match the MD5 that was verified when it arrived.
        string? md5 = file == Locations.Writable(path) ? ClientInfo.Resources.GetDownloadedMd5(path) ?? "" : null;
        if (PackageAnalyser.ParsePackageFile(mPackageAnalyserInstance, file, out string error, md5)) return null;
        if (md5 is not null) ClientInfo.Resources.ForgetDownload(path); // the next update downloads it again
        return error;
    }

    /// <summary>The name of an archive's copy in the writable folder.</summary>
    internal static string Exported(string path) => path.Replace("scriptspak", "scriptspak_source");

    /// <summary>The script host's callback for reading a script. The host must free the buffer; the returned array is always null.</summary>
    byte[]? GetFileBuff(string file_path, out nint ptrFileBuff, out int fileLen)
    {
        if (!PackageAnalyser.GetFileBuff(mPackageAnalyserInstance, file_path, out ptrFileBuff, out fileLen))
            JLog.LogError("Read script failed {0}", file_path);
        return null;
    }

    /// <summary>The path of a script inside the archives; empty if they do not contain it.</summary>
    internal static string ArchivePath(string name)
    {
        string path = "lua_source/" + (name.EndsWith(".lua", StringComparison.Ordinal) ? name : name + ".lua");
        return Instance.IsFileExist(path) ? path : "";
    }
}
