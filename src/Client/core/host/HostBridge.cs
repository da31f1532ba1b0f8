namespace Client.Core;

/// <summary>
/// Calls from the client to the host application. A call blocks until the host returns, and the host's exceptions reach the
/// caller. Without a host, calls return 0, false, an empty string or null.
/// </summary>
public static class HostBridge
{
    public static IHostActivity? Activity { get; set; }

    public static void Call(string method, params object?[] arguments) => Activity?.Call(method, arguments);

    public static T? Call<T>(string method, params object?[] arguments)
    {
        if (Activity is null) return typeof(T) == typeof(string) ? (T)(object)"" : default;
        return Activity.Call(method, arguments) switch
        {
            T answer => answer,
            null when default(T) is null => default,
            var other => throw new InvalidCastException($"the host's {method} answers {other?.GetType().Name ?? "nothing"} in place of {typeof(T).Name}"),
        };
    }
}
