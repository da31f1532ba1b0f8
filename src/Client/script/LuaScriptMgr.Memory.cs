using Scripting;

namespace Client.Script;

public sealed partial class LuaScriptMgr
{
    public void LuaGC(params string[] args) => LuaNative.CollectGarbage(lua.L);

    /// <summary>Kilobytes that Lua uses.</summary>
    public int LuaGCCount() => LuaNative.CountKilobytes(lua.L);

    /// <summary>Calls the scripts' memory report.</summary>
    public void LuaMem(params string[] args) => CallLuaFunction("mem_report");

    public static void SafeRelease(ref LuaFunction? handle)
    {
        handle?.Dispose();
        handle = null;
    }

    /// <summary>Stores a new handle and disposes of the old one, unless they are the same.</summary>
    internal static void Replace(ref LuaFunction? handle, LuaFunction? other)
    {
        if (!ReferenceEquals(handle, other)) handle?.Dispose();
        handle = other;
    }

    public static void SafeUnRef(ref int reference)
    {
        if (reference > 0) LuaNative.Unreference(Instance.lua.L, reference);
        reference = -1;
    }
}
