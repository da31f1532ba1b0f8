/*
 * Looks up the engine's base types by metadata name on construction and tests other symbols
 * against them, by symbol identity along the base chain. A type that the compilation lacks stays
 * null, for which Same answers false, so the type tests then say no instead of throwing. HasMark
 * needs no lookup: it compares the attribute's name and namespace.
 */
using Microsoft.CodeAnalysis;

namespace EbonEngine.Generator;

/// <summary>The symbols of the engine's types in the current compilation.</summary>
sealed class EngineTypes(Compilation compilation)
{
    const string Space = "global::EbonEngine.";
    public const string Calls = Space + "Calls", Cloner = Space + "Cloner", Stored = Space + "IStored", Visitor = Space + "FieldVisitor",
        ObjectTypes = Space + "ObjectTypes";

    readonly INamedTypeSymbol? engineObject = Find(compilation, "EngineObject"), component = Find(compilation, "Component"),
        script = Find(compilation, "ScriptBehaviour"), data = Find(compilation, "DataAsset"), calls = Find(compilation, "Calls");

    static INamedTypeSymbol? Find(Compilation compilation, string name) => compilation.GetTypeByMetadataName("EbonEngine." + name);

    /// <summary>
    /// Accepts EngineObject itself, while the three tests after it start at the base type and so
    /// reject the very class they look for.
    /// </summary>
    public bool IsEngineObject(ITypeSymbol type) => Is(type, engineObject);
    public bool IsComponent(ITypeSymbol type) => IsBelow(type, component);
    public bool IsScript(ITypeSymbol type) => IsBelow(type, script);
    public bool IsData(ITypeSymbol type) => IsBelow(type, data);

    /// <summary>The member of <c>Calls</c> for an overridden callback: <c>OnUpdate</c> is <c>Calls.Update</c>. Null for other methods.</summary>
    public string? CallOf(IMethodSymbol method)
    {
        var origin = method;
        while (origin.OverriddenMethod is { } overridden) origin = overridden;
        // The walk ends at the first declaration, so an override of an override still counts. A
        // method that overrides nothing is its own origin.
        if (ReferenceEquals(origin, method) || !Same(origin.ContainingType, script) || !method.Name.StartsWith("On")) return null;
        string name = method.Name.Substring(2);
        return calls!.GetMembers(name).IsEmpty ? null : name;
    }

    public static bool HasMark(ISymbol symbol, string attribute) => symbol.GetAttributes().Any(a =>
        a.AttributeClass is { } mark && mark.Name == attribute && mark.ContainingNamespace.ToDisplayString() == "EbonEngine");

    static bool Is(ITypeSymbol? type, INamedTypeSymbol? wanted)
    {
        // A type parameter has no base type to walk, so its constraints decide, including those
        // that are type parameters themselves.
        if (type is ITypeParameterSymbol parameter) return parameter.ConstraintTypes.Any(t => Is(t, wanted));
        for (; type is not null; type = type.BaseType)
            if (Same(type, wanted)) return true;
        return false;
    }
    static bool IsBelow(ITypeSymbol type, INamedTypeSymbol? wanted) => Is(type.BaseType, wanted);
    static bool Same(ISymbol? a, ISymbol? b) => b is not null && SymbolEqualityComparer.Default.Equals(a, b);
}
