using System.Diagnostics;

namespace Scripting;

/// <summary>A value from a script that does not fit. The wrap that catches it adds the function's name.</summary>
public sealed class LuaArgumentException(int position, string text) : Exception(text)
{
    /// <summary>Stack position of the argument; the receiver of a method call is number 1.</summary>
    public int Position => position;
}

/// <summary>A failure whose text holds {0} where the name of the failing function, "Class.Method", belongs.</summary>
public sealed class LuaCallException(string text) : Exception(text);

/// <summary>
/// How a wrap fails. Nothing may jump over a managed frame, so a wrap throws inside, catches at its entry and
/// returns what <see cref="Fail"/> left on the stack; the Lua function around it raises the error.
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
    /// The argument that a method without checks of its own has stumbled over: the first that is nil or has been destroyed.
    /// 0 when there is none, or when the method failed further inside.
    /// </summary>
    static int MissingObject(nint L, Exception error)
    {
        if (new StackTrace(error).FrameCount > 4) return 0;
        for (int i = 1; i <= LuaNative.GetTop(L); i++)
            if (LuaNative.TypeAt(L, i) == LuaType.Nil || ObjectTable.IsOurs(L, i) && !ObjectTable.Exists(ObjectTable.Read(L, i))) return i;
        return 0;
    }

    /// <summary>No overload takes these arguments.</summary>
    public static Exception NoOverload() => new LuaCallException("invalid arguments to method: {0}");
    /// <summary>No constructor takes these arguments; the function's name is "Class.New".</summary>
    public static Exception NoConstructor() => new LuaCallException("invalid arguments to ctor method: {0}");

    internal static Exception Expected(nint L, int position, string expected) =>
        new LuaArgumentException(position, $"{expected} expected, got {LuaStack.DescribeAt(L, position)}");
}
