using Microsoft.CodeAnalysis;

namespace Scripting.Generator;

/// <summary>
/// Finds the types that scripts meet without naming them: the base classes of listed classes, and the types that their
/// members return or pass to callbacks. Without a wrap such an object would arrive with no members.
/// </summary>
sealed class UnlistedTypes
{
    readonly IAssemblySymbol ownAssembly;
    readonly HashSet<INamedTypeSymbol> seen;
    readonly List<INamedTypeSymbol> found = [];

    UnlistedTypes(IAssemblySymbol ownAssembly, IEnumerable<INamedTypeSymbol> listed)
    {
        this.ownAssembly = ownAssembly;
        seen = new(listed, SymbolEqualityComparer.Default);
    }

    public static List<INamedTypeSymbol> ReachedFrom(List<INamedTypeSymbol> listed, IAssemblySymbol ownAssembly)
    {
        var search = new UnlistedTypes(ownAssembly, listed);
        foreach (var type in listed) search.Follow(type);
        return search.found;
    }

    void Follow(INamedTypeSymbol type)
    {
        if (type.BaseType is { } above) Visit(above);
        foreach (var member in type.GetMembers().Where(Members.IsVisible))
        {
            if (member is IFieldSymbol field) Visit(field.Type);
            else if (member is IPropertySymbol property) Visit(property.Type);
            else if (member is IMethodSymbol { MethodKind: MethodKind.Ordinary, IsGenericMethod: false } method)
            {
                Visit(method.ReturnType);
                foreach (var parameter in method.Parameters)
                    if (parameter.RefKind == RefKind.Out || parameter.Type.TypeKind == TypeKind.Delegate) Visit(parameter.Type);
            }
        }
    }

    void Visit(ITypeSymbol type)
    {
        if (type is IArrayTypeSymbol array) Visit(array.ElementType);
        if (type is not INamedTypeSymbol named || !seen.Add(named)) return;
        foreach (var argument in named.TypeArguments) Visit(argument);
        foreach (var parameter in named.DelegateInvokeMethod?.Parameters ?? []) Visit(parameter.Type);
        if (!NeedsWrap(named)) return;
        found.Add(named);
        Follow(named);
    }

    /// <summary>A client or engine type that is neither a plain value nor a collection; the binding handles those itself.</summary>
    bool NeedsWrap(INamedTypeSymbol type)
    {
        bool isOurs = SymbolEqualityComparer.Default.Equals(type.ContainingAssembly, ownAssembly) || type.ContainingAssembly.Name == "EbonEngine";
        bool isCollection = type.AllInterfaces.Any(static i => i.Name is "IList" or "IReadOnlyList" or "IDictionary" or "IEnumerator");
        return isOurs && !isCollection && !Values.IsPlain(type) && Members.IsVisible(type)
            && type is { TypeKind: TypeKind.Class or TypeKind.Struct, IsRefLikeType: false };
    }
}
