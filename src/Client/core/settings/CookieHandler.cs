using Scripting;

namespace Client.Core;

/// <summary>Binds the global Lua table "Cookies", loads settings files into it and saves its tables.</summary>
sealed partial class CookieHandler
{
    /// <summary>Frames between autosave passes, and the maximum number of files per pass.</summary>
    const int AutoSaveFrames = 3600, AutoSaveFiles = 5;

    readonly nint m_lua_state;
    readonly string m_cookie_path = Path.Combine(Locations.Writable(""), Define.COOKIE_FILE_PATH);
    /// <summary>Pending autosaves: the table that is saved to each file.</summary>
    readonly OrderedDictionary<string, CookieText> m_auto_cookietask = [];
    /// <summary>For each table path, the file of the last autosave request since the last frame.</summary>
    readonly Dictionary<string, string> justRequested = [];
    /// <summary>Undamaged files whose last load has failed.</summary>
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
        FollowReplacedTables();
        RestoreRoot(m_lua_state);
        if (FileOf(name, folder) is { } file)
        {
            if (m_auto_cookietask.Remove(file, out var text)) Save(file, text);
            CookieSaves.WaitFor(file);
            if (ReadCookie(file + ".cfg", name) || ReadCookie(file + "_bak.cfg", name) || ReadOldPlace(name, folder)) return;
        }
        SetEmptyTable(m_lua_state, name);
    }

    /// <summary>Older versions saved relative folders below the one that the program was started from. Not every file there is ours.</summary>
    bool ReadOldPlace(string name, string? folder) => !string.IsNullOrEmpty(folder) && !Path.IsPathRooted(folder)
        && ReadCookie($"{folder.Replace('\\', '/')}/{name}.cfg", name, isOurs: false);

    /// <summary>A corrupt file is deleted, and the next save recreates it. One that only failed to open, or to fit into the tables, is kept.</summary>
    bool ReadCookie(string path, string name, bool isOurs = true)
    {
        if (!File.Exists(path)) return false;
        try
        {
            byte[] text = CookieFile.Read(path);
            SaveReplaced(text);
            Run(m_lua_state, text, name);
            unread.Remove(path);
            return true;
        }
        catch (Exception e) when (e is InvalidDataException or InvalidOperationException)
        {
            JLog.LogError("Read cookie failed , error : {0}", e.Message);
            if (e is InvalidOperationException) unread.Add(path);
            else if (isOurs) TryDelete(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            JLog.LogError("Read cookie failed , error : {0}", "open cookie file failed, " + e.Message);
            unread.Add(path);
        }
        return false;
    }

    /// <summary>A file's values go into the tables that are there. What is queued for these tables is saved before.</summary>
    void SaveReplaced(ReadOnlySpan<byte> text)
    {
        foreach (var (file, queued) in m_auto_cookietask.ToArray())
        {
            if (!queued.IsChangedBy(text)) continue;
            m_auto_cookietask.Remove(file);
            Save(file, queued);
        }
    }

    static void TryDelete(string path)
    {
        try { File.Delete(path); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { JLog.LogError("{0} cannot be deleted: {1}", path, e.Message); }
    }

    public void Write(string name, string? tablePath, string? folder)
    {
        var text = TextOf(tablePath);
        if (FileOf(name, folder) is not { } file || !Save(file, text)) return;
        Renew(file);   // a queued save must not bring back an older table
        justRequested.Remove(text.TablePath);
    }

    CookieText TextOf(string? tablePath) => new(m_lua_state, string.IsNullOrEmpty(tablePath) ? Define.COOKIE_COMMON : tablePath);

    /// <summary>Serializes the table now, and writes the file on a worker thread.</summary>
    bool Save(string file, CookieText table)
    {
        using var text = table;
        if (!text.Write()) return false;
        foreach (string path in (string[])[file + ".cfg", file + "_bak.cfg"])
            if (unread.Remove(path)) KeepUnread(path);
        CookieSaves.Start(file, text.Bytes.ToArray());
        return true;
    }

    /// <summary>
    /// Renames a file that could not be loaded, since the save would overwrite settings that it never saw. Nothing reads the
    /// renamed file: it is there for a person to put back.
    /// </summary>
    static void KeepUnread(string path)
    {
        try { File.Move(path, path + ".unread", overwrite: true); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { JLog.LogError("{0} cannot be kept: {1}", path, e.Message); }
    }

    public void WriteAll(string? folder)
    {
        foreach (string key in RootKeys(m_lua_state)) Write(key, key, folder);
    }

    /// <summary>A file that is queued already keeps its table's path, and takes the table that is there now.</summary>
    public void WriteLater(string name, string? tablePath, string? folder)
    {
        if (name.Length == 0 || FileOf(name, folder) is not { } file) return;
        if (!Renew(file))
        {
            var text = TextOf(tablePath);
            text.Find();
            m_auto_cookietask.Add(file, text);
        }
        justRequested[m_auto_cookietask[file].TablePath] = file;
    }

    /// <summary>
    /// Scripts may replace a table right after the request. Then its own file, the one of its name in the default folder, gets the new one, unless
    /// that lacks entries of the old one. Any other file may be an account's, and the new table what a logout has left: there the old one is saved.
    /// </summary>
    void FollowReplacedTables()
    {
        foreach (var (table, file) in justRequested)
            if (file == FileOf(table, null)) Renew(file, needsAllEntries: true);
        justRequested.Clear();
    }

    /// <summary>If a save of the file is queued, it writes the table that is there now. Returns false if none is queued.</summary>
    bool Renew(string file, bool needsAllEntries = false)
    {
        if (!m_auto_cookietask.TryGetValue(file, out var queued)) return false;
        var text = TextOf(queued.TablePath);
        if (!text.Find() || needsAllEntries && !text.HasEntriesOf(queued))
        {
            text.Dispose();
            return true;
        }
        queued.Dispose();
        m_auto_cookietask[file] = text;
        return true;
    }

    public void Update()
    {
        FollowReplacedTables();
        if (--m_auto_time > 0) return;
        m_auto_time = AutoSaveFrames;
        SaveQueued(AutoSaveFiles);
    }

    public void SaveQueued(int limit = int.MaxValue)
    {
        FollowReplacedTables();
        for (; limit > 0 && m_auto_cookietask.Count > 0; limit--)
        {
            var (file, text) = m_auto_cookietask.GetAt(0);
            m_auto_cookietask.RemoveAt(0);
            Save(file, text);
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
