/*
 * Checks ObjectGenerator by compiling small programs in memory. Problems does the shared work: it
 * parses the texts, runs the generator over them and returns the errors of the generator together
 * with those of the completed compilation. The theory gives it programs that must be refused and
 * checks the place and wording of the one error. The fact gives it programs that must compile,
 * then looks in the completed compilation for the generated VisitFields methods.
 */
using EbonEngine.Generator;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;

namespace Engine.Tests;

public class ObjectGeneratorTests
{
    /// <summary>
    /// The runtime's own list of assemblies for this test process, so the compiled texts see the
    /// same libraries as the tests.
    /// </summary>
    static readonly MetadataReference[] references =
        [.. ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!).Split(':').Select(path => MetadataReference.CreateFromFile(path))];

    /// <summary>
    /// The using directive goes in front on the same line, so line numbers stay those of the given
    /// text and only columns in its first line shift. The path is the index in the array: files[1]
    /// is reported as 1.cs.
    /// </summary>
    static string[] Problems(string[] files, out Compilation completed)
    {
        var program = CSharpCompilation.Create("Program", files.Select((text, i) => CSharpSyntaxTree.ParseText("using EbonEngine; " + text, path: $"{i}.cs")),
            references, new(OutputKind.DynamicallyLinkedLibrary));
        CSharpGeneratorDriver.Create(new ObjectGenerator()).RunGeneratorsAndUpdateCompilation(program, out completed, out var problems);
        // The completed compilation contains the generated code, so errors in that count too.
        // Warnings are dropped.
        return [.. problems.Concat(completed.GetDiagnostics()).Where(d => d.Severity == DiagnosticSeverity.Error)
            .Select(d => $"{d.Location.GetLineSpan()}: {d.GetMessage()}")];
    }

    [Theory]
    [InlineData("class\nLamp : ScriptBehaviour;", "'Lamp' must be partial")]
    [InlineData("class Outer { partial class\nLamp : ScriptBehaviour; }", "'Lamp' must be partial, and so must the types around it")]
    [InlineData("class\nPlain { [Stored] int number; }", "'Plain' must be partial")]
    [InlineData("partial class Lamp : ScriptBehaviour { [Stored] System.Action\nact; }", "'act' cannot be stored")]
    [InlineData("partial class Lamp : ScriptBehaviour { [Stored] readonly int\nnumber; }", "'number' cannot be stored")]
    [InlineData("partial class Lamp : ScriptBehaviour { [Stored] int?\nnumber; }", "'number' cannot be stored")]
    [InlineData("partial class Lamp : ScriptBehaviour { [Stored, Inline] Curve\ncurve; }", "'curve' cannot be stored")]
    public void A_diagnostic_points_to_its_source_location(string program, string problem)
    {
        // The harmless first text becomes 0.cs, so a location in 1.cs shows that the right tree
        // was found. Single also fails if a refused type brings further compile errors with it.
        string found = Assert.Single(Problems(["class Before;", program], out _));
        Assert.StartsWith("1.cs: (1,0)-", found);   // each name begins the second line
        Assert.Contains(problem, found);
    }

    [Fact]
    public void Code_is_generated_for_every_kind_of_type()
    {
        string[] files =
        [
            """
            namespace A.B;
            public abstract partial class Base<T> : ScriptBehaviour where T : unmanaged
            {
                [Stored] T @event; [Stored] T[] values; [Stored] protected System.Collections.Generic.List<Inner> inners;
                void @do(T value) { } void Out(out int number) => number = 1; void Any<U>(U value) { } void Span(System.Span<int> span) { }
                public partial record Inner { [Stored] int number; }
                partial struct Value { [Stored] string text; [Stored] Base<T> owner; }
                protected override void OnUpdate() { }
                public T Value1 => @event; public T this[int index] => @event; public T Hidden { set { } }
            }
            """,
            """
            namespace A.B;
            sealed partial class Lamp : Base<float>
            {
                private partial class Hidden : DataAsset { [Stored] Curve curve; }
                [Stored] Derived more; [Stored] object_ plain;
                protected override void OnLateUpdate() { } public override string ToString() => "";
            }
            partial class Lamp { [Stored] Lamp next; protected override void OnWillRender() { } }
            partial class object_ { [Stored] internal int number; }
            partial class Derived : object_ { [Stored] int another; }
            """,
        ];
        Assert.Empty(Problems(files, out var completed));
        // GetMembers leaves out inherited members, so Derived needs a method of its own besides
        // that of object_. Lamp has stored fields in two declarations and must still get just one.
        Assert.All((string[])["Base`1", "Base`1+Inner", "Base`1+Value", "Lamp", "Lamp+Hidden", "object_", "Derived"],
            type => Assert.Single(completed.GetTypeByMetadataName("A.B." + type)!.GetMembers("VisitFields")));
    }
}
