namespace Client.Core;

/// <summary>
/// The log as the script host and the binding layer know it: an error also tells where the scripts are. Its hooks are
/// empty until the log opens.
/// </summary>
public static class Debugger
{
    public static Action<string, object?[]>? log, logWarning, logError;
    public static Action<int, string>? luaLog;
    /// <summary>Where the scripts are just now; the script host fills it while it is there.</summary>
    internal static Func<string?>? Traceback;

    public static void Log(string log, params object?[] args) => Debugger.log?.Invoke(log, args);
    public static void LogWarning(string log, params object?[] args) => logWarning?.Invoke(log, args);

    public static void LogError(string log, params object?[] args)
    {
        if (logError is null) return;
        string? trace = Traceback?.Invoke();
        // With arguments the whole text is a format, in which the trace's own braces must be doubled.
        if (args.Length > 0) trace = trace?.Replace("{", "{{").Replace("}", "}}");
        logError($"{log} \n Lua statck trace:  {trace}", args);
    }

    public static void LuaLog(int level, string log)
    {
        if (luaLog is null) return;
        luaLog(level, level == 1 ? $"{log} \nstatck trace:  {Traceback?.Invoke()}" : log);
    }
}
