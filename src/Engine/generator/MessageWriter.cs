/*
 * Appends up to two overrides to the shared text, each a switch over member names. Write filters
 * and groups the type's own members, and WriteCall turns each overload into one guarded call. A
 * name or arguments that match nothing go on to the base method, so inherited members stay
 * reachable, and an override with no cases is left out.
 */
using System.Text;
using Microsoft.CodeAnalysis;

namespace EbonEngine.Generator;

/// <summary>
/// Generates <c>CallByName</c> and <c>ReadByName</c> for a script. Methods may have any visibility. Overrides are reached through
/// their base method, so the engine's own callbacks are not messages.
/// </summary>
sealed class MessageWriter(INamedTypeSymbol type, StringBuilder text)
{
    public void Write()
    {
        var messages = type.GetMembers().OfType<IMethodSymbol>().Where(IsMessage).GroupBy(m => m.Name).ToList();
        if (messages.Count > 0)
        {
            text.Append("    public override bool CallByName(string method, global::System.ReadOnlySpan<object> arguments)\n")
                .Append("    {\n        switch (method)\n        {\n");
            foreach (var overloads in messages)
            {
                text.Append($"            case \"{overloads.Key}\":\n");
                // A guard accepts surplus arguments, so the longest overload goes first. With
                // Hit() ahead of Hit(int), one argument would already pass arguments.Length >= 0
                // and Hit(int) would never run.
                foreach (var method in overloads.OrderByDescending(m => m.Parameters.Length)) WriteCall(method);
                text.Append("                break;\n");
            }
            text.Append("        }\n        return base.CallByName(method, arguments);\n    }\n");
        }

        var readable = type.GetMembers().Where(IsReadable).ToList();
        if (readable.Count == 0) return;
        text.Append("    public override bool ReadByName(string member, out object value)\n    {\n        switch (member)\n        {\n");
        foreach (var member in readable)
            text.Append($"            case \"{member.Name}\": value = this.{StoredField.Escape(member.Name)}; return true;\n");
        text.Append("        }\n        return base.ReadByName(member, out value);\n    }\n");
    }

    void WriteCall(IMethodSymbol method)
    {
        // The length test comes first, so that && stops before an index past the end. Hit(int,
        // object) gives arguments.Length >= 2 && arguments[0] is int.
        var fits = method.Parameters.Select((p, i) => Fits(p.Type, $"arguments[{i}]")).Where(test => test.Length > 0);
        string test = string.Join(" && ", fits.Prepend($"arguments.Length >= {method.Parameters.Length}"));
        var passed = method.Parameters.Select((p, i) => $"({Full(p.Type)})arguments[{i}]");
        text.Append($"                if ({test}) {{ {StoredField.Escape(method.Name)}({string.Join(", ", passed)}); return true; }}\n");
    }

    /// <summary>
    /// Null fits a reference type but fails the test of an int, whose cast would throw. A boxed int
    /// does not fit a float, since unboxing does not convert.
    /// </summary>
    static string Fits(ITypeSymbol type, string argument) =>
        type.SpecialType == SpecialType.System_Object ? ""
        : type.IsReferenceType ? $"({argument} is null || {argument} is {Full(type)})"
        : $"{argument} is {Full(type)}";

    static string Full(ITypeSymbol type) => type.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat);

    static bool IsMessage(IMethodSymbol method) => method is
        { MethodKind: MethodKind.Ordinary, IsStatic: false, IsOverride: false, ReturnsVoid: true, IsGenericMethod: false, IsImplicitlyDeclared: false }
        && method.Parameters.All(p => p.RefKind == RefKind.None && IsPlain(p.Type));

    static bool IsReadable(ISymbol member) => member is { IsStatic: false, DeclaredAccessibility: Accessibility.Public, IsOverride: false } && member switch
    {
        IFieldSymbol field => IsPlain(field.Type),
        IPropertySymbol property => !property.IsIndexer && property is { GetMethod: not null, RefKind: RefKind.None } && IsPlain(property.Type),
        _ => false,
    };

    /// <summary>
    /// Arguments and values travel as object, which ref structs and pointers cannot be converted
    /// to.
    /// </summary>
    static bool IsPlain(ITypeSymbol type) => !type.IsRefLikeType && type.TypeKind is not (TypeKind.Pointer or TypeKind.FunctionPointer);
}
