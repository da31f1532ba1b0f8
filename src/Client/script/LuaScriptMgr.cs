using Client.Core;
using EbonEngine;
using Scripting;

namespace Client.Script;

/// <summary>
/// Native code's interface to the game's scripts. It owns the Lua state and is for the main thread only. Script errors are logged
/// and give a default result; they never reach a native caller.
/// </summary>
public sealed partial class LuaScriptMgr : Singleton<LuaScriptMgr>
{
    const int Error = 1, Warning = 3, Info = 4;

    internal readonly LuaState lua = new() { OnWarning = static text => Debugger.LuaLog(Warning, text) };
    readonly int thread = Environment.CurrentManagedThreadId;
    LuaFunction? updateFunc;
    bool tracing;

    public LuaScriptMgr()
    {
        Debugger.Traceback = Traceback;
        lua.OnError = text =>
        {
            FirstError ??= text.Split('\n')[0];
            Debugger.LuaLog(Error, text);
        };
        lua.SetGlobal("_LuaScriptMgr", 0); // for scripts; native code never reads it
        AddSearcher();
    }

    /// <summary>The first script error of this run, with its line: the likely cause if the game then fails to start.</summary>
    internal string? FirstError { get; private set; }

    public nint GetL() => lua.L;

    /// <summary>
    /// Runs the game's "core/global" and replaces "print" and "error". Throws if that script does not define the function
    /// "traceback".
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

    /// <summary>Once per frame. Measured by the script call benchmark.</summary>
    public void Update()
    {
        TCPRemoteServer.RunPendingMsgs();
        if (updateFunc == null) return;
        updateFunc.Call(Time.Delta);
        lua.Collect();
    }

    /// <summary>The game's scripts run.</summary>
    internal bool CallsUpdate => updateFunc is not null;

    // No script listens to these.
    public void FixedUpdate() { }
    public void LateUpate() { }

    /// <summary>Sets the Lua function that runs every frame; an empty name clears it. Throws if the function is missing.</summary>
    public void SetLuaUpdateFun(string? name)
    {
        var next = string.IsNullOrEmpty(name) ? null : GetLuaFunction(name);
        next?.Retain();
        updateFunc?.Dispose();
        updateFunc = next;
    }

    /// <summary>
    /// The current Lua stack, from the scripts' function "traceback". Null on other threads and in nested calls, so a failing
    /// traceback is logged only once.
    /// </summary>
    internal string? Traceback()
    {
        if (tracing || Environment.CurrentManagedThreadId != thread) return null;
        tracing = true;
        try { return InvokeLuaFunction<string, string>("traceback", ""); }
        finally { tracing = false; }
    }
}
