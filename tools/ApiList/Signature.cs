/*
 * Translates a C# overload into the parameters and results that a Lua script sees, with their
 * types and texts. The constructor does all the work and fills both lists in order. ScriptApi then
 * writes the overload either as full annotation lines or, if it has no text, as a short function
 * type after another one.
 */
using Microsoft.CodeAnalysis;
using Scripting.Generator;

namespace ApiList;

/// <summary>One overload as scripts call it.</summary>
sealed class Signature
{
    readonly string owner;

    public bool OnObject { get; }
    public string Summary { get; }
    public List<(string Name, string Type, string Text)> Parameters { get; } = [];
    public List<(string Type, string Text)> Results { get; } = [];
    /// <summary>Returns a component of the class that its parameter "typeName" names.</summary>
    public bool ReturnsNamedClass { get; }
    /// <summary>Has a text of its own, if only at a parameter.</summary>
    public bool HasText => Summary != "" || Parameters.Any(static p => p.Text != "") || Results.Any(static r => r.Text != "");

    public Signature(Overload overload, INamedTypeSymbol type, TypeNames names)
    {
        var method = overload.Method;
        // The type must have been added to the names before, or this lookup throws.
        owner = names[type];
        OnObject = overload.OnObject;
        var comment = new Comment(method);
        // A primary constructor has the summary of its class.
        Summary = comment.Summary == new Comment(type).Summary ? "" : comment.Summary;
        // A raw overload takes and returns anything, so its C# parameters are not listed.
        if (overload.IsRaw)
        {
            Parameters.Add(("...", "any", ""));
            Results.Add(("any", comment.Returns));
            return;
        }

        if (overload.IsConstructor) Results.Add((owner, ""));
        else if (!method.ReturnsVoid) Results.Add((names.Result(method.ReturnType), comment.Returns));
        foreach (var parameter in method.Parameters.Where(static p => p.Type.SpecialType != SpecialType.System_IntPtr))
        {
            // The text is looked up by the C# name, since the listed name may differ: "end"
            // becomes "end_".
            string name = TypeNames.ParameterName(parameter), explained = comment.Parameter(parameter.Name);
            string kind = parameter.RefKind == RefKind.Out ? "any" : names.Argument(parameter.Type);
            // Out and ref values come back as further results after the return value: bool
            // TryGet(string key, out int value) gives boolean, then integer. The result's text
            // starts with the parameter's name, so such an overload counts as having text. This
            // must precede the next line, which replaces the explanation.
            if (parameter.RefKind is RefKind.Out or RefKind.Ref) Results.Add((names.Result(parameter.Type), $"{name} {explained}".TrimEnd()));
            if (parameter.RefKind == RefKind.Out) explained = "A placeholder for a further result.";
            // The list repeats the element type, so "integer[]" loses its brackets and becomes
            // "integer".
            if (parameter.IsParams) Parameters.Add(("...", kind[..^2], explained));
            else Parameters.Add((parameter.HasExplicitDefaultValue ? name + "?" : name, kind, explained));
            ReturnsNamedClass |= name == "typeName" && !method.ReturnsVoid;
        }
    }

    public IEnumerable<string> Annotations
    {
        get
        {
            // The class name given as typeName binds T, and each result is then written as T.
            if (ReturnsNamedClass) yield return "@generic T";
            foreach (var (name, type, explained) in Parameters)
                yield return $"@param {name} {(ReturnsNamedClass && name == "typeName" ? "`T`" : type)} {explained}".TrimEnd();
            foreach (var (type, explained) in Results)
                yield return $"@return {(ReturnsNamedClass ? "T" : type)} {explained}".TrimEnd();
        }
    }

    /// <summary>
    /// Leaves out the texts and the generic T. The object comes first as self, because a function
    /// type has no colon form.
    /// </summary>
    public string AsType
    {
        get
        {
            var parameters = Parameters.Select(static p => $"{p.Name}: {p.Type}");
            if (OnObject) parameters = parameters.Prepend($"self: {owner}");
            return $"fun({string.Join(", ", parameters)}){(Results.Count == 0 ? "" : ": " + string.Join(", ", Results.Select(static r => r.Type)))}";
        }
    }
}
