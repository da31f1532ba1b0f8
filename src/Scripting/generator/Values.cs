using Microsoft.CodeAnalysis;

namespace Scripting.Generator;

/// <summary>
/// Generates the marshalling code for a C# type: reading an argument, testing its type and pushing a result. Members with
/// unsupported types are left out of the wraps.
/// </summary>
static class Values
{
    /// <summary>The member names in <c>LuaArg</c> and <c>LuaIs</c>. An empty test accepts any value.</summary>
    static readonly Dictionary<string, (string Read, string Test)> plain = new()
    {
        ["bool"] = ("Bool", "Bool"), ["string"] = ("String", "String"), ["object"] = ("Any", ""),
        ["sbyte"] = ("SByte", "Number"), ["byte"] = ("Byte", "Number"), ["char"] = ("Char", "Number"),
        ["short"] = ("Short", "Number"), ["ushort"] = ("UShort", "Number"), ["int"] = ("Int", "Number"), ["uint"] = ("UInt", "Number"),
        ["long"] = ("Long", "Number"), ["ulong"] = ("ULong", "Number"), ["float"] = ("Float", "Number"), ["double"] = ("Double", "Number"),
        ["byte[]"] = ("Bytes", "Bytes"), ["nint"] = ("Pointer", ""),
        ["global::System.ReadOnlySpan<byte>"] = ("Bytes", "Bytes"), ["global::System.ReadOnlyMemory<byte>"] = ("Bytes", "Bytes"),
        ["global::System.ReadOnlySpan<char>"] = ("String", "String"),
        ["global::System.Type"] = ("Type", "Object<global::System.Type>"),
        ["global::System.Numerics.Vector2"] = ("Vector2", "Vector2"), ["global::System.Numerics.Vector3"] = ("Vector3", "Vector3"),
        ["global::System.Numerics.Vector4"] = ("Vector4", "Vector4"), ["global::System.Numerics.Quaternion"] = ("Quaternion", "Quaternion"),
        ["global::EbonEngine.Color"] = ("Color", "Color"), ["global::EbonEngine.Ray"] = ("Ray", "Ray"),
        ["global::EbonEngine.PropertyId"] = ("String", "String"),
        ["global::Scripting.LuaFunction"] = ("Function", "Function<global::Scripting.LuaFunction>"),
        ["global::Scripting.LuaTable"] = ("Table", "Table"),
        ["global::Scripting.LuaStringBuffer"] = ("Get<global::Scripting.LuaStringBuffer>", "String"),
    };

