namespace Client.Core;

/// <summary>
/// The logging interface of the script host and the bindings. Errors include the Lua traceback. Its callbacks are null until the
/// log is opened.
/// </summary>
public static class Debugger
{
    public static Action<string, object?[]>? log, logWarning, logError;
    public static Action<int, string>? luaLog;
    /// <summary>Returns the current Lua traceback; set while the script host exists.</summary>
    internal static Func<string?>? Traceback;

    public static void Log(string log, params object?[] args) => Debugger.log?.Invoke(log, args);
    public static void LogWarning(string log, params object?[] args) => logWarning?.Invoke(log, args);

    public static void LogError(string log, params object?[] args)
    {
        if (logError is null) return;
        string? trace = Traceback?.Invoke();
        // With arguments the message is a format string, so braces in the traceback must be escaped.
        if (args.Length > 0) trace = trace?.Replace("{", "{{").Replace("}", "}}");
        logError($"{log} \n Lua statck trace:  {trace}", args);
    }

    public static void LuaLog(int level, string log)
    {
        if (luaLog is null) return;
        luaLog(level, level == 1 ? $"{log} \nstatck trace:  {Traceback?.Invoke()}" : log);
    }
}
