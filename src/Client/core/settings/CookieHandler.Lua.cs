using System.Runtime.InteropServices;
using Scripting;
using static Client.Core.CookieText;

namespace Client.Core;

// Settings tables share the metatable of "Cookies", whose "__newindex" accepts only serializable values. Lua calls it for new
// keys only. Nested tables that hold no table themselves do not get it when they are assigned, so a save checks all values again.
sealed unsafe partial class CookieHandler
{
    /// <summary>The limit on nested tables in one assigned value, over all levels. It also stops cycles.</summary>
    const int MaxTables = 50;
    const int LinesPerChunk = 10_000;

    internal static void PushRoot(nint L)
    {
        LuaNative.PushBytes(L, "Cookies"u8);
        LuaNative.RawGet(L, LuaNative.GlobalsIndex);
    }

    static void BindRoot(nint L)
    {
        LuaNative.PushBytes(L, "Cookies"u8);
        LuaNative.NewTable(L);
        GuardTable(L);
        LuaNative.RawSet(L, LuaNative.GlobalsIndex);
    }

    /// <summary>A script may have replaced "Cookies" or set it to nil.</summary>
    static void RestoreRoot(nint L)
    {
        int top = LuaNative.GetTop(L);
        PushRoot(L);
        if (LuaNative.TypeAt(L, -1) != LuaType.Table) BindRoot(L);
        else if (!LuaNative.GetMetatable(L, -1)) GuardTable(L);
        LuaNative.SetTop(L, top);
    }

    /// <summary>Gives the table on top of the stack a metatable that accepts only serializable values.</summary>
    static void GuardTable(nint L)
    {
        LuaNative.NewTable(L);
        LuaNative.PushBytes(L, "__newindex"u8);
        LuaNative.PushFunction(L, &CheckNewType);
        LuaNative.RawSet(L, -3);
        LuaNative.SetMetatable(L, -2);
    }

    /// <summary>The "__newindex" metamethod: called with the table, the new key and the value.</summary>
    [UnmanagedCallersOnly]
    static int CheckNewType(nint L)
    {
        try
        {
            LuaNative.SetTop(L, 3);
            if (LuaNative.TypeAt(L, 1) != LuaType.Table) JLog.LogMistake("Need Table Here!");
            else if (!IsKey(L, 2)) JLog.Log("Need Number or String Here!");
            else if (LuaNative.TypeAt(L, 3) == LuaType.Nil) return 0; // there is nothing to remove
            else if (!IsValue(L, 3) || LuaNative.TypeAt(L, 3) == LuaType.Table && !Guard(L))
                JLog.LogMistake("This Type Cannot Add to Cookies!Need[Table, Number, String]! Key: {0}{1}", LuaStack.GetText(L, 2), Debugger.Traceback?.Invoke());
            else LuaNative.RawSet(L, 1);
        }
        catch (Exception e)
        {
            EbonEngine.Log.Exception(e);
        }
        return 0;
    }

    static bool Guard(nint L)
    {
        int tables = 0;
        return CheckCircleAndSetMeta(L, ref tables) && SetRootMetatable(L);
    }

    /// <summary>Validates the table on top of the stack recursively, and sets the metatable on tables that contain tables.</summary>
    static bool CheckCircleAndSetMeta(nint L, ref int tables)
    {
        if (!LuaNative.CheckStack(L, 6)) return false;
        int top = LuaNative.GetTop(L);
        bool isValid = CheckEntries(L, ref tables);
        LuaNative.SetTop(L, top);
        return isValid;
    }

    static bool CheckEntries(nint L, ref int tables)
    {
        bool holdsTables = false;
        LuaNative.PushNil(L);
        while (LuaNative.Next(L, -2))
        {
            if (!IsKey(L, -2)) return Refuse("Need Number or String Here!");
            if (!IsValue(L, -1)) return Refuse($"Table Contains Unsupported Value! Expected [Number, String, Table]. Key: {LuaStack.GetText(L, -2)}");
            if (LuaNative.TypeAt(L, -1) == LuaType.Table)
            {
                holdsTables = true;
                if (++tables > MaxTables) return Refuse("Table Has Cycle!");
                if (!CheckCircleAndSetMeta(L, ref tables)) return false;
            }
            LuaNative.Pop(L);
        }
        return !holdsTables || SetRootMetatable(L);
    }

