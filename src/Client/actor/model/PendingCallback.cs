using Scripting;

namespace Client.Actor;

/// <summary>
/// Owns a script function that is called at most once. The slot is empty before the function runs, so the script may
/// put the next one there, or destroy the owner.
/// </summary>
struct PendingCallback
{
    LuaFunction? function;

    /// <summary>A function that was still waiting is released and never called.</summary>
    public void Set(LuaFunction? next)
    {
        function?.Dispose();
        function = next;
    }

    public void Drop() => Set(null);

    /// <summary>Empties the slot; the result holds the function now.</summary>
    public PendingCallback Take()
    {
        var taken = this;
        function = null;
        return taken;
    }

    public void Run()
    {
        using var running = function;
        function = null;
        running?.Call();
    }
}
