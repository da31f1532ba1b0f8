/*
 * Turns script arguments into C# arrays and lists. Read, ReadList and ReadRows share one pattern:
 * a Lua table is copied element by element through Copy, nil gives null, and a native object is
 * returned as the same instance when its type already matches, so changes to it are seen on both
 * sides. ReadRest instead gathers the trailing arguments of a call. A mismatch throws with the
 * argument position, so a caller never receives a half-filled result.
 */
namespace Scripting;

/// <summary>Arrays and lists from scripts: Lua tables are copied, native ones are taken as they are.</summary>
static class LuaArrays
{
    public static T[]? Read<T>(nint L, int position) => LuaNative.TypeAt(L, position) switch
    {
        LuaType.Table => [.. Copy<T>(L, position, position)],
        LuaType.Nil => null,
        _ => ObjectTable.Read(L, position) switch
        {
            T[] array => array,
            List<T> list => [.. list],
            _ => throw NoArray<T>(position),
        },
    };

    public static List<T>? ReadList<T>(nint L, int position) => LuaNative.TypeAt(L, position) switch
    {
        LuaType.Table => Copy<T>(L, position, position),
        LuaType.Nil => null,
        _ => ObjectTable.Read(L, position) switch
        {
            List<T> list => list,
            T[] array => [.. array],
            _ => throw NoArray<T>(position),
        },
    };

    public static T[][]? ReadRows<T>(nint L, int position)
    {
        if (LuaNative.TypeAt(L, position) != LuaType.Table) return Read<T[]>(L, position);
        var rows = new T[LuaNative.RawLength(L, position)][];
        for (int i = 0; i < rows.Length; i++)
        {
            LuaNative.RawGet(L, position, i + 1);
            // The row is now on top of the stack, so GetTop gives its absolute position, while
            // errors still name the outer argument. {{1,2},{3}} gives rows of 2 and 1 elements.
            // TryGet accepts nil for an array type, hence the extra null check.
            if (LuaNative.TypeAt(L, -1) == LuaType.Table) rows[i] = [.. Copy<T>(L, LuaNative.GetTop(L), position)];
            else rows[i] = LuaStack.TryGet(L, -1, out T[]? row) && row is not null ? row : throw NoArray<T>(position);
            LuaNative.Pop(L);
        }
        return rows;
    }

    public static T[] ReadRest<T>(nint L, int position)
    {
        // From position 3, a top of 5 gives 3 values and a top of 2 gives none; Max covers a top
        // that is lower still.
        int count = Math.Max(0, LuaNative.GetTop(L) + 1 - position);
        // A lone native array is the whole list, not its first element.
        if (count == 1 && ObjectTable.Read(L, position) is T[] whole) return whole;
        var values = new T[count];
        for (int i = 0; i < count; i++)
            values[i] = LuaStack.TryGet<T>(L, position + i, out var value)
                ? value!
                : throw LuaError.Expected(L, position + i, LuaTypes.NameOf(typeof(T)));
        return values;
    }

    /// <summary>
    /// Copies the elements 1, 2, ... up to the first nil. Strings are not converted to numbers, but any value converts to a
    /// string.
    /// </summary>
    /// <param name="argument">The argument position for error messages.</param>
    static List<T> Copy<T>(nint L, int position, int argument)
    {
        var values = new List<T>(LuaNative.RawLength(L, position));
        for (int i = 1; ; i++)
        {
            LuaNative.RawGet(L, position, i);
            var kind = LuaNative.TypeAt(L, -1);
            T? value = default;
            // Enums are not primitive in .NET, so a numeric string still converts to an enum
            // element.
            bool fits = typeof(T) == typeof(string) ? (value = (T?)(object?)LuaStack.GetLuaString(L, -1)) != null
                : (!typeof(T).IsPrimitive || kind != LuaType.String) && LuaStack.TryGet(L, -1, out value);
            // Popping before the checks below keeps the stack level whether the loop continues,
            // returns or throws there.
            LuaNative.Pop(L);
            if (kind == LuaType.Nil) return values;
            values.Add(fits ? value! : throw NoArray<T>(argument));
        }
    }

    /// <summary>"{0}" stands for the function's name until the error is reported.</summary>
    static LuaCallException NoArray<T>(int position) =>
        new($"invalid arguments to method: {{0}}, pos {position}: a table of {LuaTypes.NameOf(typeof(T))} values expected");
}
