using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace EbonEngine.Generator;

/// <summary>What one type gave. Compared by its texts, so that an unchanged type writes nothing anew.</summary>
sealed class Result(string fileName, string? source, string? made, Problem[] problems) : IEquatable<Result>
{
    public string FileName => fileName;
    public string? Source => source;
    /// <summary>The type's full name when it can be made by name.</summary>
    public string? Made => made;
    public Problem[] Problems => problems;

    public bool Equals(Result? other) => other is not null && other.FileName == fileName && other.Source == source && other.Made == made
        && other.Problems.SequenceEqual(problems);
    public override bool Equals(object? other) => Equals(other as Result);
    public override int GetHashCode() => fileName.GetHashCode();
}

/// <summary>A mistake in the program that is being compiled, with its place as plain values.</summary>
sealed class Problem(DiagnosticDescriptor kind, Location location, string name) : IEquatable<Problem>
{
    public static readonly DiagnosticDescriptor
        NotPartial = Error("EBON001", "A type with stored fields or engine calls must be partial",
            "'{0}' must be partial, and so must the types around it: its stored fields, engine calls and messages are generated"),
        NotStorable = Error("EBON002", "A stored field must have a type that can be stored",
            "'{0}' cannot be stored: a stored field is a settable field with a plain value, a text, an engine object, a type with stored fields, or an array or list of those");

    readonly string path = location.SourceTree?.FilePath ?? "";
    readonly TextSpan span = location.SourceSpan;
    readonly LinePositionSpan lines = location.GetLineSpan().Span;

    public Diagnostic ToDiagnostic() => Diagnostic.Create(kind, Location.Create(path, span, lines), name);

    public bool Equals(Problem? other) =>
        other is not null && other.Key == Key;
    public override bool Equals(object? other) => Equals(other as Problem);
    public override int GetHashCode() => Key.GetHashCode();
    (string, string, TextSpan, LinePositionSpan, string) Key => (kind.Id, path, span, lines, name);

    static DiagnosticDescriptor Error(string id, string title, string message) =>
        new(id, title, message, "EbonEngine", DiagnosticSeverity.Error, isEnabledByDefault: true);
}
