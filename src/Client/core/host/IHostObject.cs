namespace Client.Core;

/// <summary>
/// An object of the application that the client runs in. Its methods and fields are asked for by exact name, with plain
/// values: text, int, long, float, double, bool, bytes, an array of texts, or another such object. A name that it
/// does not have, or arguments of other types, are an error.
/// </summary>
public interface IHostObject
{
    object? Call(string method, params object?[] arguments);
    object? Get(string field);
}

/// <summary>The application itself: whoever starts the client gives it one.</summary>
public interface IHostActivity : IHostObject
{
    /// <summary>A new object of one of the system's own classes, such as "android.graphics.Rect".</summary>
    IHostObject Create(string className, params object?[] arguments);

    /// <summary>Moves the messages that have come since the last call to the end of the list, the oldest first.</summary>
    void TakeMessages(List<HostMessage> messages);
}

/// <summary>What the host tells the client unasked: the name of an operation and its text.</summary>
public readonly record struct HostMessage(string Operation, string Text);
