namespace Scripting;

public sealed unsafe partial class LuaState
{
    /// <summary>
    /// Runs text that comes from outside and can only compute and fill tables, within a limit of steps, time and memory. Gives the
    /// globals that it has set, which nobody else sees; none when it fails.
    /// </summary>
    public LuaTable? RunConfined(string text, string chunkName, out string? error)
    {
        int top = LuaNative.GetTop(L);
        runConfined.Push(L);
        LuaStack.Push(L, text);
        LuaStack.Push(L, chunkName);
        bool ended = LuaNative.ProtectedCall(L, 2, 2);
        var globals = ended && LuaNative.TypeAt(L, top + 1) == LuaType.Table ? LuaTable.At(L, top + 1) : null;
        error = globals is null ? LuaStack.GetText(L, -1) ?? "it failed" : null;
        LuaNative.SetTop(L, top);
        return globals;
    }
}
