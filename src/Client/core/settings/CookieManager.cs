using Scripting;

namespace Client.Core;

/// <summary>
/// Persistent settings: saves the tables under the Lua global "Cookies" to files and loads them in a later run. An empty folder
/// means the default one, any other is below the writable folder, and an empty table path means "common". File names are
/// lower-cased; table paths are not.
/// </summary>
public class CookieManager : Singleton<CookieManager>
{
    /// <summary>The Lua state that the manager binds to when it is created. Defaults to the scripts' state.</summary>
    public static nint m_state
    {
        get => field == 0 ? LuaState.Current.L : field;
        set => field = value == LuaState.Current.L ? 0 : value;
    }

    readonly CookieHandler handler = new(m_state);

    public static CookieManager sharedCookieManager() => Instance;

    /// <summary>Reads a file into the table of its name, which starts empty when there is none.</summary>
    public bool CreateCookie(string name, string? folder)
    {
        handler.Create(name, folder);
        return true;
    }

    public void WriteSingleCookie(string name, string? tablePath, string? folder) => handler.Write(name, tablePath, folder);
    /// <summary>
    /// Queues a save of the table that is there now, which the next autosave pass writes as it is by then. A table that replaces it is saved after
    /// the next request. Only the table's own file, the one of its name in the default folder, gets a replacement of the same frame, unless entries
    /// are missing in it. Repeated requests are merged.
    /// </summary>
    public void WriteAutoCookie(string name, string? tablePath, string? folder) => handler.WriteLater(name, tablePath, folder);
    /// <summary>Saves each top-level table to the file of its own name.</summary>
    public void WriteAllCookie(string? folder) => handler.WriteAll(folder);
    public string GetCookiePath() => handler.CookiePath;

    /// <summary>Once per frame.</summary>
    internal static void Update() => Instance.handler.Update();

    /// <summary>Saves what the autosave has queued, and waits until all files are written.</summary>
    internal static void OnDestroy()
    {
        GetInstance(0)?.handler.SaveQueued();
        CookieSaves.WaitForAll();
    }
}
