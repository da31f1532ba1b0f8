using System.Runtime.InteropServices;

namespace Scripting;

/// <summary>Wraps that every class shares.</summary>
public static class LuaWrap
{
    /// <summary>For "__eq": whether both arguments are the same object.</summary>
    [UnmanagedCallersOnly]
    public static int Equal(nint L)
    {
        object? first = ObjectTable.Read(L, 1);
        LuaStack.Push(L, first != null && ReferenceEquals(first, ObjectTable.Read(L, 2)));
        return 1;
    }

    /// <summary>
    /// For "__tostring": the object's ToString, "destroyed object" if it no longer exists, or nil for any other value.
    /// </summary>
    [UnmanagedCallersOnly]
    public static int Text(nint L)
    {
        try
        {
            LuaStack.Push(L, ObjectTable.ReadExisting(L, 1)?.ToString() ?? (ObjectTable.IsMissing(L, 1) ? "destroyed object" : null));
            return 1;
        }
        catch (Exception e) { return LuaError.Fail(L, e, "ToString"); }
    }
}
