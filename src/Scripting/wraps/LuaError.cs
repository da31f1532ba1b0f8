using System.Runtime.InteropServices;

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
/// returns what <see cref="Fail"/> pushes. "errors.lua" then raises the error in the script, and describes the whole way.
/// </summary>
public static unsafe class LuaError
{
    /// <summary>The only result of a wrap that failed. Scripts cannot make it.</summary>
    internal static readonly void* Failed = (void*)0xFA11;

    /// <summary>The last failure, until "errors.lua" takes it. No other wrap runs in between.</summary>
    static (string Text, int Position, string Function, bool TakesNoObject) failure;

    /// <summary>The last statement of every wrap's catch block. The function is named "Class.Method".</summary>
    /// <param name="receiver">The class whose objects the function is called on; null if it is static.</param>
    public static int Fail(nint L, Exception error, string function, Type? receiver = null)
    {
        string text = error switch
        {
            _ when IsOfTheRuntime(error) => ListArguments(L, receiver == null ? 1 : 2, withValues: true) is { Length: > 0 } arguments
                ? $"{function} cannot use these arguments: got ({arguments})" : $"{function} is not possible now",
            LuaCallException => error.Message.Replace("{0}", function),
            _ => error.Message,
        };
        bool isBadCall = error is LuaArgumentException or LuaCallException { ListsArguments: true } or LuaCallException { ArgumentCounts: not null };
        return Keep(L, text + Help(L, error, function, receiver), (error as LuaArgumentException)?.Position ?? 0, function, isBadCall && receiver == null);
    }

    /// <summary>The last statement of a setter's catch block.</summary>
    /// <param name="value">Stack position of the value to assign.</param>
    public static int FailToSet(nint L, Exception error, string variable, int value = 2) =>
        IsOfTheRuntime(error) ? Keep(L, $"{variable} cannot be {ListArguments(L, value, withValues: true)}", 0, variable)
        : error is LuaArgumentException bad && bad.Position == value ? Keep(L, $"bad value for '{variable}' ({error.Message})", 0, variable)
        : Fail(L, error, variable);

    static int Keep(nint L, string text, int position, string function, bool takesNoObject = false)
    {
        failure = (text, position, function, takesNoObject);
        LuaNative.SetTop(L, 0);
        LuaNative.PushPointer(L, Failed);
        return 1;
    }

    /// <summary>
    /// Called by "errors.lua": the text, the position of the bad argument or 0, the function's name, and whether a call of a static
    /// function had the wrong arguments.
    /// </summary>
    [UnmanagedCallersOnly]
    internal static int TakeFailure(nint L)
    {
        LuaStack.Push(L, failure.Text);
        LuaNative.PushInteger(L, failure.Position);
        LuaStack.Push(L, failure.Function);
        LuaStack.Push(L, failure.TakesNoObject);
        return 4;
    }

    /// <summary>
    /// Whether the message is one of the runtime or its libraries, such as "Index was outside the bounds of the array". It says
    /// nothing to a script's author. File errors do not count: they name the file.
    /// </summary>
    static bool IsOfTheRuntime(Exception error) =>
        error is NullReferenceException or IndexOutOfRangeException or InvalidCastException or ArithmeticException or ArgumentException { ParamName: not null }
        || error is not (IOException or UnauthorizedAccessException)
            && error.TargetSite?.Module.Assembly.GetName().Name is { } thrower && thrower.StartsWith("System.", StringComparison.Ordinal);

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
        return call.ListsArguments ? $": got ({ListArguments(L, 1 + receivers)})" : "";
    }

    /// <summary>Their types, or the values of numbers.</summary>
    static string ListArguments(nint L, int first, bool withValues = false)
    {
        var arguments = new List<string>();
        for (int i = first; i <= LuaNative.GetTop(L); i++)
            arguments.Add(withValues && LuaNative.TypeAt(L, i) == LuaType.Number ? LuaStack.GetText(L, i)! : LuaStack.DescribeAt(L, i));
        return string.Join(", ", arguments);
    }

    /// <summary>Whether a method was called like a function, or on its class. Nil in place of the object is another mistake.</summary>
    static bool LacksReceiver(nint L, Type receiver) =>
        !LuaStack.IsNull(L, 1) && !receiver.IsInstanceOfType(ObjectTable.Read(L, 1));

    /// <summary>No overload takes these arguments.</summary>
    public static Exception NoOverload(LuaArgumentException? cause = null) =>
        new LuaCallException("invalid arguments to method: {0}", cause) { ListsArguments = true };
    /// <summary>No constructor takes these arguments; the function's name is "Class.New".</summary>
    public static Exception NoConstructor(LuaArgumentException? cause = null) =>
        new LuaCallException("invalid arguments to ctor method: {0}", cause) { ListsArguments = true };

    internal static Exception Expected(nint L, int position, string expected) =>
        new LuaArgumentException(position, $"{expected} expected, got {LuaStack.DescribeAt(L, position)}");
}
