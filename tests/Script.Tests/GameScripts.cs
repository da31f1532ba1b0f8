using System.Text;
using Client.Core;
using Client.Script;
using EbonEngine;

namespace Script.Tests;

/// <summary>The script host on a headless engine, with in-memory script files and a captured log.</summary>
sealed class GameScripts : IDisposable
{
    /// <summary>By full name, such as "main.lua".</summary>
    public Dictionary<string, string> Files { get; } = new() { ["core/global.lua"] = "function traceback(text) return 'TRACE' .. text end" };
    public List<string> Log { get; } = [];
    /// <summary>Each line with its level, without the trace that follows an error.</summary>
    public List<string> LuaLog { get; } = [];
    public LuaScriptMgr Host { get; } = LuaScriptMgr.Instance;
    public Stage Stage { get; } = new();
    readonly (Action<string, object?[]>?, Action<string, object?[]>?, Action<string, object?[]>?, Action<int, string>?) hooks =
        (Debugger.log, Debugger.logWarning, Debugger.logError, Debugger.luaLog);

    public GameScripts()
    {
        LuaScriptMgr.LuaPath = name => Files.ContainsKey(name) ? "lua_source/" + name : "";
        LuaScriptMgr.LuaGetBuf = (string path, out nint buffer, out int length) =>
        {
            buffer = 0;
            length = 0;
            return Encoding.UTF8.GetBytes(Files[path["lua_source/".Length..]]);
        };
        Debugger.log = Debugger.logWarning = Debugger.logError = (text, args) => Log.Add(args.Length > 0 ? string.Format(text, args) : text);
        Debugger.luaLog = (level, text) => LuaLog.Add($"{level} {text}");
    }

    public object? Get(string expression) => Host.DoString("return " + expression)?[0];

    /// <summary>The lines logged since the last read.</summary>
    public string[] Logged
    {
        get
        {
            string[] lines = [.. Log, .. LuaLog];
            Log.Clear();
            LuaLog.Clear();
            return lines;
        }
    }

    public void Dispose()
    {
        Stage.Dispose();
        Host.Destroy();
        LuaScriptMgr.LuaPath = null;
        LuaScriptMgr.LuaGetBuf = null;
        (Debugger.log, Debugger.logWarning, Debugger.logError, Debugger.luaLog) = hooks;
    }
}
