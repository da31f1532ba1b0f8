using Scripting;

namespace Client.Core;

/// <summary>The store's Lua side: it binds the global table "Cookies", reads settings files into it and saves its tables.</summary>
sealed partial class CookieHandler
{
    /// <summary>Frames between two passes of automatic saves, and the most files of one pass.</summary>
    const int AutoSaveFrames = 3600, AutoSaveFiles = 5;

    readonly nint m_lua_state;
    readonly string m_cookie_path = Path.Combine(Locations.Writable(""), Define.COOKIE_FILE_PATH);
    /// <summary>By file name: the table path and the folder, with a comma between.</summary>
    readonly OrderedDictionary<string, string> m_auto_cookietask = [];
    /// <summary>Files that could not be read when they were asked for.</summary>
    readonly HashSet<string> unread = [];
    int m_auto_time = AutoSaveFrames;

    public CookieHandler(nint m_lua_state)
    {
        this.m_lua_state = m_lua_state;
        BindRoot(m_lua_state);
        EbonEngine.Application.Quitting += CookieSaves.WaitForAll;
    }

    public string CookiePath => m_cookie_path;

    /// <summary>Reads a file into "Cookies". Without one that can be read, the table of that name starts empty.</summary>
    public void Create(string name, string? folder)
    {
        name = name.ToLowerInvariant();
        RestoreRoot(m_lua_state);
        if (FileOf(name, folder) is { } file)
        {
            CookieSaves.WaitFor(file);
            if (ReadCookie(file + ".cfg", name) || ReadCookie(file + "_bak.cfg", name)) return;
        }
        SetEmptyTable(m_lua_state, name);
    }

    /// <summary>A damaged file is deleted: the next save makes a sound one. One that merely cannot be read now stays.</summary>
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

    /// <summary>The text is fixed now; a worker thread writes it.</summary>
    public void Write(string name, string? tablePath, string? folder)
    {
        var text = new CookieText(m_lua_state);
        if (!text.Write(string.IsNullOrEmpty(tablePath) ? Define.COOKIE_COMMON : tablePath)) return;
        if (FileOf(name.ToLowerInvariant(), folder) is not { } file) return;
        if (unread.Remove(file + ".cfg")) KeepUnread(file + ".cfg");
        CookieSaves.Start(file, text.Bytes.ToArray());
    }

    /// <summary>What could not be read when it was asked for is no part of the new text, and would be lost with it.</summary>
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
        if (name.Length > 0) m_auto_cookietask.TryAdd(name, $"{tablePath},{folder}");
    }

    public void Update()
    {
        if (--m_auto_time > 0) return;
        m_auto_time = AutoSaveFrames;
        int left = AutoSaveFiles;
        for (int i = 0; i < m_auto_cookietask.Count && left > 0;)
        {
            var (name, task) = m_auto_cookietask.GetAt(i);
            // A path with a comma of its own cannot be told apart: it stays, without holding up the others.
            if (task.Split(',') is not [var tablePath, var folder])
            {
                i++;
                continue;
            }
            Write(name, tablePath, folder);
            m_auto_cookietask.RemoveAt(i);
            left--;
        }
    }

    /// <summary>The file's full path without its extension, so that each file has one name however its folder is written.</summary>
    string? FileOf(string name, string? folder)
    {
        string place = (string.IsNullOrEmpty(folder) ? m_cookie_path : folder).Replace('\\', '/').Replace("//", "/");
        string file = (place.EndsWith('/') ? place : place + "/") + name;
        if (!file.Contains('\0') && !FileHelperEx.LeadsOut(file)) return Path.GetFullPath(file);
        JLog.LogError("there are no settings at {0}: the path leads out of the writable folder", file.Replace('\0', '?'));
        return null;
    }
}
