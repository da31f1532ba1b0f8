namespace Scripting;

/// <summary>
/// A Lua function that native code can call. Errors are reported by the state, never thrown, and give the default
/// result; a released function does nothing. For calls that happen every frame there is the form in steps:
/// <see cref="BeginPCall"/>, <see cref="Push{T}"/> for each argument, <see cref="PCall"/>, <see cref="Result{T}"/>, <see cref="EndPCall"/>.
/// </summary>
public sealed class LuaFunction : LuaHandle
{
    internal LuaFunction(nint L) : base(L) { }

    /// <summary>A new handle to the value at that position.</summary>
    public static LuaFunction At(nint L, int position)
    {
        LuaNative.PushValue(L, position);
        return new LuaFunction(L);
    }

    public void BeginPCall() => State.BeginCall(this);
    public void Push<T>(T value) => LuaStack.Push(State.L, value);
    /// <summary>False when the function failed.</summary>
    public bool PCall() => State.RunCall();
    /// <summary>After <see cref="PCall"/>: the result of that number, 1 being the first.</summary>
    public T? Result<T>(int number = 1) => State.Result<T>(number);
    public void EndPCall() => State.EndCall();

    public void Call() { BeginPCall(); Finish(); }
    public void Call<T1>(T1 a1) { BeginPCall(); Push(a1); Finish(); }
    public void Call<T1, T2>(T1 a1, T2 a2) { BeginPCall(); Push(a1); Push(a2); Finish(); }
    public void Call<T1, T2, T3>(T1 a1, T2 a2, T3 a3) { BeginPCall(); Push(a1); Push(a2); Push(a3); Finish(); }
    public void Call<T1, T2, T3, T4>(T1 a1, T2 a2, T3 a3, T4 a4) { BeginPCall(); Push(a1); Push(a2); Push(a3); Push(a4); Finish(); }
    public void Call<T1, T2, T3, T4, T5>(T1 a1, T2 a2, T3 a3, T4 a4, T5 a5) { BeginPCall(); Push(a1); Push(a2); Push(a3); Push(a4); Push(a5); Finish(); }
    public void Call<T1, T2, T3, T4, T5, T6>(T1 a1, T2 a2, T3 a3, T4 a4, T5 a5, T6 a6) { BeginPCall(); Push(a1); Push(a2); Push(a3); Push(a4); Push(a5); Push(a6); Finish(); }
    public void Call<T1, T2, T3, T4, T5, T6, T7>(T1 a1, T2 a2, T3 a3, T4 a4, T5 a5, T6 a6, T7 a7) { BeginPCall(); Push(a1); Push(a2); Push(a3); Push(a4); Push(a5); Push(a6); Push(a7); Finish(); }
    public void Call<T1, T2, T3, T4, T5, T6, T7, T8>(T1 a1, T2 a2, T3 a3, T4 a4, T5 a5, T6 a6, T7 a7, T8 a8) { BeginPCall(); Push(a1); Push(a2); Push(a3); Push(a4); Push(a5); Push(a6); Push(a7); Push(a8); Finish(); }

    public R? Invoke<R>() { BeginPCall(); return Finish<R>(); }
    public R? Invoke<T1, R>(T1 a1) { BeginPCall(); Push(a1); return Finish<R>(); }
    public R? Invoke<T1, T2, R>(T1 a1, T2 a2) { BeginPCall(); Push(a1); Push(a2); return Finish<R>(); }
    public R? Invoke<T1, T2, T3, R>(T1 a1, T2 a2, T3 a3) { BeginPCall(); Push(a1); Push(a2); Push(a3); return Finish<R>(); }
    public R? Invoke<T1, T2, T3, T4, R>(T1 a1, T2 a2, T3 a3, T4 a4) { BeginPCall(); Push(a1); Push(a2); Push(a3); Push(a4); return Finish<R>(); }
    public R? Invoke<T1, T2, T3, T4, T5, R>(T1 a1, T2 a2, T3 a3, T4 a4, T5 a5) { BeginPCall(); Push(a1); Push(a2); Push(a3); Push(a4); Push(a5); return Finish<R>(); }
    public R? Invoke<T1, T2, T3, T4, T5, T6, R>(T1 a1, T2 a2, T3 a3, T4 a4, T5 a5, T6 a6) { BeginPCall(); Push(a1); Push(a2); Push(a3); Push(a4); Push(a5); Push(a6); return Finish<R>(); }
    public R? Invoke<T1, T2, T3, T4, T5, T6, T7, R>(T1 a1, T2 a2, T3 a3, T4 a4, T5 a5, T6 a6, T7 a7) { BeginPCall(); Push(a1); Push(a2); Push(a3); Push(a4); Push(a5); Push(a6); Push(a7); return Finish<R>(); }
    public R? Invoke<T1, T2, T3, T4, T5, T6, T7, T8, R>(T1 a1, T2 a2, T3 a3, T4 a4, T5 a5, T6 a6, T7 a7, T8 a8) { BeginPCall(); Push(a1); Push(a2); Push(a3); Push(a4); Push(a5); Push(a6); Push(a7); Push(a8); return Finish<R>(); }

    /// <summary>All results; null when the function failed or is released.</summary>
    public object?[]? LazyCall(params object?[] arguments)
    {
        if (!LuaNative.CheckStack(State.L, arguments.Length + LuaNative.GuaranteedSlots))
            throw new ArgumentException($"the Lua stack has no room for {arguments.Length} arguments");
        BeginPCall();
        foreach (var argument in arguments) Push(argument);
        var results = PCall() ? State.Results() : null;
        EndPCall();
        return results;
    }

    void Finish()
    {
        PCall();
        EndPCall();
    }

    R? Finish<R>()
    {
        var result = PCall() ? Result<R>() : default;
        EndPCall();
        return result;
    }
}
