/*
 * Lets code hold a delegate of unknown signature and call it later with typed arguments. The
 * constructor files the delegate by its return type, and each Call or Invoke overload casts it
 * back to the Action or Func that its own type arguments describe. The delegate runs directly on
 * the caller's thread, and its exceptions reach the caller.
 */
namespace Client.Script;

/// <summary>
/// Wraps an Action or Func of up to nine arguments. The type arguments must match exactly, or the cast throws. Call does nothing
/// for a Func, and Invoke does nothing for an Action. Kept for older games, like <see cref="NiceCallback"/>.
/// </summary>
public sealed class NativeFunction : IDisposable
{
    /// <summary>
    /// Exactly one of the two is set. The null one makes the other family of methods do nothing.
    /// </summary>
    readonly Delegate? callable, invokable;

    public NativeFunction(Delegate function)
    {
        // Looks at the method's return type, not the delegate's type. A custom delegate type is
        // therefore accepted here, but fails in the later cast, even if its signature matches.
        if (function.Method.ReturnType == typeof(void)) callable = function;
        else invokable = function;
    }

    /// <summary>
    /// Casting null succeeds, so a wrapped Func is skipped quietly. A wrapped Action&lt;int&gt; is
    /// not null and throws InvalidCastException here.
    /// </summary>
    public void Call() => ((Action?)callable)?.Invoke();
    /// <summary>
    /// T1 is inferred from the argument's static type: Call(5) looks for Action&lt;int&gt; and
    /// throws if the delegate is an Action&lt;long&gt;. Write Call&lt;long&gt;(5) in that case.
    /// </summary>
    public void Call<T1>(T1 a1) => ((Action<T1>?)callable)?.Invoke(a1);
    public void Call<T1, T2>(T1 a1, T2 a2) => ((Action<T1, T2>?)callable)?.Invoke(a1, a2);
    public void Call<T1, T2, T3>(T1 a1, T2 a2, T3 a3) => ((Action<T1, T2, T3>?)callable)?.Invoke(a1, a2, a3);
    public void Call<T1, T2, T3, T4>(T1 a1, T2 a2, T3 a3, T4 a4) => ((Action<T1, T2, T3, T4>?)callable)?.Invoke(a1, a2, a3, a4);
    public void Call<T1, T2, T3, T4, T5>(T1 a1, T2 a2, T3 a3, T4 a4, T5 a5) => ((Action<T1, T2, T3, T4, T5>?)callable)?.Invoke(a1, a2, a3, a4, a5);
    public void Call<T1, T2, T3, T4, T5, T6>(T1 a1, T2 a2, T3 a3, T4 a4, T5 a5, T6 a6) =>
        ((Action<T1, T2, T3, T4, T5, T6>?)callable)?.Invoke(a1, a2, a3, a4, a5, a6);
    public void Call<T1, T2, T3, T4, T5, T6, T7>(T1 a1, T2 a2, T3 a3, T4 a4, T5 a5, T6 a6, T7 a7) =>
        ((Action<T1, T2, T3, T4, T5, T6, T7>?)callable)?.Invoke(a1, a2, a3, a4, a5, a6, a7);
    public void Call<T1, T2, T3, T4, T5, T6, T7, T8>(T1 a1, T2 a2, T3 a3, T4 a4, T5 a5, T6 a6, T7 a7, T8 a8) =>
        ((Action<T1, T2, T3, T4, T5, T6, T7, T8>?)callable)?.Invoke(a1, a2, a3, a4, a5, a6, a7, a8);
    public void Call<T1, T2, T3, T4, T5, T6, T7, T8, T9>(T1 a1, T2 a2, T3 a3, T4 a4, T5 a5, T6 a6, T7 a7, T8 a8, T9 a9) =>
        ((Action<T1, T2, T3, T4, T5, T6, T7, T8, T9>?)callable)?.Invoke(a1, a2, a3, a4, a5, a6, a7, a8, a9);

    /// <summary>
    /// For a wrapped Action the result is default, such as 0 for int, which looks the same as a
    /// Func that returned 0.
    /// </summary>
    public R? Invoke<R>() => (Func<R>?)invokable is { } f ? f() : default;
    /// <summary>
    /// R comes last and cannot be inferred, so callers must write all the type arguments, as in
    /// Invoke&lt;int, string&gt;(5).
    /// </summary>
    public R? Invoke<T1, R>(T1 a1) => (Func<T1, R>?)invokable is { } f ? f(a1) : default;
    public R? Invoke<T1, T2, R>(T1 a1, T2 a2) => (Func<T1, T2, R>?)invokable is { } f ? f(a1, a2) : default;
    public R? Invoke<T1, T2, T3, R>(T1 a1, T2 a2, T3 a3) => (Func<T1, T2, T3, R>?)invokable is { } f ? f(a1, a2, a3) : default;
    public R? Invoke<T1, T2, T3, T4, R>(T1 a1, T2 a2, T3 a3, T4 a4) => (Func<T1, T2, T3, T4, R>?)invokable is { } f ? f(a1, a2, a3, a4) : default;
    public R? Invoke<T1, T2, T3, T4, T5, R>(T1 a1, T2 a2, T3 a3, T4 a4, T5 a5) =>
        (Func<T1, T2, T3, T4, T5, R>?)invokable is { } f ? f(a1, a2, a3, a4, a5) : default;
    public R? Invoke<T1, T2, T3, T4, T5, T6, R>(T1 a1, T2 a2, T3 a3, T4 a4, T5 a5, T6 a6) =>
        (Func<T1, T2, T3, T4, T5, T6, R>?)invokable is { } f ? f(a1, a2, a3, a4, a5, a6) : default;
    public R? Invoke<T1, T2, T3, T4, T5, T6, T7, R>(T1 a1, T2 a2, T3 a3, T4 a4, T5 a5, T6 a6, T7 a7) =>
        (Func<T1, T2, T3, T4, T5, T6, T7, R>?)invokable is { } f ? f(a1, a2, a3, a4, a5, a6, a7) : default;
    public R? Invoke<T1, T2, T3, T4, T5, T6, T7, T8, R>(T1 a1, T2 a2, T3 a3, T4 a4, T5 a5, T6 a6, T7 a7, T8 a8) =>
        (Func<T1, T2, T3, T4, T5, T6, T7, T8, R>?)invokable is { } f ? f(a1, a2, a3, a4, a5, a6, a7, a8) : default;
    public R? Invoke<T1, T2, T3, T4, T5, T6, T7, T8, T9, R>(T1 a1, T2 a2, T3 a3, T4 a4, T5 a5, T6 a6, T7 a7, T8 a8, T9 a9) =>
        (Func<T1, T2, T3, T4, T5, T6, T7, T8, T9, R>?)invokable is { } f ? f(a1, a2, a3, a4, a5, a6, a7, a8, a9) : default;

    /// <summary>
    /// Releases nothing: the delegate stays referenced, and Call and Invoke still work afterwards.
    /// </summary>
    public void Dispose() { }
}
