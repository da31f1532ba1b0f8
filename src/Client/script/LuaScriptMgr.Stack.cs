/*
 * Reads arguments from the Lua stack, checks their types and pushes results, for native functions
 * that receive a state L and stack positions. Most methods forward to LuaStack, LuaArg or
 * ObjectTable; the logic kept here is the array reading in GetArray, the handle checks that end in
 * Expected, and the enum cache. The methods are static, and those that need the manager or the
 * object table take the current one, whatever L is.
 */
using Client.Core;
using EbonEngine;
using Scripting;

namespace Client.Script;

// Stack access for native functions that scripts call. A value of the wrong type raises an error in the calling script.
public sealed partial class LuaScriptMgr
{
    /// <summary>
    /// Entries are never removed. Enum equality includes the type, so equal numbers from two enum
    /// types get separate entries. The dictionary has no lock, which relies on the class being used
    /// on the main thread only.
    /// </summary>
    static readonly Dictionary<Enum, object> enumMap = [];

    // Plain values. GetNumber returns 0 for a non-number.
    public static double GetNumber(nint L, int pos) => LuaStack.GetNumber(L, pos);
    public static string? GetString(nint L, int pos) => LuaArg.String(L, pos);
    public static string? GetLuaString(nint L, int pos) => LuaStack.GetLuaString(L, pos);
    public static LuaStringBuffer? GetStringBuffer(nint L, int pos) => LuaStack.GetStringBuffer(L, pos);

    // Arrays: native ones, or the elements of a table up to the first nil.
    public static string[]? GetArrayString(nint L, int pos) => GetArray(L, pos, static L => (true, GetLuaString(L, -1)!));
    /// <summary>
    /// Only real Lua numbers fit: the string "5" as an element makes GetArray throw.
    /// GetArrayString, above, reports every element as fitting.
    /// </summary>
    public static T[]? GetArrayNumber<T>(nint L, int pos) where T : unmanaged =>
        GetArray(L, pos, static L => (LuaNative.TypeAt(L, -1) == LuaType.Number, LuaStack.Get<T>(L, -1)));
    public static bool[]? GetArrayBool(nint L, int pos) =>
        GetArray(L, pos, static L => (LuaNative.TypeAt(L, -1) == LuaType.Boolean, LuaNative.ToBoolean(L, -1)));

    // Variable-length argument lists.
    public static string[] GetParamsString(nint L, int pos, int count) => LuaStack.GetParamsString(L, pos, count);
    public static T[] GetParamsObject<T>(nint L, int pos, int count) where T : class => LuaStack.GetParamsObject<T>(L, pos, count);

    // Handles, which the caller disposes of. For a value of another type, GetX returns null, ToLuaX does not check, and GetLuaX
    // throws.
    public static LuaFunction? GetFunction(nint L, int pos) => LuaNative.TypeAt(L, pos) == LuaType.Function ? ToLuaFunction(L, pos) : null;
    public static LuaFunction ToLuaFunction(nint L, int pos) => LuaFunction.At(L, pos);
    /// <summary>
    /// Builds on GetFunction, whose null for a wrong type becomes the exception. With nil at
    /// position 2 the message is "function expected, got nil".
    /// </summary>
    public static LuaFunction GetLuaFunction(nint L, int pos) => GetFunction(L, pos) ?? throw Expected(L, pos, "function");
    public static LuaTable? GetTable(nint L, int pos) => LuaNative.TypeAt(L, pos) == LuaType.Table ? ToLuaTable(L, pos) : null;
    public static LuaTable ToLuaTable(nint L, int pos) => LuaTable.At(L, pos);
    public static LuaTable GetLuaTable(nint L, int pos) => GetTable(L, pos) ?? throw Expected(L, pos, "table");

    // Native objects. A destroyed engine object counts as nil.
    public static object? GetLuaObject(nint L, int pos) => ObjectTable.Read(L, pos);
    public static object? GetNetObject(nint L, int pos, Type type) => LuaStack.GetObject(L, pos, type);
    public static T? GetNetObject<T>(nint L, int pos) => (T?)GetNetObject(L, pos, typeof(T));
    /// <summary>
    /// The cast throws InvalidCastException if the object found for the type is not an
    /// EngineObject.
    /// </summary>
    public static EngineObject? GetEbonObject(nint L, int pos, Type type) => (EngineObject?)LuaStack.GetObject(L, pos, type);
    public static T? GetEbonObject<T>(nint L, int pos) where T : EngineObject => (T?)GetEbonObject(L, pos, typeof(T));
    public static object GetNetObjectSelf(nint L, int pos, string typeName) => LuaStack.GetReceiver(L, pos, typeName);
    public static EngineObject GetEbonObjectSelf(nint L, int pos, string typeName) => (EngineObject)LuaStack.GetReceiver(L, pos, typeName);
    public static Type GetTypeObject(nint L, int pos) => LuaStack.GetTypeObject(L, pos);

