/*
 * Lets Lua scripts use .NET enumerators, lists, arrays and dictionaries, and registers the basic
 * runtime and engine types. Register builds the classes once the state is open and hands Lua
 * function pointers to the callbacks below. A callback finds its receiver at stack position 1 and
 * its arguments from 2, pushes its results and returns their number. Values written to a
 * collection, and dictionary keys, pass through ElementType and Converted, so a script's doubles
 * fit the collection's own type. The callbacks turn exceptions into Lua errors themselves, because
 * a managed exception must not escape into the native caller.
 */
using System.Collections;
using System.Runtime.InteropServices;

namespace Scripting;

/// <summary>
/// The base types, registered when the state opens: runtime types in the module "System", and basic engine types in "EbonEngine".
/// </summary>
static unsafe partial class BaseTypes
{
    /// <summary>
    /// The base of engine objects, small types used in engine signatures, and the input and 3D text that a game needs before it
    /// has a UI.
    /// </summary>
    [LuaClasses("""
        EbonEngine.EngineObject EbonEngine.Bounds EbonEngine.RayHit EbonEngine.CharacterInfo EbonEngine.PropertySet EbonEngine.KeywordSet
        EbonEngine.Touch EbonEngine.Input EbonEngine.TextMesh EbonEngine.ClipPlayer
        """)]
    static partial (string? Module, string Name, Action<nint> Register)[] Engine { get; }

    /// <summary>
    /// Opens and closes must balance: the unnamed root module stays open around "System" and
    /// "EbonEngine", which explains the two closes in a row at the end. A class likewise stays open
    /// from Begin to EndClass, and members registered in between belong to it.
    /// </summary>
    public static void Register(nint L)
    {
        LuaRegister.OpenModule(L, null);
        LuaRegister.OpenModule(L, "System");
        Begin(typeof(object), null, "Object"); LuaRegister.EndClass(L);
        Begin(typeof(string), typeof(object), "String"); LuaRegister.EndClass(L);
        Begin(typeof(Type), typeof(object), "Type"); LuaRegister.EndClass(L);
        Begin(typeof(Delegate), typeof(object), "Delegate"); LuaRegister.EndClass(L);
        Begin(typeof(Enum), typeof(object), "Enum"); LuaRegister.EndClass(L);

        Begin(typeof(IEnumerator), typeof(object), "Enumerator");
        LuaRegister.Function(L, "MoveNext", &MoveNext);
        LuaRegister.Variable(L, "Current", &get_Current, null);
        LuaRegister.EndClass(L);

        // Arrays and lists are indexed from 0, as in C#. ToTable copies one to a Lua sequence.
        Begin(typeof(IList), typeof(object), "List");
        LuaRegister.Items(L, &GetItem, &SetItem);
        LuaRegister.Variable(L, "Count", &get_Count, null);
        LuaRegister.Function(L, "__len", &Length);
        LuaRegister.Function(L, "Add", &Add);
        LuaRegister.Function(L, "RemoveAt", &RemoveAt);
        LuaRegister.Function(L, "Clear", &Clear);
        LuaRegister.Function(L, "ToTable", &ToTable);
        LuaRegister.EndClass(L);

        // Arrays implement IList, so they share the list callbacks. Add and RemoveAt are left out
        // because an array has a fixed size and would throw on both.
        Begin(typeof(Array), typeof(object), "Array");
        LuaRegister.Items(L, &GetItem, &SetItem);
        LuaRegister.Variable(L, "Length", &get_Count, null);
        LuaRegister.Function(L, "__len", &Length);
        LuaRegister.Function(L, "ToTable", &ToTable);
        LuaRegister.EndClass(L);

        Begin(typeof(IDictionary), typeof(object), "Dictionary");
        LuaRegister.Items(L, &GetEntry, &SetEntry);
        LuaRegister.Variable(L, "Count", &get_Count, null);
        LuaRegister.Function(L, "__len", &Length);
        LuaRegister.Function(L, "Add", &SetEntryByCall);
        LuaRegister.Function(L, "Remove", &RemoveEntry);
        LuaRegister.Function(L, "ContainsKey", &ContainsKey);
        LuaRegister.Function(L, "ToTable", &EntriesToTable);
        LuaRegister.EndClass(L);
        LuaRegister.CloseModule(L);

        LuaRegister.OpenModule(L, "EbonEngine");
        // The engine classes must register while their module is open; only the delegate of each
        // entry is needed here.
        foreach (var (_, _, register) in Engine) register(L);
        LuaRegister.CloseModule(L);
        LuaRegister.CloseModule(L);

        // Leaves the class open, so the caller must add its members and then call EndClass. Lua
        // looks up metamethods directly in an object's own metatable, without following __index,
        // hence equality and text for each class.
        void Begin(Type type, Type? baseType, string name)
        {
            LuaRegister.BeginClass(L, type, baseType, name);
            LuaRegister.Function(L, "__eq", &LuaWrap.Equal);
            LuaRegister.Function(L, "__tostring", &LuaWrap.Text);
        }
    }

