using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Scripting;

/// <summary>
/// The client's only Lua state. Main thread only. Every call is protected: a script error is reported through
/// <see cref="OnError"/> and never thrown to the caller.
/// </summary>
public sealed unsafe partial class LuaState : IDisposable
{
    static LuaState? current;

    // Static, since only one state is open at a time.
    internal static LuaFrame.Constant TracebackHandler, ClassFunctions;
    LuaFrame.Constant getField, setField, textOf, entriesOf, room, runSandboxed;

    public static LuaState Current => current ?? throw new InvalidOperationException("the Lua state is not open");

    public nint L { get; private set; }
    public bool IsOpen => L != 0;
    public ObjectTable Objects { get; }
    internal LuaTypes Types { get; }

    /// <summary>Receives every error that is not returned to a caller.</summary>
    public Action<string> OnError { get; set; } = static text => Console.Error.WriteLine(text);

    /// <summary>Receives mistakes that do not stop the script.</summary>
    public Action<string> OnWarning { get; set; } = static text => Console.Error.WriteLine(text);

    /// <summary>Opens the libraries and registers the base types.</summary>
    public LuaState()
    {
        if (current != null) throw new InvalidOperationException("another Lua state is open");
        current = this;
        L = LuaNative.luaL_newstate();
        LuaNative.luaL_openlibs(L);
        OpenLibraries(out var notes, out var userdata);
        Objects = new ObjectTable(notes, userdata);
        Types = new LuaTypes();
        BaseTypes.Register(L);
    }

    /// <summary>Releases leaked handles and objects that Lua no longer holds. Once per frame.</summary>
    public void Collect()
    {
        LuaHandle.ReleaseLeaked(this);
        Objects.ReadNotes(this);
        Objects.SweepDestroyed();
    }

    public void Dispose()
    {
        if (!IsOpen) return;
        LuaNative.lua_close(L);
        L = 0;
        current = null;
    }

    /// <summary>Runs the binding layer's Lua files, and keeps references to the functions that native code calls.</summary>
    void OpenLibraries(out LuaFrame.Constant notes, out LuaFrame.Constant userdata)
    {
        // Every file returns one table. Each captures the functions that scripts may replace.
        Run("traversal");
        LuaNative.PushPointer(L, LuaError.Failed);
        LuaNative.PushFunction(L, &LuaError.TakeFailure);
        int errors = Run("errors", LuaNative.GetTop(L) - 1, LuaNative.GetTop(L));
        TracebackHandler = Keep("traceback");
        getField = Keep("get");
        setField = Keep("set");
        textOf = Keep("text");
        entriesOf = Keep("entries");
        room = Keep("room");
        Run("coroutines", errors);
        Run("objects");
        notes = Keep("notes");
        userdata = Keep("userdata");
        LuaStack.Push(L, "collected");
        LuaNative.RawGet(L, -2);
        LuaNative.PushFunction(L, &Warn);
        Run("classes", errors, LuaNative.GetTop(L) - 1, LuaNative.GetTop(L));
        ClassFunctions = new(L);
        LuaStack.KeepVectorNames(L, Run("vectors"));
        Run("struct");
        Run("pb");
        Run("sandbox");
        runSandboxed = Keep("run");
        LuaNative.PushFunction(L, &HasRoom);
        LuaNative.PushFunction(L, &Quit);
        Run("libraries", errors, LuaNative.GetTop(L) - 1, LuaNative.GetTop(L));
        LuaNative.SetTop(L, 0);

        LuaFrame.Constant Keep(string field)
        {
            LuaStack.Push(L, field);
            LuaNative.RawGet(L, -2);
            return new(L);
        }
    }

    /// <summary>Whether the native stack has room for another library call that calls back into Lua.</summary>
    [UnmanagedCallersOnly]
    static int HasRoom(nint L)
    {
        LuaNative.PushBoolean(L, RuntimeHelpers.TryEnsureSufficientExecutionStack());
        return 1;
    }

    [UnmanagedCallersOnly]
    static int Warn(nint L)
    {
        try { Current.OnWarning(LuaStack.GetText(L, 1) ?? ""); }
        catch (Exception e) { Console.Error.WriteLine(e); }
        return 0;
    }

    [UnmanagedCallersOnly]
    static int Quit(nint L)
    {
        EbonEngine.Application.Quit();
        return 0;
    }

    /// <summary>Runs a file with values from the stack; leaves its table on top and returns the position.</summary>
    int Run(string file, params ReadOnlySpan<int> arguments)
    {
        using var stream = typeof(LuaState).Assembly.GetManifestResourceStream($"Scripting.lua.{file}.lua")!;
        byte[] text = new byte[stream.Length];
        stream.ReadExactly(text);
        bool loaded = LuaNative.LoadBuffer(L, text, $"=native {file}.lua");
        foreach (int argument in arguments) LuaNative.PushValue(L, argument);
        if (!loaded || !LuaNative.ProtectedCall(L, arguments.Length, 1))
            throw new InvalidOperationException(LuaStack.GetText(L, -1));
        return LuaNative.GetTop(L);
    }
}
