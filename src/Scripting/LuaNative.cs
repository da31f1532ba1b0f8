using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

[assembly: DisableRuntimeMarshalling]

namespace Scripting;

/// <summary>
/// The C interface of the Lua library, less everything that can raise a Lua error: an error may never jump over a
/// managed frame. What needs metamethods goes through <see cref="LuaState"/>'s protected calls instead.
/// Functions that neither allocate nor call back skip the runtime's transition.
/// </summary>
public static unsafe partial class LuaNative
{
    const string Library = "luajit";

    public const int RegistryIndex = -10000, GlobalsIndex = -10002, MultipleResults = -1;
    /// <summary>The stack room that every call from Lua starts with.</summary>
    public const int GuaranteedSlots = 20;

    static nint library;

    static LuaNative() => NativeLibrary.SetDllImportResolver(typeof(LuaNative).Assembly, Resolve);

    static nint Resolve(string name, Assembly assembly, DllImportSearchPath? path)
    {
        if (name != Library || library != 0) return library; // asked once for each function
        foreach (string candidate in (ReadOnlySpan<string>)["libluajit-5.1.so.2", "libluajit-5.1.so", "libluajit.so"])
            if ((library = RoomyLoader.Load(candidate)) != 0) return library;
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
    /// <summary>Before more values than <see cref="GuaranteedSlots"/>: whether the stack has room for that many more.</summary>
    public static bool CheckStack(nint L, int extra) => LuaState.Current.MakeRoom(L, extra);
    public static void Pop(nint L, int count = 1) => SetTop(L, -count - 1);

    // Looking at values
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

    /// <summary>The bytes of a string that is a string already: numbers are left as they are and give none.</summary>
    public static ReadOnlySpan<byte> ToBytes(nint L, int index)
    {
        if (TypeAt(L, index) != LuaType.String) return default;
        nuint length;
        byte* text = TextOfString(L, index, &length);
        return new(text, checked((int)length));
    }

    /// <summary>The length of a table's sequence or of a userdata's memory, without metamethods; 0 for anything else.</summary>
    public static int RawLength(nint L, int index) =>
        TypeAt(L, index) is LuaType.Table or LuaType.Userdata ? (int)lua_objlen(L, index) : 0;

    /// <summary>The size of a userdata's memory; 0 for a light one. Only for positions that hold one of the two.</summary>
    internal static int RawSize(nint L, int index) => (int)lua_objlen(L, index);

    // Making values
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
    /// A bare native function: it must catch everything and never fail. Functions that can fail are registered
    /// through <see cref="LuaRegister"/>, which raises their errors on the Lua side.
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

    /// <summary>Takes the key and value on top. A key that no table can hold (nil, not a number) is dropped with its value.</summary>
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

    /// <summary>The two steps that complete a table made with room for its fields: nothing is allocated, so no transition.</summary>
    [SuppressGCTransition, DllImport(Library, EntryPoint = "lua_rawset")] internal static extern void FillField(nint L, int table);
    [SuppressGCTransition, DllImport(Library, EntryPoint = "lua_setmetatable")] internal static extern int FillMetatable(nint L, int table);

    /// <summary>Replaces the key on top by the next key and its value; false, with nothing left, at the end. The table may not change meanwhile.</summary>
    public static bool Next(nint L, int table) => lua_next(L, table) != 0;
    /// <summary>False, with nothing pushed, when the value has none.</summary>
    public static bool GetMetatable(nint L, int index) => lua_getmetatable(L, index) != 0;
    /// <summary>Takes the table or nil on top.</summary>
    public static void SetMetatable(nint L, int index) => lua_setmetatable(L, index);
    /// <summary>Takes the table on top: the function at that place then finds its globals in it.</summary>
    public static void SetEnvironment(nint L, int index) => _ = lua_setfenv(L, index);

    // Registry references
    [DllImport(Library)] static extern int luaL_ref(nint L, int table);
    [DllImport(Library)] static extern void luaL_unref(nint L, int table, int reference);
    /// <summary>Takes the value on top and keeps it; nil gives -1.</summary>
    public static int Reference(nint L) => luaL_ref(L, RegistryIndex);
    public static void Unreference(nint L, int reference) => luaL_unref(L, RegistryIndex, reference);
    public static void PushReference(nint L, int reference) => RawGet(L, RegistryIndex, reference);

    // Chunks and calls
    [DllImport(Library)] static extern int luaL_loadbufferx(nint L, byte* text, nuint size, byte* name, byte* mode);
    [DllImport(Library)] static extern int lua_pcall(nint L, int arguments, int results, int handler);

    /// <summary>Leaves the compiled chunk on the stack, or the message when it does not compile.</summary>
    public static bool LoadBuffer(nint L, ReadOnlySpan<byte> text, string chunkName)
    {
        fixed (byte* start = text, name = System.Text.Encoding.UTF8.GetBytes(chunkName + "\0"))
            return luaL_loadbufferx(L, start, (nuint)text.Length, name, null) == 0;
    }

    /// <summary>
    /// Runs the function below its arguments. A failure leaves one value: what the handler made of the error. Scripts and
    /// native code that call each other without end fail here, before they have used up the thread's own stack.
    /// </summary>
    public static bool ProtectedCall(nint L, int arguments, int results, int handler = 0)
    {
        if (RuntimeHelpers.TryEnsureSufficientExecutionStack()) return lua_pcall(L, arguments, results, handler) == 0;
        Pop(L, arguments + 1);
        PushBytes(L, "stack overflow: scripts and native code call each other without end"u8);
        return false;
    }
}

/// <summary>What kind of value lies at a stack position.</summary>
public enum LuaType { None = -1, Nil, Boolean, Pointer, Number, String, Table, Function, Userdata, Thread, CData = 10 }