    [UnmanagedCallersOnly]
    static int MoveNext(nint L)
    {
        try { LuaStack.Push(L, LuaArg.Self<IEnumerator>(L).MoveNext()); return 1; }
        catch (Exception e) { return LuaError.Fail(L, e, "Enumerator.MoveNext", typeof(IEnumerator)); }
    }

    /// <summary>
    /// Passing the member's name to Self makes a missing receiver fail with "attempt to index
    /// Current on a nil value" instead of a type mismatch.
    /// </summary>
    [UnmanagedCallersOnly]
    static int get_Current(nint L)
    {
        try { LuaStack.Push(L, LuaArg.Self<IEnumerator>(L, "Current").Current); return 1; }
        catch (Exception e) { return LuaError.Fail(L, e, "Enumerator.Current"); }
    }

    /// <summary>
    /// Works through ICollection, which lists, arrays and dictionaries all implement, so it serves
    /// both Count and an array's Length.
    /// </summary>
    [UnmanagedCallersOnly]
    static int get_Count(nint L)
    {
        try { LuaStack.Push(L, LuaArg.Self<ICollection>(L, "Count").Count); return 1; }
        catch (Exception e) { return LuaError.Fail(L, e, "List.Count"); }
    }

    [UnmanagedCallersOnly]
    static int Length(nint L)
    {
        try { LuaStack.Push(L, LuaArg.Self<ICollection>(L).Count); return 1; }
        catch (Exception e) { return LuaError.Fail(L, e, "List.Count"); }
    }

    [UnmanagedCallersOnly]
    static int GetItem(nint L)
    {
        try
        {
            // A name that the class does not have reads as nil, as in any table.
            if (LuaNative.TypeAt(L, 2) != LuaType.Number) return 0;
            var list = LuaArg.Self<IList>(L);
            int index = Index(L, list);
            // Reading through IList boxes a value type on each access. These array types are read
            // with their static element type instead, which avoids that.
            switch (list)
            {
                case int[] numbers: LuaStack.Push(L, numbers[index]); break;
                case float[] numbers: LuaStack.Push(L, numbers[index]); break;
                case byte[] bytes: LuaStack.Push(L, bytes[index]); break;
                case System.Numerics.Vector3[] points: LuaStack.Push(L, points[index]); break;
                default: LuaStack.PushObject(L, list[index]); break;
            }
            return 1;
        }
        catch (Exception e) { return LuaError.Fail(L, e, "List[]"); }
    }

    [UnmanagedCallersOnly]
    static int SetItem(nint L)
    {
        try
        {
            var list = LuaArg.Self<IList>(L);
            // The index is checked before the value is converted, so an index out of range is
            // reported first. Unlike reading, assigning to a name that is no number is an error.
            list[Index(L, list)] = Converted(L, 3, ElementType(list, 0));
            return 0;
        }
        catch (Exception e) { return LuaError.FailToSet(L, e, "List[]", value: 3); }
    }

    static int Index(nint L, IList list)
    {
        int index = LuaArg.Int(L, 2);
        // The unsigned comparison covers both ends: -1 becomes 4294967295 and fails like an index
        // equal to Count. Fractions were already truncated, so 1.9 selects element 1.
        if ((uint)index < (uint)list.Count) return index;
        throw new LuaCallException($"index {index} is outside the {list.Count} elements, which are numbered from 0");
    }

    [UnmanagedCallersOnly]
    static int Add(nint L)
    {
        try
        {
            LuaArg.Count(L, 2);
            var list = LuaArg.Self<IList>(L);
            list.Add(Converted(L, 2, ElementType(list, 0)));
            return 0;
        }
        catch (Exception e) { return LuaError.Fail(L, e, "List.Add", typeof(IList)); }
    }

    /// <summary>
    /// Later elements move down by one, so a script that removes while looping should run from the
    /// last index to 0.
    /// </summary>
    [UnmanagedCallersOnly]
    static int RemoveAt(nint L)
    {
        try
        {
            LuaArg.Count(L, 2);
            var list = LuaArg.Self<IList>(L);
            list.RemoveAt(Index(L, list));
            return 0;
        }
        catch (Exception e) { return LuaError.Fail(L, e, "List.RemoveAt", typeof(IList)); }
    }

    [UnmanagedCallersOnly]
    static int Clear(nint L)
    {
        try { LuaArg.Count(L, 1); LuaArg.Self<IList>(L).Clear(); return 0; }
        catch (Exception e) { return LuaError.Fail(L, e, "List.Clear", typeof(IList)); }
    }

    [UnmanagedCallersOnly]
    static int ToTable(nint L)
    {
        try
        {
            var list = LuaArg.Self<IList>(L);
            LuaNative.NewTable(L, list.Count);
            for (int i = 0; i < list.Count; i++)
            {
                LuaStack.PushObject(L, list[i]);
                // The value is on top and the table below it, at -2. Storing pops the value, which
                // keeps the table in place for the next round. Element 0 goes to key 1.
                LuaNative.RawSet(L, -2, i + 1);
            }
            return 1;
        }
        catch (Exception e) { return LuaError.Fail(L, e, "List.ToTable", typeof(IList)); }
    }

