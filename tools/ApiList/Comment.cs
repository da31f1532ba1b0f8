using System.Text.RegularExpressions;
using System.Xml.Linq;
using Microsoft.CodeAnalysis;

namespace ApiList;

/// <summary>The documentation comment of a C# member as plain text, one line for each part.</summary>
readonly struct Comment(ISymbol member)
{
    readonly XElement? xml = member.GetDocumentationCommentXml() is { Length: > 0 } text ? XElement.Parse(text) : null;

    public string Summary => Plain(xml?.Element("summary"));
    public string Returns => Plain(xml?.Element("returns"));
    public string Parameter(string name) => Plain(xml?.Elements("param").FirstOrDefault(e => (string?)e.Attribute("name") == name));

    static string Plain(XElement? part) => part is null ? "" : Regex.Replace(string.Concat(part.Nodes().Select(Plain)), @"\s+", " ").Trim();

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
        string[] parts = Regex.Replace(reference, @"^\w:|\(.*|`+\d+", "").Split('.');
        return string.Join('.', parts[^(reference.StartsWith("T:") || parts.Length == 1 ? 1 : 2)..]);
    }
}
