using Microsoft.CodeAnalysis;

namespace EbonEngine.Generator;

/// <summary>
/// One field marked <c>[Stored]</c>. Its type selects how it is copied and visited: as a value, a string, a reference to an
/// engine object, a record of stored fields, an array or list of one of these, or a struct whose fields are inlined.
/// </summary>
sealed class StoredField(IFieldSymbol field, string kind, bool several)
{
    public static StoredField? From(IFieldSymbol field, EngineTypes engine)
    {
        var element = ElementOf(field.Type);
        string? kind = EngineTypes.HasMark(field, "InlineAttribute") ? InlineKindOf(field.Type) : KindOf(element ?? field.Type, engine);
        return kind is null || field.IsReadOnly || field.IsStatic || field.AssociatedSymbol is not null
            ? null : new StoredField(field, kind, element is not null);
    }

    public string Copy()
    {
        string name = "this." + Escape(field.Name), source = "from." + Escape(field.Name);
        if (kind == "Inline") return $"{name}.CopyFields({source});";
        if (!several && kind is "Value" or "Text") return $"{name} = {source};";
        if (!several && kind == "Record") return $"{name} = {EngineTypes.Cloner}.Record({source}, {name});";
        return $"{name} = {EngineTypes.Cloner}.{Method}({source});";
    }

    public string Visit() => kind == "Inline"
        ? $"this.{Escape(field.Name)}.VisitFields(visitor);"
        : $"visitor.{Method}(\"{field.Name}\", ref this.{Escape(field.Name)});";

    string Method => several ? kind + "s" : kind;

    static ITypeSymbol? ElementOf(ITypeSymbol type) => type switch
    {
        IArrayTypeSymbol { Rank: 1 } array => array.ElementType,
        INamedTypeSymbol { Name: "List", TypeArguments.Length: 1 } list
            when list.ContainingNamespace.ToDisplayString() == "System.Collections.Generic" => list.TypeArguments[0],
        _ => null,
    };

    static string? KindOf(ITypeSymbol type, EngineTypes engine) =>
        type.SpecialType == SpecialType.System_String ? "Text"
        : type.IsUnmanagedType && type is not IPointerTypeSymbol && type.OriginalDefinition.SpecialType != SpecialType.System_Nullable_T ? "Value"
        : engine.IsEngineObject(type) ? "Reference"
        : IsRecord(type) ? "Record"
        : null;

    /// <summary>Only a struct can be inlined, because it is never null.</summary>
    static string? InlineKindOf(ITypeSymbol type) => type.IsValueType && IsRecord(type) ? "Inline" : null;

    static bool IsRecord(ITypeSymbol? type)
    {
        for (; type is not null; type = type.BaseType)
            if (type.GetMembers().Any(m => m is IFieldSymbol && EngineTypes.HasMark(m, "StoredAttribute"))
                || type.AllInterfaces.Any(i => i.Name == "IStored")) return true;
        return false;
    }

    internal static string Escape(string name) =>
        Microsoft.CodeAnalysis.CSharp.SyntaxFacts.GetKeywordKind(name) == Microsoft.CodeAnalysis.CSharp.SyntaxKind.None ? name : "@" + name;
}