    [UnmanagedCallersOnly]
    static int GetEntry(nint L)
    {
        try
        {
            var map = LuaArg.Self<IDictionary>(L);
            // A null key skips the lookup, since the indexer would throw on it. For a generic
            // Dictionary, the non-generic indexer returns null for an absent key instead of
            // throwing.
            LuaStack.PushObject(L, Converted(L, 2, ElementType(map, 0)) is { } key ? map[key] : null);
            return 1;
        }
        catch (Exception e) { return LuaError.Fail(L, e, "Dictionary[]"); }
    }

    [UnmanagedCallersOnly]
    static int SetEntry(nint L) => StoreEntry(L);

    [UnmanagedCallersOnly]
    static int SetEntryByCall(nint L) => StoreEntry(L);

    /// <summary>
    /// A plain method, because C# code cannot call one marked UnmanagedCallersOnly. It assigns
    /// through the indexer, so Add also replaces the value of an existing key.
    /// </summary>
    static int StoreEntry(nint L)
    {
        try
        {
            LuaArg.Count(L, 3);
            var map = LuaArg.Self<IDictionary>(L);
            // For a Dictionary<string, int>, the key must be a string and the number 5.0 is stored
            // as the int 5. Assigning nil does not remove an entry as in a Lua table: it stores
            // null, or fails if the values are a value type.
            map[Converted(L, 2, ElementType(map, 0)) ?? throw LuaError.Expected(L, 2, "key")] = Converted(L, 3, ElementType(map, 1));
            return 0;
        }
        catch (Exception e) { return LuaError.Fail(L, e, "Dictionary.Add", typeof(IDictionary)); }
    }

    [UnmanagedCallersOnly]
    static int RemoveEntry(nint L)
    {
        try
        {
            LuaArg.Count(L, 2);
            var map = LuaArg.Self<IDictionary>(L);
            // A null key is ignored, and the script gets no result that tells whether an entry was
            // removed.
            if (Converted(L, 2, ElementType(map, 0)) is { } key) map.Remove(key);
            return 0;
        }
        catch (Exception e) { return LuaError.Fail(L, e, "Dictionary.Remove", typeof(IDictionary)); }
    }

    [UnmanagedCallersOnly]
    static int ContainsKey(nint L)
    {
        try
        {
            LuaArg.Count(L, 2);
            var map = LuaArg.Self<IDictionary>(L);
            // A null key answers false, where Contains itself would throw.
            LuaStack.Push(L, Converted(L, 2, ElementType(map, 0)) is { } key && map.Contains(key));
            return 1;
        }
        catch (Exception e) { return LuaError.Fail(L, e, "Dictionary.ContainsKey", typeof(IDictionary)); }
    }

    [UnmanagedCallersOnly]
    static int EntriesToTable(nint L)
    {
        try
        {
            var map = LuaArg.Self<IDictionary>(L);
            // The size goes to the hash part, as the keys need not form a sequence.
            LuaNative.NewTable(L, 0, map.Count);
            foreach (DictionaryEntry entry in map)
            {
                LuaStack.PushObject(L, entry.Key);
                LuaStack.PushObject(L, entry.Value);
                // Key and value lie above the table, hence -3; storing pops both.
                LuaNative.RawSet(L, -3);
            }
            return 1;
        }
        catch (Exception e) { return LuaError.Fail(L, e, "Dictionary.ToTable", typeof(IDictionary)); }
    }

    /// <summary>The type of a collection's elements, or of a map's keys (0) or values (1).</summary>
    static Type ElementType(object collection, int argument) => collection.GetType() switch
    {
        { IsArray: true } array => array.GetElementType()!,
        { IsGenericType: true, GenericTypeArguments: var arguments } when argument < arguments.Length => arguments[argument],
        _ => typeof(object),
    };

    /// <summary>Converts a Lua value to a collection's element type, including doubles to integers and enums.</summary>
    static object? Converted(nint L, int position, Type wanted)
    {
        object? value = LuaStack.GetValue(L, position);
        // Enums come first because IsPrimitive is false for them. The fraction is cut off: 2.7
        // gives the member with value 2.
        if (value is double number && wanted.IsEnum) return Enum.ToObject(wanted, (long)number);
        // ChangeType rounds to the nearest integer, and halves to the even one: 2.5 becomes 2 and
        // 3.5 becomes 4. Out of range it throws, as with 300 for a byte. Bool is excluded because
        // any nonzero number would become true.
        if (value is double && wanted.IsPrimitive && wanted != typeof(bool))
            return Convert.ChangeType(value, wanted, System.Globalization.CultureInfo.InvariantCulture);
        // Nil is accepted only for reference types. Other values must already have the wanted
        // type; in a collection of object, a number therefore stays a double.
        if (value == null ? !wanted.IsValueType : wanted.IsInstanceOfType(value)) return value;
        throw LuaError.Expected(L, position, LuaTypes.NameOf(wanted));
    }
}
