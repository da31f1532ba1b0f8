namespace Client.Core;

/// <summary>
/// The way from the client to its host. A call blocks until the host has answered, and an error there reaches the caller.
/// A client that runs without a host gets the stand-alone answer of the type it asks for: 0, false, an empty text or none.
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
