namespace Scripting;

/// <summary>
/// A handle for calling a Lua function. Errors are reported through the state, never thrown, and give the default result. Calling
/// a released function does nothing. Per-frame calls can use the stepwise form: <see cref="BeginPCall"/>, <see cref="Push{T}"/>
/// for each argument, <see cref="PCall"/>, <see cref="Result{T}"/>, <see cref="EndPCall"/>. Each number of
/// arguments has its own overload, so that a call allocates neither an array nor boxes.
/// </summary>
public sealed class LuaFunction : LuaHandle
{
    /// <summary>The saved stack top of each stepwise call in progress.</summary>
    static readonly Stack<int> begun = new();

    internal LuaFunction(nint L) : base(L) { }

    /// <summary>A new handle to the value at that position.</summary>
    public static LuaFunction At(nint L, int position)
    {
        LuaNative.PushValue(L, position);
        return new LuaFunction(L);
    }

    /// <param name="arguments">The argument count; needed only above 12.</param>
    public void BeginPCall(int arguments = 0)
    {
        if (arguments > 12) MakeRoom(arguments);
        begun.Push(Begin());
    }
    public void Push<T>(T value) => LuaStack.Push(State.L, value);
    /// <summary>False when the function failed.</summary>
    public bool PCall() => State.RunCall(begun.Peek());
    /// <summary>Reads a result after <see cref="PCall"/>, counting from 1.</summary>
    public T? Result<T>(int number = 1) => State.Result<T>(begun.Peek(), number);
    public void EndPCall() => State.EndCall(begun.Pop());

    public void Call() { int start = Begin(); Finish(start); }
    public void Call<T1>(T1 a1) { int start = Begin(); Push(a1); Finish(start); }
    public void Call<T1, T2>(T1 a1, T2 a2) { int start = Begin(); Push(a1); Push(a2); Finish(start); }
    public void Call<T1, T2, T3>(T1 a1, T2 a2, T3 a3) { int start = Begin(); Push(a1); Push(a2); Push(a3); Finish(start); }
    public void Call<T1, T2, T3, T4>(T1 a1, T2 a2, T3 a3, T4 a4) { int start = Begin(); Push(a1); Push(a2); Push(a3); Push(a4); Finish(start); }
    public void Call<T1, T2, T3, T4, T5>(T1 a1, T2 a2, T3 a3, T4 a4, T5 a5)
    {
        int start = Begin();
        Push(a1);
        Push(a2);
        Push(a3);
        Push(a4);
        Push(a5);
        Finish(start);
    }
    public void Call<T1, T2, T3, T4, T5, T6>(T1 a1, T2 a2, T3 a3, T4 a4, T5 a5, T6 a6)
    {
        int start = Begin();
        Push(a1);
        Push(a2);
        Push(a3);
        Push(a4);
        Push(a5);
        Push(a6);
        Finish(start);
    }
    public void Call<T1, T2, T3, T4, T5, T6, T7>(T1 a1, T2 a2, T3 a3, T4 a4, T5 a5, T6 a6, T7 a7)
    {
        int start = Begin();
        Push(a1);
        Push(a2);
        Push(a3);
        Push(a4);
        Push(a5);
        Push(a6);
        Push(a7);
        Finish(start);
    }
    public void Call<T1, T2, T3, T4, T5, T6, T7, T8>(T1 a1, T2 a2, T3 a3, T4 a4, T5 a5, T6 a6, T7 a7, T8 a8)
    {
        int start = Begin();
        Push(a1);
        Push(a2);
        Push(a3);
        Push(a4);
        Push(a5);
        Push(a6);
        Push(a7);
        Push(a8);
        Finish(start);
    }

    public R? Invoke<R>() { int start = Begin(); return Finish<R>(start); }
    public R? Invoke<T1, R>(T1 a1) { int start = Begin(); Push(a1); return Finish<R>(start); }
    public R? Invoke<T1, T2, R>(T1 a1, T2 a2) { int start = Begin(); Push(a1); Push(a2); return Finish<R>(start); }
    public R? Invoke<T1, T2, T3, R>(T1 a1, T2 a2, T3 a3) { int start = Begin(); Push(a1); Push(a2); Push(a3); return Finish<R>(start); }
    public R? Invoke<T1, T2, T3, T4, R>(T1 a1, T2 a2, T3 a3, T4 a4) { int start = Begin(); Push(a1); Push(a2); Push(a3); Push(a4); return Finish<R>(start); }
    public R? Invoke<T1, T2, T3, T4, T5, R>(T1 a1, T2 a2, T3 a3, T4 a4, T5 a5)
    {
        int start = Begin();
        Push(a1);
        Push(a2);
        Push(a3);
        Push(a4);
        Push(a5);
        return Finish<R>(start);
    }
    public R? Invoke<T1, T2, T3, T4, T5, T6, R>(T1 a1, T2 a2, T3 a3, T4 a4, T5 a5, T6 a6)
    {
        int start = Begin();
        Push(a1);
        Push(a2);
        Push(a3);
        Push(a4);
        Push(a5);
        Push(a6);
        return Finish<R>(start);
    }
    public R? Invoke<T1, T2, T3, T4, T5, T6, T7, R>(T1 a1, T2 a2, T3 a3, T4 a4, T5 a5, T6 a6, T7 a7)
    {
        int start = Begin();
        Push(a1);
        Push(a2);
        Push(a3);
        Push(a4);
        Push(a5);
        Push(a6);
        Push(a7);
        return Finish<R>(start);
    }
    public R? Invoke<T1, T2, T3, T4, T5, T6, T7, T8, R>(T1 a1, T2 a2, T3 a3, T4 a4, T5 a5, T6 a6, T7 a7, T8 a8)
    {
        int start = Begin();
        Push(a1);
        Push(a2);
        Push(a3);
        Push(a4);
        Push(a5);
        Push(a6);
        Push(a7);
        Push(a8);
        return Finish<R>(start);
    }

    /// <summary>All results; null when the function failed or is released.</summary>
    public object?[]? LazyCall(params object?[] arguments)
    {
        MakeRoom(arguments.Length);
        int start = Begin();
        foreach (object? argument in arguments) Push(argument);
        object?[]? results = State.RunCall(start) ? State.ValuesAbove(start + 1) : null;
        State.EndCall(start);
        return results;
    }

    void MakeRoom(int arguments)
    {
        if (!LuaNative.CheckStack(State.L, arguments + LuaNative.GuaranteedSlots))
            throw new ArgumentException($"the Lua stack has no room for {arguments} arguments");
    }

    int Begin() => State.BeginCall(this);

    void Finish(int start)
    {
        State.RunCall(start);
        State.EndCall(start);
    }

    R? Finish<R>(int start)
    {
        var result = State.RunCall(start) ? State.Result<R>(start, 1) : default;
        State.EndCall(start);
        return result;
    }
}
