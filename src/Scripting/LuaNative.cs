using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

[assembly: DisableRuntimeMarshalling]

namespace Scripting;

/// <summary>
/// Lua's C API, without the functions that can raise a Lua error: an error must never unwind through a managed frame. Operations
/// that need metamethods use the protected calls of <see cref="LuaState"/>. Functions that neither allocate nor call back
/// suppress the GC transition.
/// </summary>
public static unsafe partial class LuaNative
{
    const string Library = "luajit";

    public const int RegistryIndex = -10000, GlobalsIndex = -10002, MultipleResults = -1;
    /// <summary>The free stack slots that every call from Lua starts with.</summary>
    public const int GuaranteedSlots = 20;

    static nint library;

    static LuaNative() => NativeLibrary.SetDllImportResolver(typeof(LuaNative).Assembly, Resolve);

    static nint Resolve(string name, Assembly assembly, DllImportSearchPath? path)
    {
        // Called once per imported function. For those of libc, which are bound before Lua's library is loaded, 0 means the usual search.
        if (name != Library || library != 0) return library;
        foreach (string candidate in (ReadOnlySpan<string>)["libluajit-5.1.so.2", "libluajit-5.1.so", "libluajit.so"])
            if ((library = LuaLibraryLoader.Load(candidate)) != 0) return library;
        throw new DllNotFoundException("LuaJIT 2.1 (libluajit-5.1.so.2) is not installed");
    }

    // State
    [DllImport(Library)] internal static extern nint luaL_newstate();
    [DllImport(Library)] internal static extern void luaL_openlibs(nint L);
    [DllImport(Library)] internal static extern void lua_close(nint L);
    [DllImport(Library)] static extern int lua_gc(nint L, int what, int data);

    public static void CollectGarbage(nint L) => lua_gc(L, 2, 0);
    public static int CountKilobytes(nint L) => lua_gc(L, 3, 0);

    // Stack
    [SuppressGCTransition, DllImport(Library, EntryPoint = "lua_gettop")] public static extern int GetTop(nint L);
    [SuppressGCTransition, DllImport(Library, EntryPoint = "lua_settop")] public static extern void SetTop(nint L, int index);
    [SuppressGCTransition, DllImport(Library, EntryPoint = "lua_pushvalue")] public static extern void PushValue(nint L, int index);
    [SuppressGCTransition, DllImport(Library, EntryPoint = "lua_remove")] public static extern void Remove(nint L, int index);
    [SuppressGCTransition, DllImport(Library, EntryPoint = "lua_insert")] public static extern void Insert(nint L, int index);
    [SuppressGCTransition, DllImport(Library, EntryPoint = "lua_replace")] public static extern void Replace(nint L, int index);
    /// <summary>Grows the stack for that many more values; false on failure. Needed beyond <see cref="GuaranteedSlots"/>.</summary>
    public static bool CheckStack(nint L, int extra) => LuaState.Current.MakeRoom(L, extra);
    public static void Pop(nint L, int count = 1) => SetTop(L, -count - 1);

    // Reading values
    [SuppressGCTransition, DllImport(Library, EntryPoint = "lua_type")] public static extern LuaType TypeAt(nint L, int index);
    [SuppressGCTransition, DllImport(Library)] static extern int lua_rawequal(nint L, int a, int b);
    [SuppressGCTransition, DllImport(Library)] static extern int lua_toboolean(nint L, int index);
    [SuppressGCTransition, DllImport(Library, EntryPoint = "lua_tonumber")] public static extern double ToNumber(nint L, int index);
    [SuppressGCTransition, DllImport(Library, EntryPoint = "lua_touserdata")] public static extern void* ToUserdata(nint L, int index);
    [SuppressGCTransition, DllImport(Library, EntryPoint = "lua_topointer")] public static extern void* ToPointer(nint L, int index);
    [SuppressGCTransition, DllImport(Library, EntryPoint = "lua_tolstring")] static extern byte* TextOfString(nint L, int index, nuint* length);
    [SuppressGCTransition, DllImport(Library)] static extern nuint lua_objlen(nint L, int index);
    public static bool RawEqual(nint L, int a, int b) => lua_rawequal(L, a, b) != 0;
    public static bool ToBoolean(nint L, int index) => lua_toboolean(L, index) != 0;

    /// <summary>The bytes of a string value. Other types, including numbers, give an empty span.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static ReadOnlySpan<byte> ToBytes(nint L, int index) => LuaFrame.Bytes(L, index, out var bytes) ? bytes : AskForBytes(L, index);

    static ReadOnlySpan<byte> AskForBytes(nint L, int index)
    {
        if (TypeAt(L, index) != LuaType.String) return default;
        nuint length;
        byte* text = TextOfString(L, index, &length);
        return new(text, checked((int)length));
    }

    /// <summary>The length of a table's sequence or of a userdata's memory, without metamethods; 0 for anything else.</summary>
    public static int RawLength(nint L, int index) =>
        TypeAt(L, index) is LuaType.Table or LuaType.Userdata ? (int)lua_objlen(L, index) : 0;

    /// <summary>The size of a userdata's memory; 0 for a light userdata. Not valid for other types.</summary>
    internal static int RawSize(nint L, int index) => (int)lua_objlen(L, index);

