namespace Client.Core;

/// <summary>
/// An object of the host application. Methods and fields are accessed by exact name, with these value types: string, int, long,
/// float, double, bool, byte array, string array or another host object. An unknown name or a wrong argument type throws.
/// </summary>
public interface IHostObject
{
    object? Call(string method, params object?[] arguments);
    object? Get(string field);
}

/// <summary>The host application itself. The code that starts the client supplies it.</summary>
public interface IHostActivity : IHostObject
{
    /// <summary>Creates an instance of a system class, such as "android.graphics.Rect".</summary>
    IHostObject Create(string className, params object?[] arguments);

    /// <summary>Appends the messages received since the last call to the list, oldest first.</summary>
    void TakeMessages(List<HostMessage> messages);
}

/// <summary>A notification from the host to the client: an operation name and its string argument.</summary>
public readonly record struct HostMessage(string Operation, string Text);
