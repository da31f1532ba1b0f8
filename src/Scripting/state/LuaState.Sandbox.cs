namespace Scripting;

public sealed unsafe partial class LuaState
{
    /// <summary>
    /// Runs untrusted text in a sandbox with step, time and memory limits. Returns its private table of globals, or null on
    /// failure.
    /// </summary>
    public LuaTable? RunSandboxed(string text, string chunkName, out string? error)
    {
        int top = LuaNative.GetTop(L);
        runSandboxed.Push(L);
        LuaStack.Push(L, text);
        LuaStack.Push(L, chunkName);
        bool ended = LuaNative.ProtectedCall(L, 2, 2);
        var globals = ended && LuaNative.TypeAt(L, top + 1) == LuaType.Table ? LuaTable.At(L, top + 1) : null;
        error = globals is null ? LuaStack.GetText(L, -1) ?? "it failed" : null;
        LuaNative.SetTop(L, top);
        return globals;
    }
}
