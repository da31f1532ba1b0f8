namespace Scripting;

/// <summary>
/// Registers classes with the Lua state. A wrap's Register opens its class, adds members and closes it. Members go into the
/// innermost open module, class or library.
/// </summary>
public static unsafe class LuaRegister
{
    /// <summary>
    /// Null opens the global table. The name of a registered class opens that class's table, so that nested types become its
    /// fields.
    /// </summary>
    public static void OpenModule(nint L, string? name) => Call(L, "open_module", name);
    public static void CloseModule(nint L) => Call(L, "close");

    /// <summary>Gives a class of the open module a second name.</summary>
    public static void Alias(nint L, string alias, string name)
    {
        var call = new Registration(L, "add_alias");
        LuaStack.Push(L, alias);
        LuaStack.Push(L, name);
        call.Run(2);
    }

    /// <summary>Registers a type's members without giving the type a name in Lua. Does nothing for a registered type.</summary>
    public static void Unlisted(nint L, Type type, Action<nint> register)
    {
        if (LuaState.Current.Types.IsRegistered(type)) return;
        Call(L, "open_nameless");
        register(L);
        CloseModule(L);
    }

    /// <summary>The base class may be registered later; the link holds from then on.</summary>
    public static void BeginClass(nint L, Type type, Type? baseType, string name) =>
        LuaState.Current.Types.Add(L, type, baseType, name);
    public static void EndClass(nint L) => Call(L, "close");

    /// <summary>A static class: functions only.</summary>
    public static void BeginLibrary(nint L, string name) => Call(L, "open_library", name);
    public static void EndLibrary(nint L) => Call(L, "close");

    /// <summary>
    /// Names with two leading underscores are metamethods: "__eq", "__tostring" and the arithmetic ones. Calls are cheaper if
    /// <paramref name="results"/> declares a fixed count of 0 or 1, or if <paramref name="neverFailsWith"/> gives the argument
    /// count from <see cref="Markers.NeverFailsAttribute"/>.
    /// </summary>
    public static void Function(nint L, string name, delegate* unmanaged<nint, int> function, int results = LuaNative.MultipleResults,
        int? neverFailsWith = null)
    {
        var call = new Registration(L, "add_function");
        LuaStack.Push(L, name);
        LuaNative.PushFunction(L, function);
        LuaNative.PushInteger(L, results);
        if (neverFailsWith is { } arguments) LuaNative.PushInteger(L, arguments); else LuaNative.PushNil(L);
        call.Run(4);
    }

    /// <summary>
    /// A field or property. The getter is called with the object (or the class table) alone, the setter with the
    /// object (or the class table) and the value as argument 2; for static members both ignore argument 1.
    /// </summary>
    public static void Variable(nint L, string name, delegate* unmanaged<nint, int> getter, delegate* unmanaged<nint, int> setter) =>
        Call(L, "add_variable", name, getter, setter);

    /// <summary>
    /// Registers the indexer, which <c>object[key]</c> uses for keys that are not member names. The getter receives the object
    /// and the key; the setter also receives the value as argument 3.
    /// </summary>
    public static void Items(nint L, delegate* unmanaged<nint, int> getter, delegate* unmanaged<nint, int> setter) =>
        Call(L, "add_items", "", getter, setter);

    /// <summary>The metatable of a class's objects, or of its nearest registered ancestor's.</summary>
    public static void PushMetatable(nint L, Type type) => LuaNative.PushReference(L, LuaState.Current.Types.MetatableOf(type));

    public static void Constant(nint L, string name, double value)
    {
        var call = new Registration(L, "add_constant");
        LuaStack.Push(L, name);
        LuaNative.PushNumber(L, value);
        call.Run(2);
    }

    static void Call(nint L, string step, string? name = null)
    {
        var call = new Registration(L, step);
        LuaStack.Push(L, name);
        call.Run(1);
    }

    static void Call(nint L, string step, string name, delegate* unmanaged<nint, int> first, delegate* unmanaged<nint, int> second = null)
    {
        var call = new Registration(L, step);
        LuaStack.Push(L, name);
        Push(first);
        Push(second);
        call.Run(3);

        void Push(delegate* unmanaged<nint, int> function)
        {
            if (function == null) LuaNative.PushNil(L); else LuaNative.PushFunction(L, function);
        }
    }

    /// <summary>One protected call of a function of classes.lua.</summary>
    internal readonly struct Registration
    {
        readonly nint L;
        readonly int top;

        public Registration(nint L, string step)
        {
            this.L = L;
            top = LuaNative.GetTop(L);
            LuaState.TracebackHandler.Push(L);
            LuaState.ClassFunctions.Push(L);
            LuaStack.Push(L, step);
            LuaNative.RawGet(L, -2);
            LuaNative.Remove(L, -2);
        }

        /// <summary>A failure here is a bug in the registration order, never a script error.</summary>
        public void Run(int arguments, int results = 0)
        {
            if (LuaNative.ProtectedCall(L, arguments, results, top + 1))
            {
                LuaNative.Remove(L, top + 1);
                return;
            }
            string? error = LuaStack.GetText(L, -1);
            LuaNative.SetTop(L, top);
            throw new InvalidOperationException(error);
        }
    }
}
