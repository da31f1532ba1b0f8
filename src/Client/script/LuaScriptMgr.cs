using Client.Core;
using EbonEngine;
using Scripting;

namespace Client.Script;

/// <summary>
/// The door through which native code reaches the game's scripts. It owns the one Lua state, which belongs to the main
/// thread. What fails in a script is logged and gives nothing: no script error reaches a native caller.
/// </summary>
public sealed partial class LuaScriptMgr : Singleton<LuaScriptMgr>
{
    const int Error = 1, Info = 4;

    internal readonly LuaState lua = new() { OnError = static text => Debugger.LuaLog(Error, text) };
    readonly int thread = Environment.CurrentManagedThreadId;
    LuaFunction? updateFunc;
    bool tracing;

    public LuaScriptMgr()
    {
        Debugger.Traceback = Traceback;
        lua.SetGlobal("_LuaScriptMgr", 0);
        AddSearcher();
    }

    public nint GetL() => lua.L;

    /// <summary>
    /// Runs the game's "core/global" and takes over "print" and "error". Without a Lua function "traceback" from there
    /// the game cannot start, and this throws.
    /// </summary>
    public void Start()
    {
        RunFile("core/global");
        RegisterOutput();
        GetLuaFunction("traceback");
    }

    public void Destroy()
    {
        DestroyInstance();
        Debugger.Traceback = null;
        updateFunc?.Dispose();
        LuaGC();
        fileList.Clear();
        lua.Dispose();
        Debugger.Log("Lua module destroy");
    }

    /// <summary>Once per frame. Watched by the benchmark of script calls.</summary>
    public void Update()
    {
        TCPRemoteServer.RunPendingMsgs();
        if (updateFunc == null) return;
        updateFunc.Call(Time.Delta);
        lua.Collect();
    }

    // No script listens to these.
    public void FixedUpdate() { }
    public void LateUpate() { }

    /// <summary>Makes a Lua function the one that runs every frame; none for an empty name. A missing function throws.</summary>
    public void SetLuaUpdateFun(string? name)
    {
        var next = string.IsNullOrEmpty(name) ? null : GetLuaFunction(name);
        next?.Retain();
        updateFunc?.Dispose();
        updateFunc = next;
    }

    /// <summary>
    /// Where the scripts are just now, in the words of their own function "traceback". None on other threads, and none
    /// while it is being asked: a traceback that fails logs that once.
    /// </summary>
    internal string? Traceback()
    {
        if (tracing || Environment.CurrentManagedThreadId != thread) return null;
        tracing = true;
        try { return InvokeLuaFunction<string, string>("traceback", ""); }
        finally { tracing = false; }
    }
}
