using System.Collections.Concurrent;

namespace Scripting;

/// <summary>
/// A Lua value held by native code. It has one owner when it is made; each further one calls <see cref="Retain"/>,
/// and each gives it up with <see cref="Dispose"/>. After the last it equals null. A handle that is merely forgotten is
/// released by the collection step after its finaliser has run.
/// </summary>
public abstract class LuaHandle : IDisposable
{
    static readonly ConcurrentQueue<(LuaState State, int Reference)> forgotten = new();
    internal readonly LuaState State;
    int owners = 1;

    /// <summary>Takes the value on top of the stack.</summary>
    private protected LuaHandle(nint L)
    {
        State = LuaState.Current;
        Reference = LuaNative.Reference(L);
    }

    /// <summary>The registry reference, 0 after the release.</summary>
    public int Reference { get; private set; }

    public void Retain() => owners++;

    public void Dispose()
    {
        if (Reference == 0 || --owners > 0) return;
        if (State.IsOpen) LuaNative.Unreference(State.L, Reference);
        Reference = 0;
        GC.SuppressFinalize(this);
    }

    ~LuaHandle()
    {
        if (Reference > 0) forgotten.Enqueue((State, Reference));
    }

    internal static void ReleaseForgotten(LuaState state)
    {
        while (forgotten.TryDequeue(out var handle))
            if (handle.State == state) LuaNative.Unreference(state.L, handle.Reference);
    }

    /// <summary>The value itself, or nil after the release.</summary>
    public void PushTo(nint L)
    {
        if (Reference == 0) LuaNative.PushNil(L);
        else LuaNative.PushReference(L, Reference);
    }

    bool Released => Reference == 0 || !State.IsOpen;

    public static bool operator ==(LuaHandle? a, LuaHandle? b) =>
        ReferenceEquals(a, b) || (a is null || a.Released) && (b is null || b.Released);
    public static bool operator !=(LuaHandle? a, LuaHandle? b) => !(a == b);
    public sealed override bool Equals(object? other) => ReferenceEquals(this, other);
    public sealed override int GetHashCode() => System.Runtime.CompilerServices.RuntimeHelpers.GetHashCode(this);
}
