using Client.Core;
using Client.Script;

namespace Client.Toolbox;

public partial class Util
{
    /// <summary>The path of a script inside the archives; empty if they do not contain it.</summary>
    public static string LuaPath(string name) => LuaLoader.ArchivePath(name);

    /// <summary>Whether there is a Lua function at a dotted path, such as "string.format". A missing table on the path is logged as an error.</summary>
    public static bool IsFunctionExist(string name) => LuaScriptMgr.Instance.IsFuncExists(name);
    /// <summary>Runs a text as a script. An error is logged.</summary>
    public static void DoLuaString(string text) => LuaScriptMgr.Instance.DoString(text);
    /// <summary>Always true, also for a destroyed object. EbonEngine.EngineObject.Exists tells the truth.</summary>
    public static bool ObjectIsExisted(object? obj) => LuaScriptMgr.ObjectIsExist(obj);
    /// <summary>Forgets the script archives: scripts that have not run yet cannot be required any more.</summary>
    public static void ClearLuaPak() => LuaLoader.Instance.ClearLuaPak();

    /// <summary>How many native objects the scripts hold.</summary>
    public static int GetLuaObjectCount() => LuaScriptMgr.GetInstance(0)?.GetObjCnt() ?? 0;
    /// <summary>How many destroyed objects the scripts still hold.</summary>
    public static int GetLuaNullObjectCount() => LuaScriptMgr.GetInstance(0)?.GetNullObjCnt() ?? 0;
    /// <summary>
    /// Lists the native objects that the scripts hold in "snap0.txt", "snap1.txt" and so on in the writable folder, but only if
    /// <see cref="CommonConst.LuaObjectStatistic"/> was on when the settings were read.
    /// </summary>
    public static void PrintLuaObject() => LuaScriptMgr.GetInstance(0)?.PrintLuaObject();

    /// <summary>For developers: opens port 9096 to programs on the same computer. Lua text that they send runs in the next frame.</summary>
    public static void EnableRemoteDebug() => TCPRemoteServer.StartListener();
}
