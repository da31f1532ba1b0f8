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
        string file = FileOf(name, folder);
        CookieSaves.WaitFor(file);
        if (!ReadCookie(file + ".cfg", name) && !ReadCookie(file + "_bak.cfg", name)) SetEmptyTable(m_lua_state, name);
    }

    /// <summary>A file that cannot be read is deleted: the next save makes a sound one. Others' files are not looked at.</summary>
    bool ReadCookie(string path, string name)
    {
        if (FileHelperEx.LeadsOut(path) || !File.Exists(path)) return false;
        if (CookieFile.Read(path, out string error) is { } text && Run(m_lua_state, text, name, out error)) return true;
        try { File.Delete(path); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { error += ", " + e.Message; }
        JLog.LogError("Read cookie failed , error : {0}", error);
        return false;
    }

    /// <summary>The text is fixed now; a worker thread writes it.</summary>
    public void Write(string name, string? tablePath, string? folder)
    {
        var text = new CookieText(m_lua_state);
        if (!text.Write(string.IsNullOrEmpty(tablePath) ? Define.COOKIE_COMMON : tablePath)) return;
        name = name.ToLowerInvariant();
        CookieSaves.Start(FileOf(name, folder), text.Bytes.ToArray());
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

    string FileOf(string name, string? folder)
    {
        string place = (string.IsNullOrEmpty(folder) ? m_cookie_path : folder).Replace('\\', '/').Replace("//", "/");
        return (place.EndsWith('/') ? place : place + "/") + name;
    }
}
