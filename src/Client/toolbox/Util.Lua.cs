using Client.Core;
using Client.Script;

namespace Client.Toolbox;

public partial class Util
{
    /// <summary>The path of a script inside the archives; empty if they do not contain it.</summary>
    public static string LuaPath(string name) => LuaLoader.ArchivePath(name);

    /// <summary>Whether there is a Lua function at a dotted path.</summary>
    public static bool IsFunctionExist(string name) => LuaScriptMgr.Instance.IsFuncExists(name);
    public static void DoLuaString(string text) => LuaScriptMgr.Instance.DoString(text);
    /// <summary>Always true: scripts see a destroyed object as nil.</summary>
    public static bool ObjectIsExisted(object? obj) => LuaScriptMgr.ObjectIsExist(obj);
    public static void ClearLuaPak() => LuaLoader.Instance.ClearLuaPak();

    public static int GetLuaObjectCount() => LuaScriptMgr.GetInstance(0)?.GetObjCnt() ?? 0;
    public static int GetLuaNullObjectCount() => LuaScriptMgr.GetInstance(0)?.GetNullObjCnt() ?? 0;
    public static void PrintLuaObject() => LuaScriptMgr.GetInstance(0)?.PrintLuaObject();

    public static void EnableRemoteDebug() => TCPRemoteServer.StartListener();
}
