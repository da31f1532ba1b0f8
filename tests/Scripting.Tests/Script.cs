namespace Scripting.Tests;

/// <summary>An open Lua state with the example classes, and a way to run lines of script in it.</summary>
sealed class Script : IDisposable
{
    public readonly List<string> Errors = [];
    public readonly LuaState State;

    public Script()
    {
        State = new LuaState { OnError = Errors.Add };
        LuaRegister.OpenModule(State.L, null);
        foreach (var (_, _, register) in ExampleClasses.All) register!(State.L);
        LuaRegister.CloseModule(State.L);
    }

    /// <summary>The chunk's first result. An error fails the test.</summary>
    public object? Run(string text)
    {
        object?[]? results = State.DoBytes(System.Text.Encoding.UTF8.GetBytes(text), "test.lua", out string? error);
        Assert.Null(error);
        Assert.Empty(Errors);
        return results!.Length > 0 ? results[0] : null;
    }

    /// <summary>The first line of the error that the chunk ends with.</summary>
    public string Fail(string text)
    {
        State.DoBytes(System.Text.Encoding.UTF8.GetBytes(text), "@test.lua", out string? error);
        return Assert.IsType<string>(error).Split('\n')[0];
    }

    public void Dispose() => State.Dispose();
}
