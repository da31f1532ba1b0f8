using System.Buffers;
using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;
using Scripting;

namespace Client.Core;

/// <summary>
/// Serializes a settings table as Lua source, one assignment per entry. It works on bytes, because Lua strings may hold binary
/// data. The path names a top-level table, such as "ann@mail.com"; if there is none, it is the dotted path of a nested table.
/// </summary>
sealed unsafe class CookieText(nint L, string tablePath) : IDisposable
{
    static readonly SearchValues<byte> escaped = SearchValues.Create("\\\"\n\r"u8);

    readonly List<byte> text = [];
    /// <summary>The expression that reaches the table being written, such as Cookies["common"]["sound"].</summary>
    readonly List<byte> path = [];
    readonly List<nint> tablesAbove = [];

    LuaTable? table;

    public string TablePath => tablePath;
    public ReadOnlySpan<byte> Bytes => CollectionsMarshal.AsSpan(text);

    /// <summary>Holds the table that the path leads to now. It will be written even if a script has replaced it by then.</summary>
    public bool Find()
    {
        int top = LuaNative.GetTop(L);
        bool found = OpenEntry(IsPath, isEmpty: false) || OpenEntry(IsNumber, isEmpty: false)
            || OpenEntry(IsNumber, isEmpty: true) || OpenEntry(IsPath, isEmpty: true) || OpenNested();
        if (found) table = LuaTable.At(L, -1);
        LuaNative.SetTop(L, top);
        return found;
    }

    /// <summary>Whether the held table has an entry for each key of the other one's, at every depth.</summary>
    public bool HasEntriesOf(CookieText other)
    {
        if (table is null || other.table is null) return false;
        int top = LuaNative.GetTop(L);
        table.PushTo(L);
        other.table.PushTo(L);
        bool hasAll = HasEntries(top + 1, top + 2);
        LuaNative.SetTop(L, top);
        return hasAll;
    }

    bool HasEntries(int at, int other)
    {
        if (LuaNative.ToPointer(L, at) == LuaNative.ToPointer(L, other)) return true;
        if (!LuaNative.CheckStack(L, 4)) return false; // a table that holds itself
        LuaNative.PushNil(L);
        while (LuaNative.Next(L, other))
        {
            int value = LuaNative.GetTop(L);
            LuaNative.PushValue(L, value - 1);
            LuaNative.RawGet(L, at);
            bool hasEntry = LuaNative.TypeAt(L, value) == LuaType.Table
                ? LuaNative.TypeAt(L, value + 1) == LuaType.Table && HasEntries(value + 1, value)
                : LuaNative.TypeAt(L, value + 1) != LuaType.Nil;
            if (!hasEntry) return false;
            LuaNative.SetTop(L, value - 1);
        }
        return true;
    }

    /// <summary>Call once. Returns false if there is no such table, or if it cannot be serialized.</summary>
    public bool Write()
    {
        if (table is null && !Find()) return Refuse($"Need Table Here! Cookies has no table \"{tablePath}\" to save");
        int top = LuaNative.GetTop(L);
        table!.PushTo(L);
        bool written = WriteEntries();
        LuaNative.SetTop(L, top);
        return written;
    }

    public void Dispose() => table?.Dispose();

    /// <summary>Whether running that settings text may change the held table. Its second line, which names the top-level table, is then in both.</summary>
    public bool IsChangedBy(ReadOnlySpan<byte> settings)
    {
        if (table is null) return false;
        var lines = Bytes[(Bytes.IndexOf((byte)'\n') + 1)..];
        return settings.IndexOf(lines[..(lines.IndexOf((byte)'\n') + 1)]) >= 0;
    }

    bool OpenNested()
    {
        if (!OpenRoot()) return false;
        foreach (string element in tablePath.Split('.'))
        {
            LuaStack.Push(L, element);
            AddKey(-1);
            OpenTable();
            LuaNative.RawGet(L, -2);
            LuaNative.Remove(L, -2);
            if (LuaNative.TypeAt(L, -1) != LuaType.Table) return false;
        }
        return true;
    }

    /// <summary>
    /// Finds a top-level table by its key's text, because a key may be a number or contain dots. If it is a number, the first load of a player's
    /// settings may have left an empty table under its text too.
    /// </summary>
    bool OpenEntry(Predicate<int> isWanted, bool isEmpty)
    {
        if (!OpenRoot()) return false;
        LuaNative.PushNil(L);
        while (LuaNative.Next(L, -2))
        {
            if (LuaNative.TypeAt(L, -1) == LuaType.Table && isWanted(-2) && IsEmpty() == isEmpty)
            {
                AddKey(-2);
                OpenTable();
                return true;
            }
            LuaNative.Pop(L);
        }
        return false;
    }

    bool IsPath(int key) => LuaStack.GetText(L, key) == tablePath;

