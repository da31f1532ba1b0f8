using Scripting;

namespace Client.Actor;

/// <summary>
/// Owns a script function that is called at most once. The slot is empty before the function runs, so the script may
/// put the next one there, or destroy the owner.
/// </summary>
struct PendingCallback
{
    LuaFunction? function;

    /// <summary>True from <see cref="Set"/>, even with a null function, until the slot is emptied.</summary>
    public bool IsPending { get; private set; }

    /// <summary>A function that was still waiting is released and never called.</summary>
    public void Set(LuaFunction? next)
    {
        Drop();
        function = next;
        IsPending = true;
    }

    public void Drop() => Take().function?.Dispose();

    /// <summary>Empties the slot; the result holds the function now.</summary>
    public PendingCallback Take()
    {
        var taken = this;
        this = default;
        return taken;
    }

    public void Run()
    {
        using var running = Take().function;
        running?.Call();
    }
}
