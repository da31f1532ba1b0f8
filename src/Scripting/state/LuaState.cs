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

    /// <summary>The sentinel that a failing wrap returns before its error. Scripts cannot forge it.</summary>
    internal static readonly void* FailureMark = (void*)0xFA11;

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
        int errors = Run("errors", new(FailureMark));
        TracebackHandler = Keep("traceback");
        getField = Keep("get");
        setField = Keep("set");
        textOf = Keep("text");
        entriesOf = Keep("entries");
        room = Keep("room");
        Run("coroutines", 0, errors);
        Run("objects");
        notes = Keep("notes");
        userdata = Keep("userdata");
        LuaStack.Push(L, "collected");
        LuaNative.RawGet(L, -2);
        Run("classes", 0, errors, LuaNative.GetTop(L));
        ClassFunctions = new(L);
        LuaStack.KeepVectorNames(L, Run("vectors"));
        Run("struct");
        Run("pb");
        Run("sandbox");
        runSandboxed = Keep("run");
        LuaNative.PushFunction(L, &HasRoom);
        LuaNative.PushFunction(L, &Quit);
        Run("libraries", 0, errors, LuaNative.GetTop(L) - 1, LuaNative.GetTop(L));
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
    static int Quit(nint L)
    {
        EbonEngine.Application.Quit();
        return 0;
    }

    /// <summary>Runs a file with a pointer or with values from the stack; leaves its table on top and returns the position.</summary>
    int Run(string file, nint pointer = 0, params ReadOnlySpan<int> arguments)
    {
        using var stream = typeof(LuaState).Assembly.GetManifestResourceStream($"Scripting.lua.{file}.lua")!;
        byte[] text = new byte[stream.Length];
        stream.ReadExactly(text);
        bool loaded = LuaNative.LoadBuffer(L, text, $"=native {file}.lua");
        if (loaded && pointer != 0) LuaNative.PushPointer(L, (void*)pointer);
        foreach (int argument in arguments) LuaNative.PushValue(L, argument);
        if (!loaded || !LuaNative.ProtectedCall(L, pointer != 0 ? 1 : arguments.Length, 1))
            throw new InvalidOperationException(LuaStack.GetText(L, -1));
        return LuaNative.GetTop(L);
    }
}
