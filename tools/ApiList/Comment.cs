/*
 * Turns the XML documentation of a Roslyn symbol into single lines of text. The constructor parses
 * the XML and, at an inheritdoc, builds a second Comment for the member meant, which may itself
 * inherit from a third. Each text is looked up in the member's own XML first, then along that
 * chain, and is flattened only when asked for.
 */
using System.Text.RegularExpressions;
using System.Xml.Linq;
using Microsoft.CodeAnalysis;

namespace ApiList;

/// <summary>
/// The documentation comment of a C# member as plain text, one line for each part. What it lacks comes from the member that its
/// <c>inheritdoc</c> names.
/// </summary>
sealed class Comment
{
    readonly XElement? xml;
    readonly Comment? inherited;

    public Comment(ISymbol member)
    {
        // Without documentation xml stays null, and the texts are then empty.
        if (member.GetDocumentationCommentXml() is not { Length: > 0 } text) return;
        xml = XElement.Parse(text);
        if (xml.Element("inheritdoc") is not { } source) return;
        inherited = new(Target(member, (string?)source.Attribute("cref") ?? ""));
        if (inherited.xml is null) throw new InvalidDataException($"{member.ToDisplayString()}: the member that its inheritdoc names has no comment");
    }

    public string Summary => Plain(Part("summary"));
    public string Returns => Plain(Part("returns"));
    public string Parameter(string name) => Plain(Part("param", name));

    /// <summary>
    /// Without a name, only an element that has no name attribute matches, such as a summary. A
    /// parameter's text is inherited only if both members use the same parameter name.
    /// </summary>
    XElement? Part(string kind, string? name = null) =>
        xml?.Elements(kind).FirstOrDefault(e => (string?)e.Attribute("name") == name) ?? inherited?.Part(kind, name);

    /// <summary>Also finds private members. Of several overloads, the one with the member's own parameters is meant.</summary>
    static ISymbol Target(ISymbol member, string reference)
    {
        var compilation = ((ISourceAssemblySymbol)member.ContainingAssembly).Compilation;
        var target = DocumentationCommentId.GetFirstSymbolForDeclarationId(reference, compilation)
            ?? throw new InvalidDataException($"{member.ToDisplayString()}: its inheritdoc names no known member {reference}");
        // The member itself is left out, or an inheritdoc that names an overload in the same class
        // could lead back to it.
        var overloads = target.ContainingType?.GetMembers(target.Name).Where(other => !other.Equals(member, SymbolEqualityComparer.Default));
        return overloads?.FirstOrDefault(other => Parameters(other).SequenceEqual(Parameters(member))) ?? target;

        static IEnumerable<string> Parameters(ISymbol symbol) => symbol is IMethodSymbol method ? method.Parameters.Select(static p => p.ToDisplayString()) : [];
    }

    static string Plain(XElement? part) => part is null ? "" : Regex.Replace(string.Concat(part.Nodes().Select(Plain)), @"\s+", " ").Trim();

    /// <summary>
    /// An element without content stands for what it refers to, so a see with the langword null
    /// gives "null".
    /// </summary>
    static string Plain(XNode node) => node switch
    {
        XText text => text.Value,
        XElement { IsEmpty: false } element => string.Concat(element.Nodes().Select(Plain)),
        XElement element => Name((string?)element.Attribute("cref") ?? (string?)element.Attribute("langword") ?? (string?)element.Attribute("name") ?? ""),
        _ => "",
    };

    /// <summary>"M:EbonEngine.GameObject.Add(System.String)" is "GameObject.Add", and a type is its name alone.</summary>
    static string Name(string reference)
    {
        // "M:System.Collections.Generic.List`1.Add(`0)" becomes "List.Add". A lone part such as
        // "null" is kept as it is, since there is no second last part to start from.
        string[] parts = Regex.Replace(reference, @"^\w:|\(.*|`+\d+", "").Split('.');
        return string.Join('.', parts[^(reference.StartsWith("T:") || parts.Length == 1 ? 1 : 2)..]);
    }
}
