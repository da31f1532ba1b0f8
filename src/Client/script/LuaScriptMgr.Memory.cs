using Scripting;

namespace Client.Script;

public sealed partial class LuaScriptMgr
{
    public void LuaGC(params string[] args) => LuaNative.CollectGarbage(lua.L);

    /// <summary>Kilobytes that Lua uses.</summary>
    public int LuaGCCount() => LuaNative.CountKilobytes(lua.L);

    /// <summary>Lets the scripts report on their memory.</summary>
    public void LuaMem(params string[] args) => CallLuaFunction("mem_report");

    public static void SafeRelease(ref LuaFunction? handle)
    {
        handle?.Dispose();
        handle = null;
    }

    /// <summary>Lets go of the function that was there, unless it is the same one.</summary>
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
