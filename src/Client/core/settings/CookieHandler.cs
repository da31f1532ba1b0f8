using Scripting;

namespace Client.Core;

/// <summary>Binds the global Lua table "Cookies", loads settings files into it and saves its tables.</summary>
sealed partial class CookieHandler
{
    /// <summary>Frames between autosave passes, and the maximum number of files per pass.</summary>
    const int AutoSaveFrames = 3600, AutoSaveFiles = 5;

    readonly nint m_lua_state;
    readonly string m_cookie_path = Path.Combine(Locations.Writable(""), Define.COOKIE_FILE_PATH);
    /// <summary>Pending autosaves: the table path that is saved to each file.</summary>
    readonly OrderedDictionary<string, string?> m_auto_cookietask = [];
    /// <summary>Files that could not be opened when they were loaded.</summary>
    readonly HashSet<string> unread = [];
    int m_auto_time = AutoSaveFrames;

    public CookieHandler(nint m_lua_state)
    {
        this.m_lua_state = m_lua_state;
        BindRoot(m_lua_state);
    }

    public string CookiePath => m_cookie_path;

    /// <summary>
    /// Loads a file into "Cookies", after all saves of it that were requested before. If there is no readable file, the table of
    /// that name starts empty.
    /// </summary>
    public void Create(string name, string? folder)
    {
        name = name.ToLowerInvariant();
        RestoreRoot(m_lua_state);
        if (FileOf(name, folder) is { } file)
        {
            if (m_auto_cookietask.Remove(file, out string? tablePath)) Save(file, tablePath);
            CookieSaves.WaitFor(file);
            if (ReadCookie(file + ".cfg", name) || ReadCookie(file + "_bak.cfg", name)) return;
        }
        SetEmptyTable(m_lua_state, name);
    }

    /// <summary>A corrupt file is deleted, and the next save recreates it. A file that only failed to open is kept.</summary>
    bool ReadCookie(string path, string name)
    {
        if (!File.Exists(path)) return false;
        try
        {
            Run(m_lua_state, CookieFile.Read(path), name);
            return true;
        }
        catch (InvalidDataException e)
        {
            JLog.LogError("Read cookie failed , error : {0}", e.Message);
            TryDelete(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            JLog.LogError("Read cookie failed , error : {0}", "open cookie file failed, " + e.Message);
            unread.Add(path);
        }
        return false;
    }

    static void TryDelete(string path)
    {
        try { File.Delete(path); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { JLog.LogError("{0} cannot be deleted: {1}", path, e.Message); }
    }

    public void Write(string name, string? tablePath, string? folder)
    {
        if (FileOf(name, folder) is { } file) Save(file, tablePath);
    }

    /// <summary>Serializes the table now, and writes the file on a worker thread.</summary>
    void Save(string file, string? tablePath)
    {
        var text = new CookieText(m_lua_state);
        if (!text.Write(string.IsNullOrEmpty(tablePath) ? Define.COOKIE_COMMON : tablePath)) return;
        if (unread.Remove(file + ".cfg")) KeepUnread(file + ".cfg");
        CookieSaves.Start(file, text.Bytes.ToArray());
    }

    /// <summary>Renames a file that could not be loaded, so that the save does not overwrite settings it never saw.</summary>
    static void KeepUnread(string path)
    {
        try { File.Move(path, path + ".unread", overwrite: true); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { JLog.LogError("{0} cannot be kept: {1}", path, e.Message); }
    }

    public void WriteAll(string? folder)
    {
        foreach (string key in RootKeys(m_lua_state)) Write(key, key, folder);
    }

    public void WriteLater(string name, string? tablePath, string? folder)
    {
        if (name.Length > 0 && FileOf(name, folder) is { } file) m_auto_cookietask.TryAdd(file, tablePath);
    }

    public void Update()
    {
        if (--m_auto_time > 0) return;
        m_auto_time = AutoSaveFrames;
        SaveQueued(AutoSaveFiles);
    }

    public void SaveQueued(int limit = int.MaxValue)
    {
        for (; limit > 0 && m_auto_cookietask.Count > 0; limit--)
        {
            var (file, tablePath) = m_auto_cookietask.GetAt(0);
            m_auto_cookietask.RemoveAt(0);
            Save(file, tablePath);
        }
    }

    /// <summary>The canonical absolute path without extension, so that each file has exactly one key.</summary>
    string? FileOf(string name, string? folder)
    {
        string place = string.IsNullOrEmpty(folder) ? m_cookie_path : Locations.Full(folder.Replace('\\', '/'));
        string file = $"{place}/{name.ToLowerInvariant()}";
        if (!file.Contains('\0') && !FileHelperEx.EscapesWritableFolder(file)) return Path.GetFullPath(file);
        JLog.LogError("there are no settings at {0}: the path leads out of the writable folder", file.Replace('\0', '?'));
        return null;
    }
}
