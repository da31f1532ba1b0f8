using System.Collections;

namespace Scripting;

/// <summary>Assigns a number to each registered C# type and its base types, and finds their Lua metatables.</summary>
sealed class LuaTypes
{
    readonly Dictionary<Type, int> numbers = [];
    /// <summary>Registry references to the metatables of registered classes, by type.</summary>
    readonly Dictionary<Type, int> registered = [];
    /// <summary>A cache of the metatable of each pushed type: that of its nearest registered ancestor.</summary>
    readonly Dictionary<Type, int> nearest = [];
    readonly Dictionary<Type, string> names = [];

    public void Add(nint L, Type type, Type? baseType, string name)
    {
        int own = Number(L, type), parent = baseType == null ? 0 : Number(L, baseType);
        names[type] = name;
        var call = new LuaRegister.Registration(L, "open_class");
        LuaNative.PushInteger(L, own);
        LuaNative.PushInteger(L, parent);
        LuaStack.Push(L, name);
        call.Run(3, 1);
        registered[type] = LuaNative.Reference(L);
        nearest.Clear();
        LuaState.Current.Objects.Retype(L, type);
    }

    /// <summary>Declares a type and its ancestors on first mention, even before they are registered.</summary>
    int Number(nint L, Type type)
    {
        if (numbers.TryGetValue(type, out int number)) return number;
        int parent = type.BaseType == null ? 0 : Number(L, type.BaseType);
        numbers.Add(type, number = numbers.Count + 1);
        var call = new LuaRegister.Registration(L, "declare");
        LuaNative.PushInteger(L, number);
        LuaNative.PushInteger(L, parent);
        call.Run(2);
        return number;
    }

    public bool IsRegistered(Type type) => registered.ContainsKey(type);

    public int MetatableOf(Type type)
    {
        if (nearest.TryGetValue(type, out int found)) return found;
        // Here, object and ValueType would match before the interfaces below.
        for (var ancestor = type; ancestor != null && found == 0; ancestor = ancestor.BaseType)
            if (ancestor != typeof(object) && ancestor != typeof(ValueType)) registered.TryGetValue(ancestor, out found);
        if (found == 0)
            found = registered[typeof(IDictionary).IsAssignableFrom(type) ? typeof(IDictionary)
                : typeof(IList).IsAssignableFrom(type) ? typeof(IList)
                : typeof(IEnumerator).IsAssignableFrom(type) ? typeof(IEnumerator) : typeof(object)];
        nearest.Add(type, found);
        return found;
    }

    /// <summary>The name that scripts know the type by.</summary>
    public static string NameOf(Type type) => LuaState.Current.Types.names.GetValueOrDefault(type) ?? (
        type == typeof(string) ? "string" : type == typeof(bool) ? "boolean" : type.IsPrimitive || type.IsEnum ? "number"
        : type.IsAssignableTo(typeof(Delegate)) || type == typeof(LuaFunction) ? "function"
        : type.IsArray || type == typeof(LuaTable) || type.IsGenericType && type.IsAssignableTo(typeof(IList)) ? "table" : type.Name.Split('`')[0]);
}
