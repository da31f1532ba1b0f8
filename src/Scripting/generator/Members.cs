using Microsoft.CodeAnalysis;

namespace Scripting.Generator;

/// <summary>
/// The members of a class that scripts can use: its declared public members, except hidden ones and those with unsupported types.
/// Inherited members belong to the base class.
/// </summary>
static class Members
{
    /// <summary>
    /// Functions with their overloads; constructors are the function "New", except those of engine objects, which scripts get from functions such as
    /// GameObject.New and GameObject:Add.
    /// </summary>
    public static IEnumerable<(string Name, List<Overload> Overloads)> Functions(INamedTypeSymbol type)
    {
        var groups = type.GetMembers().OfType<IMethodSymbol>().Where(IsFunction).GroupBy(static m => m.Name)
            .Select(methods => (Name: methods.Key, Methods: methods.Concat(Inherited(type, methods.Key, methods))));
        if (!type.IsStatic && !type.IsAbstract && !DerivesFrom(type, "EbonEngine.EngineObject"))
            groups = groups.Prepend(("New", type.InstanceConstructors.Where(IsComplete)));
        foreach (var (name, methods) in groups)
        {
            var overloads = methods.Select(m => Overload.From(m, type)).OfType<Overload>().ToList();
            if (overloads.Count > 0) yield return (name, overloads);
        }
    }

    /// <summary>Nested delegate types, which scripts call with a function.</summary>
    public static IEnumerable<INamedTypeSymbol> Callbacks(INamedTypeSymbol type) =>
        type.GetTypeMembers().Where(static t => t.TypeKind == TypeKind.Delegate && IsVisible(t) && Values.Read(t, 1) is not null);

    public static IEnumerable<Variable> Variables(INamedTypeSymbol type) =>
        type.GetMembers().Where(static m => !m.IsImplicitlyDeclared && IsVisible(m)).Select(Variable.From).OfType<Variable>();

    /// <summary>The getter of <c>list[i]</c>.</summary>
    public static IPropertySymbol? Indexer(INamedTypeSymbol type) => type.GetMembers().OfType<IPropertySymbol>().FirstOrDefault(
        static p => p is { IsIndexer: true, RefKind: RefKind.None, Parameters.Length: 1, GetMethod: not null }
            && p.Parameters[0].Type.SpecialType == SpecialType.System_Int32 && !p.ContainingType.IsValueType && IsVisible(p)
            && Values.Push(p.Type, "") is not null);

    /// <summary>In Lua a method hides all base methods of its name, so its wrap must include the inherited overloads.</summary>
    static IEnumerable<IMethodSymbol> Inherited(INamedTypeSymbol type, string name, IEnumerable<IMethodSymbol> declared)
    {
        var seen = declared.ToList();
        for (var above = type.BaseType; above is { SpecialType: SpecialType.None }; above = above.BaseType)
            foreach (var method in above.GetMembers(name).OfType<IMethodSymbol>().Where(IsFunction))
            {
                if (seen.Any(s => SameParameters(s, method))) continue;
                seen.Add(method);
                yield return method;
            }
    }

    static bool SameParameters(IMethodSymbol a, IMethodSymbol b) => a.Parameters.Select(static p => p.Type)
        .SequenceEqual(b.Parameters.Select(static p => p.Type), SymbolEqualityComparer.Default);

    static bool IsFunction(IMethodSymbol method) =>
        method is { MethodKind: MethodKind.Ordinary, IsImplicitlyDeclared: false, CanBeReferencedByName: true }
        && method.Name is not ("ToString" or "Equals" or "GetHashCode" or "Deconstruct") && IsVisible(method);

    /// <summary>Excludes a record's copy constructor, and types with required members.</summary>
    static bool IsComplete(IMethodSymbol constructor) => IsVisible(constructor) && !(constructor.IsImplicitlyDeclared && constructor.Parameters.Length > 0)
        && !constructor.ContainingType.GetMembers().Any(static m => m is IPropertySymbol { IsRequired: true } or IFieldSymbol { IsRequired: true });

    /// <summary>
    /// Public, and neither marked HideFromLua, EditorBrowsable(Never) or Obsolete(error) nor an override of such a method.
    /// </summary>
    public static bool IsVisible(ISymbol member)
    {
        if (member.DeclaredAccessibility != Accessibility.Public) return false;
        foreach (var mark in member.GetAttributes())
        {
            if (DerivesFrom(mark.AttributeClass, "Scripting.Markers.HideFromLuaAttribute")) return false;
            if (mark.AttributeClass?.Name == "EditorBrowsableAttribute" && mark.ConstructorArguments[0].Value is 1) return false;
            if (mark.AttributeClass?.Name == "ObsoleteAttribute" && mark.ConstructorArguments.LastOrDefault().Value is true) return false;
        }
        return member is not IMethodSymbol { OverriddenMethod: { } overridden } || IsVisible(overridden);
    }

    public static bool DerivesFrom(INamedTypeSymbol? type, string ancestor)
    {
        for (; type is not null; type = type.BaseType)
            if (type.ToDisplayString() == ancestor) return true;
        return false;
    }
}

/// <summary>A field, property or numeric constant.</summary>
sealed class Variable
{
    public ISymbol Member { get; }
    public ITypeSymbol Type { get; }
    public bool IsConstant { get; }
    public bool CanRead { get; }
    public bool CanWrite { get; }

    /// <summary>Null for any other member, and if scripts can neither read nor write it.</summary>
    public static Variable? From(ISymbol member)
    {
        var type = member switch
        {
            IFieldSymbol field => field.Type,
            IPropertySymbol { IsIndexer: false, RefKind: RefKind.None } property => property.Type,
            _ => null,
        };
        var found = type is null ? null : new Variable(member, type);
        return found is { CanRead: true } or { CanWrite: true } ? found : null;
    }

    Variable(ISymbol member, ITypeSymbol type)
    {
        Member = member;
        Type = type;
        IsConstant = member is IFieldSymbol { HasConstantValue: true, ConstantValue: not (string or bool or char or null) };
        bool readable = member is IFieldSymbol || Accessible(((IPropertySymbol)member).GetMethod);
        bool writable = member is IFieldSymbol { IsReadOnly: false, IsConst: false } || Accessible((member as IPropertySymbol)?.SetMethod);
        CanRead = readable && Values.Push(type, "") is not null;
        CanWrite = writable && Values.Read(type, 2) is not null;

        static bool Accessible(IMethodSymbol? accessor) => accessor is { IsInitOnly: false } && Members.IsVisible(accessor);
    }
}
