using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace EbonEngine.Generator;

/// <summary>The generator's output for one type. It has value equality, so that unchanged types are not regenerated.</summary>
sealed class Result(string fileName, string? source, string? made, Problem[] problems) : IEquatable<Result>
{
    public string FileName => fileName;
    public string? Source => source;
    /// <summary>The type's full name if it can be created by name; otherwise null.</summary>
    public string? Made => made;
    public Problem[] Problems => problems;

    public bool Equals(Result? other) => other is not null && other.FileName == fileName && other.Source == source && other.Made == made
        && other.Problems.SequenceEqual(problems);
    public override bool Equals(object? other) => Equals(other as Result);
    public override int GetHashCode() => fileName.GetHashCode();
}

/// <summary>A diagnostic whose location is stored as plain values, so that it can be cached and compared.</summary>
sealed class Problem(DiagnosticDescriptor kind, Location location, string name) : IEquatable<Problem>
{
    public static readonly DiagnosticDescriptor
        NotPartial = Error("EBON001", "A type with stored fields or engine calls must be partial",
            "'{0}' must be partial, and so must the types around it: its stored fields, engine calls and messages are generated"),
        NotStorable = Error("EBON002", "A stored field must have a type that can be stored",
            "'{0}' cannot be stored: a stored field is a settable field with a plain value, a text, an engine object, "
            + "a type with stored fields, or an array or list of those");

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
