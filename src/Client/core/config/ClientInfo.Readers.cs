using System.Numerics;
using Scripting;

namespace Client.Core;

// Reads settings from the Lua table "ConfigTable". A dotted key names an entry of a sub-table, and true counts as 1. An
// unreadable setting is logged and keeps its previous value.
public static partial class ClientInfo
{
    /// <summary>A missing key, or 0, keeps the value.</summary>
    public static void ReadConfigNumber(string key, ref int value)
    {
        if (ReadConfigNumber(key) is not 0 and var read) value = read;
    }

    public static int ReadConfigNumber(string key) => Read(key, Convert.ToInt32, out int value) ? value : 0;

    /// <summary>True for 1 only; a missing key is false.</summary>
    public static void ReadConfigBool(string key, ref bool value)
    {
        if (Read(key, Convert.ToInt32, out int read)) value = read == 1;
    }

    public static bool ReadConfigBool(string key) => ReadConfigNumber(key) == 1;

    /// <summary>A missing key is 0.</summary>
    public static void ReadConfigFloat(string key, ref float value)
    {
        if (Read(key, Convert.ToSingle, out float read)) value = read;
    }

    /// <summary>A missing key is 0.</summary>
    public static void ReadConfigDouble(string key, ref double value)
    {
        if (Read(key, Convert.ToDouble, out double read)) value = read;
    }

    /// <summary>A missing key keeps the value.</summary>
    public static void ReadConfigString(string key, ref string value)
    {
        if (Read(key, static found => Convert.ToString(found ?? throw new KeyNotFoundException("the key is missing"))!, out string read)) value = read;
    }

    /// <summary>Four numbers in a sub-table; without it the value stays.</summary>
    public static void ReadConfigVector4(string key, ref Vector4 value)
    {
        if (LuaState.Current.Table("ConfigTable." + key) is not { } table) return;
        try
        {
            value = new(Convert.ToSingle(table[1]), Convert.ToSingle(table[2]), Convert.ToSingle(table[3]), Convert.ToSingle(table[4]));
        }
        catch (Exception e) when (IsConversion(e))
        {
            LogFailure(e, key);
        }
    }

    /// <summary>Whether the key is present. For settings whose default is not 0.</summary>
    public static bool HasConfig(string key) => LuaState.Current.Table(GetTableName(ref key))?[key] is not null;

    /// <summary>Returns the name of the table that holds a dotted key, and strips that prefix from the key.</summary>
    public static string GetTableName(ref string key)
    {
        int dot = key.LastIndexOf('.');
        if (dot < 0) return "ConfigTable";
        string table = "ConfigTable." + key[..dot];
        key = key[(dot + 1)..];
        return table;
    }

    static bool Read<T>(string key, Func<object?, T> convert, out T value)
    {
        string name = GetTableName(ref key);
        try
        {
            var table = LuaState.Current.Table(name) ?? throw new KeyNotFoundException($"there is no table {name}");
            value = convert(table[key]);
            return true;
        }
        catch (Exception e) when (e is KeyNotFoundException || IsConversion(e))
        {
            LogFailure(e, key);
            value = default!;
            return false;
        }
    }

    static bool IsConversion(Exception e) => e is InvalidCastException or FormatException or OverflowException;
    static void LogFailure(Exception e, string key) => JLog.LogWarningOrError("Read Config Error, error = {0}, table = {1}", e.Message, key);
}