    // Pushing values
    [SuppressGCTransition, DllImport(Library, EntryPoint = "lua_pushnil")] public static extern void PushNil(nint L);
    [SuppressGCTransition, DllImport(Library, EntryPoint = "lua_pushnumber")] public static extern void PushNumber(nint L, double value);
    [SuppressGCTransition, DllImport(Library)] static extern void lua_pushinteger(nint L, nint value);
    [SuppressGCTransition, DllImport(Library)] static extern void lua_pushboolean(nint L, int value);
    [SuppressGCTransition, DllImport(Library, EntryPoint = "lua_pushlightuserdata")] public static extern void PushPointer(nint L, void* value);
    [DllImport(Library)] static extern void lua_pushlstring(nint L, byte* text, nuint length);
    [DllImport(Library)] static extern void lua_pushcclosure(nint L, void* function, int upvalues);
    [DllImport(Library, EntryPoint = "lua_createtable")] public static extern void NewTable(nint L, int sequence = 0, int fields = 0);
    [DllImport(Library)] internal static extern void* lua_newuserdata(nint L, nuint size);
    public static void PushInteger(nint L, int value) => lua_pushinteger(L, value);
    public static void PushBoolean(nint L, bool value) => lua_pushboolean(L, value ? 1 : 0);

    public static void PushBytes(nint L, ReadOnlySpan<byte> bytes)
    {
        fixed (byte* start = bytes) lua_pushlstring(L, start, (nuint)bytes.Length);
    }

    /// <summary>
    /// Pushes a raw native function, which must not throw. Register functions that can fail through <see cref="LuaRegister"/>,
    /// which raises their errors on the Lua side.
    /// </summary>
    public static void PushFunction(nint L, delegate* unmanaged<nint, int> function) => lua_pushcclosure(L, function, 0);

    // Tables, always without metamethods
    [SuppressGCTransition, DllImport(Library, EntryPoint = "lua_rawget")] public static extern void RawGet(nint L, int table);
    [SuppressGCTransition, DllImport(Library, EntryPoint = "lua_rawgeti")] public static extern void RawGet(nint L, int table, int index);
    [DllImport(Library)] static extern void lua_rawset(nint L, int table);
    [DllImport(Library, EntryPoint = "lua_rawseti")] public static extern void RawSet(nint L, int table, int index);
    [DllImport(Library)] static extern int lua_next(nint L, int table);
    [SuppressGCTransition, DllImport(Library)] static extern int lua_getmetatable(nint L, int index);
    [DllImport(Library)] static extern int lua_setmetatable(nint L, int index);
    [DllImport(Library)] static extern int lua_setfenv(nint L, int index);

    /// <summary>Pops a key and a value and stores them. Returns false, storing nothing, for a nil or NaN key.</summary>
    public static bool RawSet(nint L, int table)
    {
        if (TypeAt(L, -2) == LuaType.Nil || TypeAt(L, -2) == LuaType.Number && double.IsNaN(ToNumber(L, -2)))
        {
            Pop(L, 2);
            return false;
        }
        lua_rawset(L, table);
        return true;
    }

    /// <summary>Only for a table with preallocated fields: nothing is allocated, so the GC transition is suppressed.</summary>
    [SuppressGCTransition, DllImport(Library, EntryPoint = "lua_rawset")] internal static extern void FillField(nint L, int table);
    [SuppressGCTransition, DllImport(Library, EntryPoint = "lua_setmetatable")] internal static extern int FillMetatable(nint L, int table);

    /// <summary>
    /// Pops a key and pushes the next key and value. At the end it pushes nothing and returns false. The table must not change
    /// during iteration.
    /// </summary>
    public static bool Next(nint L, int table) => lua_next(L, table) != 0;
    /// <summary>Returns false and pushes nothing if the value has no metatable.</summary>
    public static bool GetMetatable(nint L, int index) => lua_getmetatable(L, index) != 0;
    /// <summary>Pops the metatable, or nil.</summary>
    public static void SetMetatable(nint L, int index) => lua_setmetatable(L, index);
    /// <summary>Pops a table and makes it the environment of the function at the index.</summary>
    public static void SetEnvironment(nint L, int index) => _ = lua_setfenv(L, index);

    // Registry references
    [DllImport(Library)] static extern int luaL_ref(nint L, int table);
    [DllImport(Library)] static extern void luaL_unref(nint L, int table, int reference);
    /// <summary>Pops a value and stores it in the registry; nil gives -1.</summary>
    public static int Reference(nint L) => luaL_ref(L, RegistryIndex);
    public static void Unreference(nint L, int reference) => luaL_unref(L, RegistryIndex, reference);
    public static void PushReference(nint L, int reference) => RawGet(L, RegistryIndex, reference);

    // Chunks and calls
    [DllImport(Library)] static extern int luaL_loadbufferx(nint L, byte* text, nuint size, byte* name, byte* mode);
    [DllImport(Library)] static extern int lua_pcall(nint L, int arguments, int results, int handler);

    /// <summary>Pushes the compiled chunk, or the error message on failure.</summary>
    public static bool LoadBuffer(nint L, ReadOnlySpan<byte> text, string chunkName)
    {
        fixed (byte* start = text, name = System.Text.Encoding.UTF8.GetBytes(chunkName + "\0"))
            return luaL_loadbufferx(L, start, (nuint)text.Length, name, null) == 0;
    }

    /// <summary>
    /// Calls the function below its arguments. On failure the handler's result is left on the stack. Endless recursion between
    /// scripts and native code fails here, before the native stack overflows.
    /// </summary>
    public static bool ProtectedCall(nint L, int arguments, int results, int handler = 0)
    {
        if (RuntimeHelpers.TryEnsureSufficientExecutionStack()) return lua_pcall(L, arguments, results, handler) == 0;
        Pop(L, arguments + 1);
        PushBytes(L, "stack overflow: scripts and native code call each other without end"u8);
        return false;
    }
}

/// <summary>The type of a Lua value.</summary>
public enum LuaType { None = -1, Nil, Boolean, Pointer, Number, String, Table, Function, Userdata, Thread, CData = 10 }
