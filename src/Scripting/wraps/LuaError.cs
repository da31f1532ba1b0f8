using System.Diagnostics;

namespace Scripting;

/// <summary>An invalid argument from a script. The wrap that catches it adds the function's name.</summary>
public sealed class LuaArgumentException(int position, string text) : Exception(text)
{
    /// <summary>Stack position of the argument; the receiver of a method call is number 1.</summary>
    public int Position => position;
}

/// <summary>An error whose message has a {0} placeholder for the failing function's name, "Class.Method".</summary>
public sealed class LuaCallException(string text) : Exception(text);

/// <summary>
/// Error handling for wraps. Neither exceptions nor Lua errors may cross the boundary, so a wrap catches every exception and
/// returns the values that <see cref="Fail"/> pushes. Its Lua guard function then raises the error.
/// </summary>
public static unsafe class LuaError
{
    /// <summary>The last statement of every wrap's catch block. The function is named "Class.Method".</summary>
    public static int Fail(nint L, Exception error, string function)
    {
        if (error is NullReferenceException or ArgumentNullException && MissingObject(L, error) is > 0 and var missing)
            error = new LuaArgumentException(missing, "an object expected, got nil");
        LuaNative.SetTop(L, 0);
        LuaNative.PushPointer(L, LuaState.FailureMark);
        string text = error is LuaCallException ? error.Message.Replace("{0}", function) : error.Message;
        LuaStack.Push(L, text);
        LuaNative.PushInteger(L, (error as LuaArgumentException)?.Position ?? 0);
        LuaStack.Push(L, function);
        return 4;
    }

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
    public static Exception NoOverload() => new LuaCallException("invalid arguments to method: {0}");
    /// <summary>No constructor takes these arguments; the function's name is "Class.New".</summary>
    public static Exception NoConstructor() => new LuaCallException("invalid arguments to ctor method: {0}");

    internal static Exception Expected(nint L, int position, string expected) =>
        new LuaArgumentException(position, $"{expected} expected, got {LuaStack.DescribeAt(L, position)}");
}
