using System.Text;

namespace Scripting;

public sealed unsafe partial class LuaState
{
    int reporting;

    /// <summary>
    /// Pushes the traceback handler and the function; the caller pushes the arguments. Returns the previous stack top, which the
    /// other steps of the call need.
    /// </summary>
    internal int BeginCall(LuaFunction function)
    {
        ObjectDisposedException.ThrowIf(!IsOpen, this);
        int start = LuaNative.GetTop(L);
        TracebackHandler.Push(L);
        function.PushTo(L);
        return start;
    }

    /// <summary>False, without results, when the function failed or is released.</summary>
    internal bool RunCall(int start)
    {
        if (LuaNative.TypeAt(L, start + 2) == LuaType.Nil) return false;
        if (Run(LuaNative.GetTop(L) - start - 2, start + 1) is not { } error) return true;
        LuaNative.SetTop(L, start + 1);
        Report(error);
        return false;
    }

    internal T? Result<T>(int start, int number) => LuaStack.Get<T>(L, start + 1 + number);
    internal void EndCall(int start) => LuaNative.SetTop(L, start);

    /// <summary>Everything above that position.</summary>
    internal object?[] ValuesAbove(int position)
    {
        object?[] values = new object?[LuaNative.GetTop(L) - position];
        for (int i = 0; i < values.Length; i++) values[i] = LuaStack.GetValue(L, position + 1 + i);
        return values;
    }

    /// <summary>Calls the function below its arguments. Leaves the results on success; otherwise returns the error.</summary>
    string? Run(int arguments, int handler) =>
        LuaNative.ProtectedCall(L, arguments, LuaNative.MultipleResults, handler) ? null : TakeError();

    string TakeError()
    {
        string error = LuaStack.GetText(L, -1) ?? $"error object is a {LuaStack.DescribeAt(L, -1)} value";
        LuaNative.Pop(L);
        return error;
    }

    /// <summary>
    /// Passes an error to <see cref="OnError"/>. The handler may run Lua for a traceback, so reports can nest; beyond one nested
    /// report they are dropped, to prevent endless recursion.
    /// </summary>
    public void Report(string error)
    {
        if (reporting == 2) return;
        reporting++;
        try { OnError(error); }
        catch (Exception e) { Console.Error.WriteLine($"{error}\nand while this was reported: {e}"); }
        finally { reporting--; }
    }

    /// <summary>Runs text as a chunk. An error is reported and gives null.</summary>
    public object?[]? DoString(string text, string chunkName = "LuaState.DoString") => DoBytes(Encoding.UTF8.GetBytes(text), chunkName);

    public object?[]? DoBytes(ReadOnlySpan<byte> text, string chunkName)
    {
        object?[]? results = DoBytes(text, chunkName, out string? error);
        if (error != null) Report(error);
        return results;
    }

    /// <summary>Returns the error to the caller instead of reporting it.</summary>
    public object?[]? DoBytes(ReadOnlySpan<byte> text, string chunkName, out string? error)
    {
        int top = LuaNative.GetTop(L);
        TracebackHandler.Push(L);
        error = LuaNative.LoadBuffer(L, text, chunkName) ? Run(0, top + 1) : TakeError();
        object?[]? results = error == null ? ValuesAbove(top + 1) : null;
        LuaNative.SetTop(L, top);
        return results;
    }

    /// <summary>
    /// Checks the syntax without running anything. Returns the first error's line and message, or null. Needs no open state.
    /// </summary>
    public static (int Line, string Cause)? FindSyntaxError(ReadOnlySpan<byte> text)
    {
        nint compiler = LuaNative.luaL_newstate();
        try
        {
            // The message begins with the chunk's name, which is empty here, and the line.
            if (LuaNative.LoadBuffer(compiler, text, "=")) return null;
            string[] message = LuaStack.GetText(compiler, -1)!.Split(':', 3);
            return message.Length == 3 && int.TryParse(message[1], out int line) ? (line, message[2].Trim()) : (1, string.Join(':', message));
        }
        finally { LuaNative.lua_close(compiler); }
    }

    // A parameter L is the caller's stack: a coroutine has one of its own.

    /// <summary>Pops a value and a key and pushes the field, using metamethods. On failure it pushes nil and returns false.</summary>
    public bool Index(nint L)
    {
        if (LuaNative.TypeAt(L, -2) == LuaType.Table)
        {
            LuaNative.PushValue(L, -1);
            LuaNative.RawGet(L, -3);
            if (LuaNative.TypeAt(L, -1) != LuaType.Nil || !LuaNative.GetMetatable(L, -3))
            {
                LuaNative.Replace(L, -3);
                LuaNative.Pop(L);
                return true;
            }
            LuaNative.Pop(L, 2);
        }
        getField.Push(L);
        LuaNative.Insert(L, -3);
        if (LuaNative.ProtectedCall(L, 2, 1)) return true;
        LuaNative.Pop(L);
        LuaNative.PushNil(L);
        return false;
    }

    /// <summary>
    /// Pops a value, a key and the field's new value, and assigns it using metamethods. A failure is reported and returns false.
    /// </summary>
    public bool SetIndex(nint L)
    {
        setField.Push(L);
        LuaNative.Insert(L, -4);
        if (LuaNative.ProtectedCall(L, 3, 0)) return true;
        Report(TakeError());
        return false;
    }

    /// <summary>Calls the global "tostring" on a value; null if the result is not a string. Throws if the call fails.</summary>
    public string? ToText(nint L, int position)
    {
        int value = position > 0 ? position : LuaNative.GetTop(L) + 1 + position;
        textOf.Push(L);
        LuaNative.PushValue(L, value);
        bool done = LuaNative.ProtectedCall(L, 1, 1);
        string? text = LuaNative.TypeAt(L, -1) == LuaType.String ? LuaStack.GetText(L, -1) : null;
        LuaNative.Pop(L);
        return done ? text : throw new LuaCallException(text ?? "error in tostring");
    }

    /// <summary>Replaces the table on top with a sequence of its alternating keys and values.</summary>
    internal bool Entries()
    {
        entriesOf.Push(L);
        LuaNative.Insert(L, -2);
        return LuaNative.ProtectedCall(L, 1, 1);
    }

    /// <summary>Growing the stack can raise an error, so it is done inside a protected call.</summary>
    internal bool MakeRoom(nint L, int extra)
    {
        if (extra + LuaFrame.Count(L) <= LuaNative.GuaranteedSlots) return true;
        room.Push(L);
        LuaNative.PushInteger(L, extra);
        if (LuaNative.ProtectedCall(L, 1, 0)) return true;
        LuaNative.Pop(L);
        return false;
    }
}
