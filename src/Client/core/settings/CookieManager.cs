using Scripting;

namespace Client.Core;

/// <summary>
/// Persistent settings: saves the tables under the Lua global "Cookies" to files and loads them in a later run. They may hold texts,
/// numbers of up to 15 digits (give a longer ID as a text), booleans and tables, each under a text or a number. A new name stays nil, with a
/// warning, if it is given a table with anything else or with more than 50 tables: for a long list, set Cookies.x.list = {} and then its entries.
/// File names are ASCII in lower case. An empty table path means "common". An empty folder means the default one, any other is below the
/// writable folder.
/// </summary>
public class CookieManager : Singleton<CookieManager>
{
    /// <summary>For native code: the Lua state that the manager binds to when it is created. Defaults to the scripts' state.</summary>
    public static nint m_state
    {
        get => field == 0 ? LuaState.Current.L : field;
        set => field = value == LuaState.Current.L ? 0 : value;   // 0 stands for the scripts' state, also for one that replaces it
    }

    readonly CookieHandler handler = new(m_state);

    /// <summary>The same as GetInstance().</summary>
    public static CookieManager sharedCookieManager() => Instance;

    /// <summary>
    /// Reads a file into the table that was saved in it. Its values replace those of the same names, and others stay, so a logout first
    /// sets Cookies.NAME = nil. Without a file, the table Cookies.NAME starts empty, with the name in lower case.
    /// </summary>
    /// <returns>Always true.</returns>
    public bool CreateCookie(string name, string? folder)
    {
        handler.Create(name, folder);
        return true;
    }

    /// <summary>
    /// Saves the table Cookies.TABLEPATH as it is now. Give the file the same name, in lower case: that is the table in which
    /// <see cref="CreateCookie"/> puts it at the first start. To clear the file, save an empty table: for nil nothing is written.
    /// </summary>
    public void WriteSingleCookie(string name, string? tablePath, string? folder) => handler.Write(name, tablePath, folder);
    /// <summary>
    /// As <see cref="WriteSingleCookie"/>, but saves the table some 3600 frames later or at the program's end, with all changes until then.
    /// Call it after each change.
    /// </summary>
    /// <remarks>
    /// A script that replaces the table itself in the same frame need not call it again if the file is the table's own (of its name, in the default
    /// folder) and the new table has all entries of the old one.
    /// </remarks>
    public void WriteAutoCookie(string name, string? tablePath, string? folder) => handler.WriteLater(name, tablePath, folder);
    /// <summary>Saves each top-level table to the file of its own name.</summary>
    public void WriteAllCookie(string? folder) => handler.WriteAll(folder);
    /// <summary>The default folder.</summary>
    public string GetCookiePath() => handler.CookiePath;

    /// <summary>Once per frame.</summary>
    internal static void Update() => Instance.handler.Update();

    /// <summary>Saves what the autosave has queued, and waits until all files are written.</summary>
    [HideFromLua]
    public static void OnDestroy()
    {
        GetInstance(0)?.handler.SaveQueued();   // creates no manager if there is none
        CookieSaves.WaitForAll();
    }
}