    /// <summary>
    /// Gives the table on top of the stack the metatable of "Cookies" itself. A vector or another object keeps its own, with its
    /// methods.
    /// </summary>
    static bool SetRootMetatable(nint L)
    {
        int top = LuaNative.GetTop(L);
        bool found = LuaNative.GetMetatable(L, top);
        if (!found)
        {
            PushRoot(L);
            found = LuaNative.TypeAt(L, -1) == LuaType.Table && LuaNative.GetMetatable(L, -1);
            if (found) LuaNative.SetMetatable(L, top);
        }
        LuaNative.SetTop(L, top);
        return found || Refuse("Need Table to SetMetatable!");
    }

    static void SetEmptyTable(nint L, string name)
    {
        int top = LuaNative.GetTop(L);
        PushRoot(L);
        if (LuaNative.TypeAt(L, -1) == LuaType.Table)
        {
            LuaStack.Push(L, name);
            LuaNative.NewTable(L);
            if (SetRootMetatable(L)) LuaNative.RawSet(L, -3);
        }
        LuaNative.SetTop(L, top);
    }

    /// <summary>
    /// Runs settings text in an environment that holds only "Cookies". A Lua chunk is limited to 65,536 constants, so long text
    /// is split between lines, each of which is a statement. All chunks are compiled before the first one runs.
    /// </summary>
    static void Run(nint L, ReadOnlySpan<byte> text, string name)
    {
        int top = LuaNative.GetTop(L);
        try
        {
            LuaNative.NewTable(L);
            LuaNative.PushBytes(L, "Cookies"u8);
            PushRoot(L);
            LuaNative.RawSet(L, -3);
            while (!text.IsEmpty)
            {
                int length = LengthOf(text, LinesPerChunk);
                Compile(L, text[..length], name, environment: top + 1);
                text = text[length..];
            }
            for (int part = top + 2, last = LuaNative.GetTop(L); part <= last; part++)
            {
                LuaNative.PushValue(L, part);
                // The text is whole, but a value does not fit into the tables that are there. ReadCookie keeps the file after this exception.
                if (!LuaNative.ProtectedCall(L, 0, 0)) throw new InvalidOperationException(Failed(L).Message);
            }
        }
        finally { LuaNative.SetTop(L, top); }
    }

    static void Compile(nint L, ReadOnlySpan<byte> text, string name, int environment)
    {
        if (text is [0x1B, ..]) throw new InvalidDataException("push cookie table to lua failed: it is not source text");
        if (!LuaNative.CheckStack(L, 4)) throw new InvalidDataException("push cookie table to lua failed: it is too long");
        if (!LuaNative.LoadBuffer(L, text, name)) throw Failed(L);
        LuaNative.PushValue(L, environment);
        LuaNative.SetEnvironment(L, -2);
    }

    static InvalidDataException Failed(nint L) => new($"push cookie table to lua failed {LuaStack.GetText(L, -1)}");

    static int LengthOf(ReadOnlySpan<byte> text, int lines)
    {
        int length = 0;
        for (; lines > 0 && length < text.Length; lines--)
            length = text[length..].IndexOf((byte)'\n') is >= 0 and var end ? length + end + 1 : text.Length;
        return length;
    }

    /// <summary>The names of the store's top-level entries, numbers as text.</summary>
    static List<string> RootKeys(nint L)
    {
        var keys = new List<string>();
        int top = LuaNative.GetTop(L);
        PushRoot(L);
        if (LuaNative.TypeAt(L, -1) == LuaType.Table)
        {
            LuaNative.PushNil(L);
            while (LuaNative.Next(L, -2))
            {
                if (IsKey(L, -2) && LuaStack.GetText(L, -2) is { } key) keys.Add(key);
                LuaNative.Pop(L);
            }
        }
        LuaNative.SetTop(L, top);
        return keys;
    }

    static bool IsKey(nint L, int position) => LuaNative.TypeAt(L, position) is LuaType.Number or LuaType.String;
    static bool IsValue(nint L, int position) => IsKey(L, position) || LuaNative.TypeAt(L, position) is LuaType.Boolean or LuaType.Table;
}
