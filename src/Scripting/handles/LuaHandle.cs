using System.Collections.Concurrent;

namespace Scripting;

/// <summary>
/// A reference-counted handle to a Lua value. The count starts at 1; <see cref="Retain"/> increments it and <see cref="Dispose"/>
/// decrements it. At 0 the handle compares equal to null. A leaked handle is released by <see cref="LuaState.Collect"/> after its
/// finaliser has run.
/// </summary>
public abstract class LuaHandle : IDisposable
{
    static readonly ConcurrentQueue<(LuaState State, int Reference)> leaked = new();
    internal readonly LuaState State;
    int owners = 1;

    /// <summary>Pops the value on top of the stack.</summary>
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
        if (Reference > 0) leaked.Enqueue((State, Reference));
    }

    internal static void ReleaseLeaked(LuaState state)
    {
        while (leaked.TryDequeue(out var handle))
            if (handle.State == state) LuaNative.Unreference(state.L, handle.Reference);   // those of a closed state are gone with it
    }

    /// <summary>Pushes the value, or nil after the release.</summary>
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
