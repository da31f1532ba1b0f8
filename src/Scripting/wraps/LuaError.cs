using System.Diagnostics;

namespace Scripting;

/// <summary>An invalid argument from a script. The wrap that catches it adds the function's name.</summary>
public sealed class LuaArgumentException(int position, string text) : Exception(text)
{
    /// <summary>Stack position of the argument; the receiver of a method call is number 1.</summary>
    public int Position => position;
}

/// <summary>An error whose message has a {0} placeholder for the failing function's name, "Class.Method".</summary>
public sealed class LuaCallException(string text, LuaArgumentException? cause = null) : Exception(text, cause)
{
    /// <summary>No overload takes the arguments, so the message goes on with their types.</summary>
    internal bool ListsArguments { get; init; }
    /// <summary>The least and greatest number of arguments, receiver included, if the script passed another one.</summary>
    internal (int Least, int Most)? ArgumentCounts { get; init; }
}

/// <summary>
/// Error handling for wraps. Neither exceptions nor Lua errors may cross the boundary, so a wrap catches every exception and
/// returns the values that <see cref="Fail"/> pushes. Its Lua guard function then raises the error.
/// </summary>
public static unsafe class LuaError
{
    /// <summary>The last statement of every wrap's catch block. The function is named "Class.Method".</summary>
    /// <param name="receiver">The class whose objects the function is called on; null if it is static.</param>
    public static int Fail(nint L, Exception error, string function, Type? receiver = null)
    {
        if (error is NullReferenceException or ArgumentNullException && MissingObject(L, error) is > 0 and var missing)
            error = Expected(L, missing, "an object");
        string text = (error is LuaCallException ? error.Message.Replace("{0}", function) : error.Message) + Help(L, error, function, receiver);
        LuaNative.SetTop(L, 0);
        LuaNative.PushPointer(L, LuaState.FailureMark);
        LuaStack.Push(L, text);
        LuaNative.PushInteger(L, (error as LuaArgumentException)?.Position ?? 0);
        LuaStack.Push(L, function);
        return 4;
    }

    /// <summary>What the message alone does not tell the script's author.</summary>
    static string Help(nint L, Exception error, string function, Type? receiver)
    {
        int receivers = receiver == null ? 0 : 1;
        if (receiver != null && LacksReceiver(L, receiver))
            return LuaStack.IsNativeClass(L, 1) ? ": call it on an object, not on the class" : $": write object:{function[(function.LastIndexOf('.') + 1)..]}(...) with a colon";
        if (error.InnerException is LuaArgumentException cause) return $": bad argument #{cause.Position - receivers} ({cause.Message})";
        if (error is not LuaCallException call) return "";
        if (call.ArgumentCounts is var (least, most))
        {
            string range = most == int.MaxValue ? " or more" : most > least ? $" to {most - receivers}" : "";
            return $": {(receivers > 0 ? "besides the object " : "")}it takes {least - receivers}{range}, not {LuaNative.GetTop(L) - receivers}";
        }
        if (!call.ListsArguments) return "";
        var types = Enumerable.Range(1, LuaNative.GetTop(L)).Skip(receivers).Select(position => LuaStack.DescribeAt(L, position));
        return $": got ({string.Join(", ", types)})";
    }

    /// <summary>Whether a method was called like a function, or on its class. Nil in place of the object is another mistake.</summary>
    static bool LacksReceiver(nint L, Type receiver) =>
        !LuaStack.IsNull(L, 1) && !receiver.IsInstanceOfType(ObjectTable.Read(L, 1));

    /// <summary>
    /// Guesses which argument caused a null reference: the first that is nil or destroyed. 0 if there is none, or if the
    /// exception came from deeper in the call.
    /// </summary>
    static int MissingObject(nint L, Exception error)
    {
        if (new StackTrace(error).FrameCount > 4) return 0;
        for (int i = 1; i <= LuaNative.GetTop(L); i++)
            if (LuaIs.Nil(L, i)) return i;
        return 0;
    }

    /// <summary>No overload takes these arguments.</summary>
    public static Exception NoOverload(LuaArgumentException? cause = null) =>
        new LuaCallException("invalid arguments to method: {0}", cause) { ListsArguments = true };
    /// <summary>No constructor takes these arguments; the function's name is "Class.New".</summary>
    public static Exception NoConstructor(LuaArgumentException? cause = null) =>
        new LuaCallException("invalid arguments to ctor method: {0}", cause) { ListsArguments = true };

    internal static Exception Expected(nint L, int position, string expected) =>
        new LuaArgumentException(position, $"{expected} expected, got {LuaStack.DescribeAt(L, position)}");
}