    /// <summary>
    /// L is ignored here and in GetMgrFromLuaState: both return the current instance's data.
    /// </summary>
    public static ObjectTable GetTranslator(nint L) => LuaState.Current.Objects;
    public static LuaScriptMgr GetMgrFromLuaState(nint L) => Instance;

    /// <summary>Returns a cached box for each enum value.</summary>
    public static object GetEnumObj(Enum value)
    {
        // The first box seen for a value is stored and handed out for each later equal value, so
        // callers get the same object every time.
        if (!enumMap.TryGetValue(value, out object? boxed)) enumMap.Add(value, boxed = value);
        return boxed;
    }

    /// <summary>
    /// The pattern gives held the static type EngineObject, so == can use that class's operator. On
    /// a variable of type object it would compare references, and obj is already known not to be
    /// null at that point.
    /// </summary>
    public static bool IsNull(object? obj) => obj is null || obj is EngineObject held && held == null;
    /// <summary>Always true: it does not check whether the object is alive.</summary>
    public static bool ObjectIsExist(object? obj) => true;

    // Type checks for overload resolution.
    public static bool CheckType(nint L, Type? type, int pos) => LuaStack.CheckType(L, type, pos);
    public static bool CheckTableType(nint L, Type? type, int pos) => LuaStack.CheckTableType(L, type, pos);
    /// <summary>
    /// luaType is not used; only the type and the position decide.
    /// </summary>
    public static bool CheckUserData(nint L, LuaType luaType, Type? type, int pos) => LuaStack.CheckUserData(L, type, pos);
    public static bool CheckTypes(nint L, int begin, params ReadOnlySpan<Type?> types) => LuaStack.CheckTypes(L, begin, types);
    public static bool CheckParamsType(nint L, Type type, int begin, int count) => LuaStack.CheckParamsType(L, type, begin, count);
    /// <summary>
    /// Also true when both types are the same, or when parent is an interface that child
    /// implements.
    /// </summary>
    public static bool IsClassOf(Type child, Type parent) => parent.IsAssignableFrom(child);

    /// <summary>
    /// True is the only value it returns, so a wrong count can show itself only as an exception
    /// from LuaArg.Count.
    /// </summary>
    public static bool CheckArgsCount(nint L, int count)
    {
        LuaArg.Count(L, count);
        return true;
    }

    public static string GetErrorFunc(int skip) => LuaStack.NameOfWrap(skip);
    /// <summary>Logs the error on top of the stack. It throws nothing.</summary>
    public static void ThrowLuaException(nint L) => Debugger.LuaLog(Error, LuaStack.GetText(L, -1) ?? "Unknown Lua Error");
    public static void DumpStack(nint L) => Debugger.Log(LuaStack.Describe(L));

    public static void Push<T>(nint L, T value) => LuaStack.Push(L, value);
    /// <summary>
    /// Sends only the first length bytes. A length beyond the end of the array throws from AsSpan
    /// before Lua is touched.
    /// </summary>
    public static void Push(nint L, byte[] bytes, int length) => LuaNative.PushBytes(L, bytes.AsSpan(0, length));

    /// <summary>
    /// The callback reads the element on top of the stack and says whether it fits. Nil at pos
    /// gives null, not an empty array.
    /// </summary>
    static T[]? GetArray<T>(nint L, int pos, Func<nint, (bool Fits, T Value)> top)
    {
        if (LuaNative.TypeAt(L, pos) == LuaType.Nil) return null;
        // A native array is returned as it is, not copied, so a caller that writes to it changes
        // the object the script holds.
        if (GetLuaObject(L, pos) is T[] array) return array;
        // For anything but a table the loop is skipped and the exception below is thrown.
        bool fits = LuaNative.TypeAt(L, pos) == LuaType.Table;
        var values = new List<T>();
        while (fits)
        {
            // The next index follows from the values read so far: {"a", "b"} reads 1 and 2, finds
            // nil at 3 and returns two elements. An empty table returns an empty array.
            LuaNative.RawGet(L, pos, values.Count + 1);
            bool end = LuaNative.TypeAt(L, -1) == LuaType.Nil;
            (fits, var value) = end ? default : top(L);
            // Popped after the callback has read it but before any exit from the loop, so the
            // stack is level again and a negative pos still means the same slot in the next round.
            LuaNative.Pop(L);
            if (end) return [.. values];
            // A value that does not fit is added too, but the loop then ends and the list is
            // dropped with the exception.
            values.Add(value);
        }
        throw new LuaCallException($"invalid arguments to method: {GetErrorFunc(1)}, pos {pos}");
    }

    static LuaArgumentException Expected(nint L, int pos, string type) =>
        new(pos, $"{type} expected, got {LuaNative.TypeAt(L, pos).ToString().ToLowerInvariant()}");
}
