using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Text;

namespace Scripting.Generator;

/// <summary>
/// Completes the tables of classes marked <c>[LuaClasses]</c>: finds the class of each name and writes its wrap. A name
/// without exactly one class is a build error.
/// </summary>
[Generator]
public sealed class WrapGenerator : IIncrementalGenerator
{
    /// <summary>The pipeline step whose results are compared as text, so an edit that changes no wrap regenerates nothing.</summary>
    public const string Step = "Wraps";

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var outputs = context.SyntaxProvider.ForAttributeWithMetadataName("Scripting.LuaClassesAttribute",
            static (node, _) => node is PropertyDeclarationSyntax,
            static (found, _) => new ClassTable(found.SemanticModel.Compilation, (IPropertySymbol)found.TargetSymbol).Write())
            .SelectMany(static (written, _) => written).WithTrackingName(Step);
        context.RegisterSourceOutput(outputs, static (output, written) => written.AddTo(output));
    }
}

/// <summary>A generated source file, or a diagnostic about a table.</summary>
sealed class Output : IEquatable<Output>
{
    static readonly DiagnosticDescriptor badName = new("LUA001", "A table of classes must name one class with each name",
        "'{0}' {1}", "Scripting", DiagnosticSeverity.Error, isEnabledByDefault: true);

    readonly string name, text;
    readonly (string File, TextSpan Span, LinePositionSpan Lines)? place;

    Output(string name, string text, (string, TextSpan, LinePositionSpan)? place)
    {
        this.name = name;
        this.text = text;
        this.place = place;
    }

    public static Output File(string name, string text) => new(name, text, null);
    public static Output BadName(string name, string cause, Location at) =>
        new(name, cause, (at.SourceTree?.FilePath ?? "", at.SourceSpan, at.GetLineSpan().Span));

    public void AddTo(SourceProductionContext output)
    {
        if (place is { } at) output.ReportDiagnostic(Diagnostic.Create(badName, Location.Create(at.File, at.Span, at.Lines), name, text));
        else output.AddSource(name, SourceText.From(text, Encoding.UTF8));
    }

    public bool Equals(Output? other) => other is not null && other.name == name && other.text == text && other.place.Equals(place);
    public override bool Equals(object? other) => Equals(other as Output);
    public override int GetHashCode() => name.GetHashCode();
}
