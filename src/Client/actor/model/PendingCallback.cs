using Scripting;

namespace Client.Actor;

/// <summary>
/// Owns a script function that is called at most once. The slot is empty before the function runs, so the script may
/// put the next one there, or destroy the owner.
/// </summary>
struct PendingCallback
{
    LuaFunction? function;

    public readonly bool IsPending => function is not null;

    /// <summary>A function that was still waiting is released and never called.</summary>
    public void Set(LuaFunction? next)
    {
        Drop();
        function = next;
    }

    /// <summary>Takes over the function that waits in another slot.</summary>
    public void Take(ref PendingCallback other) => Set(other.Take());

    public void Drop() => Take()?.Dispose();

    public void Run()
    {
        using var running = Take();
        running?.Call();
    }

    LuaFunction? Take()
    {
        var taken = function;
        function = null;
        return taken;
    }
}
