using Microsoft.CodeAnalysis;
using Scripting.Generator;

namespace ApiList;

/// <summary>The types of the list, written for editors. A class is named as in C#, which is also how scripts name a component.</summary>
sealed class TypeNames
{
    /// <summary>The type of an argument that has no form in Lua and no class that scripts meet.</summary>
    const string Missing = "missing";

    readonly Dictionary<ITypeSymbol, string> classes = new(SymbolEqualityComparer.Default);
    readonly SortedDictionary<string, INamedTypeSymbol> enumerations = new(StringComparer.Ordinal);

    /// <summary>The enumerations that were named so far.</summary>
    public IEnumerable<(string Name, INamedTypeSymbol Type)> Enumerations => enumerations.Select(static pair => (pair.Key, pair.Value));

    /// <summary>Returns false if the type has a name already.</summary>
    public bool Add(INamedTypeSymbol type) => classes.TryAdd(type, PlainName(type));

    public string this[INamedTypeSymbol type] => classes[type];
    public bool Knows(ITypeSymbol? type) => type is not null && classes.ContainsKey(type);

    static string PlainName(INamedTypeSymbol type)
    {
        string name = string.Join('_', type.TypeArguments.Select(static argument => argument.Name).Prepend(type.Name));
        return type.ContainingType is { } outer ? $"{PlainName(outer)}.{name}" : name;
    }

    /// <summary>What a script gets.</summary>
    public string Result(ITypeSymbol type) => Nullable(type, Of(type, given: false));
    /// <summary>What a script may give: tables in place of native arrays, for example.</summary>
    public string Argument(ITypeSymbol type) => Nullable(type, Of(type, given: true));

    /// <summary>Whether scripts can make or get such an argument.</summary>
    public bool CanBeGiven(ITypeSymbol type) => !Of(type, given: true).StartsWith(Missing, StringComparison.Ordinal);

    static string Nullable(ITypeSymbol type, string name) =>
        name == "any" || type.NullableAnnotation != NullableAnnotation.Annotated || type.IsValueType && !Values.IsNullable(type) ? name
        : name.StartsWith("fun(") ? "nil|" + name : name + "?";

    string Of(ITypeSymbol type, bool given)
    {
        if (given && Values.ComesFromText(type)) return "string";
        if (classes.TryGetValue(type, out string? known)) return known;
        if (Values.IsNullable(type)) return Of(((INamedTypeSymbol)type).TypeArguments[0], given);
        switch (type.SpecialType)
        {
            case SpecialType.System_Boolean: return "boolean";
            case SpecialType.System_String: return "string";
            case SpecialType.System_Single or SpecialType.System_Double: return "number";
            case >= SpecialType.System_Char and <= SpecialType.System_UInt64: return "integer";
        }
        if (type is IArrayTypeSymbol array) return Sequence("Array", array.ElementType, given);
        if (type is not INamedTypeSymbol named) return "any";
        if (named.TypeKind == TypeKind.Enum)
        {
            enumerations[PlainName(named)] = named;
            return PlainName(named);
        }
        if (named.DelegateInvokeMethod is { } call) return Function(call);
        var arguments = named.TypeArguments;
        var sequence = named.AllInterfaces.Prepend(named).FirstOrDefault(static i => i is { Name: "IEnumerable", Arity: 1 });
        return named.Name switch
        {
            "Vector2" or "Vector3" or "Vector4" or "Quaternion" or "Color" or "Ray" or "Type" => named.Name,
            "LuaStringBuffer" or "PropertyId" => "string",
            "LuaFunction" => "function",
            "LuaTable" => "table",
            "Span" or "ReadOnlySpan" or "ReadOnlyMemory" =>
                arguments[0].SpecialType == SpecialType.System_Byte ? "string" : Sequence("Array", arguments[0], given),
            "Dictionary" or "IDictionary" or "IReadOnlyDictionary" or "SortedDictionary" => $"Dictionary<{Of(arguments[0], given: false)}, {Of(arguments[1], given: false)}>",
            "IEnumerator" when arguments.Length == 1 && !given => $"Enumerator<{Of(arguments[0], given: false)}>",
            "List" => Sequence("List", arguments[0], given),
            "IList" or "IReadOnlyList" => Sequence("Sequence", arguments[0], given),
            // Scripts get a view as an array, and may give a table for an interface.
            _ when sequence is not null && (named.IsValueType || given && named.TypeKind == TypeKind.Interface) => Sequence("Array", sequence.TypeArguments[0], given),
            _ when !given => sequence is null ? "any" : "Collection",
            _ => named.SpecialType is SpecialType.System_Object or SpecialType.System_IntPtr || classes.Keys.Any(known => known.AllInterfaces.Contains(named)) ? "any" : Missing,
        };
    }

    string Sequence(string native, ITypeSymbol element, bool given)
    {
        if (element.SpecialType is SpecialType.System_Char || element.SpecialType is SpecialType.System_Byte && given) return "string";
        string name = Of(element, given);
        return !given ? $"{native}<{name}>" : name.StartsWith("fun(") ? $"({name})[]" : name + "[]";
    }

    /// <summary>A function that scripts give to the client. Its parameters thus come from the client, and its result from the script.</summary>
    public string Function(IMethodSymbol call)
    {
        var parameters = call.Parameters.Select((parameter, i) => $"{ParameterName(parameter)}: {Result(parameter.Type)}");
        return $"fun({string.Join(", ", parameters)}){(call.ReturnsVoid ? "" : ": " + Argument(call.ReturnType))}";
    }

    /// <summary>The parameter's name, unless Lua reserves it.</summary>
    public static string ParameterName(IParameterSymbol parameter) =>
        parameter.Name is "and" or "elseif" or "end" or "function" or "local" or "nil" or "not" or "or" or "repeat" or "then" or "until"
            ? parameter.Name + "_" : parameter.Name;
}
