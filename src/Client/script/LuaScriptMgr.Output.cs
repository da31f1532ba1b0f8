/*
 * Gives scripts a print and an error that write to the client's log. Start calls RegisterOutput
 * after running core/global, and Lua then enters EnginePrint or EngineError with its state. Both
 * build their text with JoinArguments and hand exceptions to LuaError.Fail, because a managed
 * exception must not escape an UnmanagedCallersOnly method.
 */
using System.Runtime.InteropServices;
using Client.Core;
using Scripting;

namespace Client.Script;

// Redirects Lua's "print" and "error" to the log.
public sealed unsafe partial class LuaScriptMgr
{
    void RegisterOutput()
    {
        LuaRegister.OpenModule(lua.L, null);
        LuaRegister.Function(lua.L, "print", &EnginePrint, results: 0);
        LuaRegister.Function(lua.L, "error", &EngineError, results: 0);
        LuaRegister.CloseModule(lua.L);
    }

    [UnmanagedCallersOnly]
    static int EnginePrint(nint L)
    {
        try
        {
            // Without a ConfigTable everything is logged; with one, any open_lua_print value other
            // than these three silences print.
            if (Instance.GetLuaTable("ConfigTable", true) is not { } config || config["open_lua_print"] is true or 1.0 or "1")
                Debugger.LuaLog(Info, JoinArguments(L));
            return 0;
        }
        catch (Exception e) { return LuaError.Fail(L, e, "print"); }
    }

    /// <summary>Logs only: no Lua error is raised, and the script continues.</summary>
    [UnmanagedCallersOnly]
    static int EngineError(nint L)
    {
        try
        {
            string text = JoinArguments(L);
            Debugger.LuaLog(Error, text + Instance.Traceback());
            return 0;
        }
        catch (Exception e) { return LuaError.Fail(L, e, "error"); }
    }

    static string JoinArguments(nint L)
    {
        string[] texts = new string[LuaNative.GetTop(L)];
        // Lua numbers stack positions from 1, so texts[0] comes from position 1. No arguments give
        // an empty string.
        for (int i = 0; i < texts.Length; i++)
            texts[i] = LuaState.Current.ToText(L, i + 1) ?? throw new LuaCallException("must return a string to print");
        return string.Join('\t', texts);
    }
}