    public static string Full(ITypeSymbol type) => type.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat);

    /// <summary>Whether scripts know the type without a class of its own. Enums are not among these.</summary>
    public static bool IsPlain(ITypeSymbol type) => plain.ContainsKey(Full(type));

    public static string? Read(ITypeSymbol type, int at)
    {
        if (Of(type) is not { } member) return null;
        string read = type is INamedTypeSymbol { DelegateInvokeMethod: { } call }
            ? $"LuaArg.{member.Read}(L, {at}, static f => {FromFunction(call)})" : $"LuaArg.{member.Read}(L, {at})";
        // Nil becomes an empty string for a non-nullable parameter.
        if (type.SpecialType == SpecialType.System_String && IsNeverNull(type)) read += " ?? \"\"";
        return IsNullable(type) ? $"(LuaIs.Nil(L, {at}) ? null : ({Full(type)}){read})" : read;
    }

    /// <summary>
    /// Reads the value to assign to a variable. If that is never null, nil gives an empty list, and is an error for an object: it would
    /// only show in a later frame. A function gets the nil, since it fails at once if it needs the object.
    /// </summary>
    public static string ReadAssigned(ISymbol variable, ITypeSymbol type, int at)
    {
        string read = Read(type, at)!;
        // In another assembly, only the setter's parameter has the attribute.
        var attributes = variable.GetAttributes().Concat((variable as IPropertySymbol)?.SetMethod?.Parameters[0].GetAttributes() ?? []);
        bool acceptsNull = attributes.Any(static a => a.AttributeClass?.Name == "AllowNullAttribute");
        if (type.SpecialType == SpecialType.System_String && acceptsNull) return $"LuaArg.String(L, {at})";
        if (type.SpecialType == SpecialType.System_String || !IsNeverNull(type) || acceptsNull) return read;
        return read.StartsWith("LuaArg.Array<") || read.StartsWith("LuaArg.List<") ? read + " ?? []" : $"LuaArg.NotNil(L, {at}, {read})";
    }

    static bool IsNeverNull(ITypeSymbol type) => type is { IsReferenceType: true, NullableAnnotation: NullableAnnotation.NotAnnotated };

    /// <summary>Empty if any value is accepted.</summary>
    public static string Test(ITypeSymbol type, int at) => Of(type) is { Test.Length: > 0 } member ? $"LuaIs.{member.Test}(L, {at})" : "";

    public static string? Push(ITypeSymbol type, string value)
    {
        if (type is IPointerTypeSymbol or IFunctionPointerTypeSymbol || type.IsTupleType) return null;
        string full = Full(type);
        if (full is "global::System.ReadOnlySpan<byte>" or "global::System.Span<byte>") return $"LuaStack.PushBytes(L, {value})";
        if (full == "global::System.ReadOnlyMemory<byte>") return $"LuaStack.PushBytes(L, {value}.Span)";
        if (type.IsRefLikeType) return type.Name is "Span" or "ReadOnlySpan" ? $"LuaStack.Push(L, {value}.ToArray())" : null;
        // A struct that implements IReadOnlyList is only a view; scripts get an array of its elements.
        if (type.IsValueType && type.AllInterfaces.Any(static i => i.Name == "IReadOnlyList"))
            return $"LuaStack.Push(L, global::System.Linq.Enumerable.ToArray({value}))";
        return $"LuaStack.Push(L, {value})";
    }

    static (string Read, string Test)? Of(ITypeSymbol type)
    {
        string full = Full(type);
        if (plain.TryGetValue(full, out var known)) return known;
        if (type is IArrayTypeSymbol { Rank: 1, ElementType: IArrayTypeSymbol { Rank: 1 } row }) return ($"Rows<{Full(row.ElementType)}>", $"Array<{full}>");
        if (type is IArrayTypeSymbol { Rank: 1 } array) return ($"Array<{Full(array.ElementType)}>", $"Array<{full}>");
        if (type is not INamedTypeSymbol named) return null;
        if (IsNullable(type)) return Of(named.TypeArguments[0]);
        if (type.TypeKind == TypeKind.Enum) return ($"Enum<{full}>", "Number");
        if (type.TypeKind == TypeKind.Delegate)
            return FromFunction(named.DelegateInvokeMethod!) is null ? null : ($"Callback<{full}>", $"Function<{full}>");
        if (type.IsRefLikeType)
            return type.Name == "ReadOnlySpan" ? ($"Array<{Full(named.TypeArguments[0])}>", $"Array<{Full(named.TypeArguments[0])}[]>") : null;
        if (named is { TypeArguments.Length: 1, Name: "List" or "IList" or "IReadOnlyList" or "IEnumerable" or "ICollection" or "IReadOnlyCollection" }
            && type.ContainingNamespace.ToDisplayString() == "System.Collections.Generic")
            return ($"List<{Full(named.TypeArguments[0])}>", $"Array<{full}>");
        if (type.IsReferenceType) return ($"Object<{full}>", $"Object<{full}>");
        if (type.IsTupleType) return null;
        return ComesFromText(type) ? ("String", "String") : ($"Value<{full}>", $"Value<{full}>");
    }

    public static bool IsNullable(ITypeSymbol type) => type.OriginalDefinition.SpecialType == SpecialType.System_Nullable_T;

    /// <summary>A struct with an implicit conversion from string, such as a shader property id.</summary>
    public static bool ComesFromText(ITypeSymbol type) => type.GetMembers("op_Implicit").OfType<IMethodSymbol>().Any(m =>
        m.Parameters[0].Type.SpecialType == SpecialType.System_String && SymbolEqualityComparer.Default.Equals(m.ReturnType, type));

    /// <summary>The lambda that wraps a Lua function f as the delegate.</summary>
    static string? FromFunction(IMethodSymbol call)
    {
        if (call.Parameters.Length > 8 || call.Parameters.Any(static p => p.RefKind != RefKind.None || p.Type.IsRefLikeType)) return null;
        string names = string.Join(", ", call.Parameters.Select(static (_, i) => "a" + i));
        if (call.ReturnsVoid) return $"({names}) => f.Call({names})";
        var types = call.Parameters.Select(static p => p.Type).Append(call.ReturnType);
        return call.ReturnType.IsRefLikeType ? null : $"({names}) => f.Invoke<{string.Join(", ", types.Select(Full))}>({names})";
    }
}