    /// <summary>Whether a key is the number in the path. Scripts write a long one with "tostring", which rounds it, or with all its digits.</summary>
    bool IsNumber(int key) => LuaNative.TypeAt(L, key) == LuaType.Number && (IsPath(key)
        || LuaState.Current.ToText(L, key) == tablePath || LuaNative.ToNumber(L, key).ToString(CultureInfo.InvariantCulture) == tablePath);

    /// <summary>Whether the table on top of the stack has no entry.</summary>
    bool IsEmpty()
    {
        LuaNative.PushNil(L);
        if (!LuaNative.Next(L, -2)) return true;
        LuaNative.Pop(L, 2);
        return false;
    }

    /// <summary>Starts the text, and pushes "Cookies". False if a script has replaced that table by something else.</summary>
    bool OpenRoot()
    {
        text.Clear();
        path.Clear();
        path.AddRange("Cookies"u8);
        OpenTable();
        CookieHandler.PushRoot(L);
        return LuaNative.TypeAt(L, -1) == LuaType.Table;
    }

    /// <summary>Writes the entries of the table on top of the stack, in Lua's iteration order.</summary>
    bool WriteEntries()
    {
        nint table = (nint)LuaNative.ToPointer(L, -1);
        if (tablesAbove.Contains(table) || !LuaNative.CheckStack(L, 4)) return Refuse("Table Has Cycle!");

        tablesAbove.Add(table);
        int length = path.Count;
        LuaNative.PushNil(L);
        while (LuaNative.Next(L, -2))
        {
            if (!AddKey(-2))
            {
                JLog.LuaLog(Travix.LogManagerInterface.LogLevel.LL_WARNING, " push cookie filed;  Need Basic Type Here!");
                return false;
            }
            if (LuaNative.TypeAt(L, -1) == LuaType.Table)
            {
                OpenTable();
                if (!WriteEntries()) return false;
            }
            else WriteValue();
            path.RemoveRange(length, path.Count - length);
            LuaNative.Pop(L);
        }
        tablesAbove.RemoveAt(tablesAbove.Count - 1);
        return true;
    }

    void WriteValue()
    {
        int line = text.Count;
        text.AddRange(CollectionsMarshal.AsSpan(path));
        text.AddRange(" = "u8);
        if (AddLiteral(text, -1)) text.Add((byte)'\n');
        else
        {
            text.RemoveRange(line, text.Count - line);
            JLog.LogMistake("This Type Cannot Write to Cookies!Need[Table, Number, String]! Key: {0}", Encoding.UTF8.GetString(CollectionsMarshal.AsSpan(path)));
        }
    }

    void OpenTable()
    {
        text.AddRange(CollectionsMarshal.AsSpan(path));
        text.AddRange(" = "u8);
        text.AddRange(CollectionsMarshal.AsSpan(path));
        text.AddRange(" or {}\n"u8);
    }

    bool AddKey(int position)
    {
        path.Add((byte)'[');
        bool added = AddLiteral(path, position);
        path.Add((byte)']');
        return added;
    }

    bool AddLiteral(List<byte> to, int position)
    {
        switch (LuaNative.TypeAt(L, position))
        {
            case LuaType.String: AddString(to, LuaNative.ToBytes(L, position)); return true;
            case LuaType.Number: AddNumber(to, LuaNative.ToNumber(L, position)); return true;
            case LuaType.Boolean: to.AddRange(LuaNative.ToBoolean(L, position) ? "true"u8 : "false"u8); return true;
            default: return false;
        }
    }

    static void AddString(List<byte> to, ReadOnlySpan<byte> value)
    {
        to.Add((byte)'"');
        for (int at; (at = value.IndexOfAny(escaped)) >= 0; value = value[(at + 1)..])
        {
            to.AddRange(value[..at]);
            to.Add((byte)'\\');
            to.Add(value[at] switch { (byte)'\n' => (byte)'n', (byte)'\r' => (byte)'r', var quoted => quoted });
        }
        to.AddRange(value);
        to.Add((byte)'"');
    }

    /// <summary>Writes at most 15 significant digits. Infinities and NaN are written as divisions by zero.</summary>
    static void AddNumber(List<byte> to, double value)
    {
        if (!double.IsFinite(value))
        {
            to.AddRange(double.IsNaN(value) ? "0/0"u8 : value > 0 ? "1/0"u8 : "-1/0"u8);
            return;
        }
        Span<byte> digits = stackalloc byte[32];
        value.TryFormat(digits, out int length, "G15", CultureInfo.InvariantCulture);
        to.AddRange(digits[..length]);
    }

    /// <summary>Logs why a value is rejected, and returns false.</summary>
    internal static bool Refuse(string reason)
    {
        JLog.LogMistake(reason);
        return false;
    }
}
