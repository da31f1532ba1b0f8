namespace Client.Core;

/// <summary>The log as the script host and the binding layer know it. Its hooks are empty until the log opens.</summary>
public static class Debugger
{
    public static Action<string, object?[]>? log, logWarning, logError;
    public static Action<int, string>? luaLog;

    public static void Log(string log, params object?[] args) => Debugger.log?.Invoke(log, args);
    public static void LogWarning(string log, params object?[] args) => logWarning?.Invoke(log, args);
    public static void LogError(string log, params object?[] args) => logError?.Invoke(log, args);
    public static void LuaLog(int level, string log) => luaLog?.Invoke(level, log);
}
