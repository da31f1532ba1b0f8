using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Scripting.Generator;

namespace Scripting.Tests;

public class WrapGeneratorTests
{
    const string Table = """
        using Scripting;
        static partial class Classes
        {
            [LuaClasses("Lamp Meter")]
            public static partial (string, string, System.Action<nint>)[] All { get; }
        }
        """;

    static readonly MetadataReference[] references =
        [.. ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!).Split(':').Select(path => MetadataReference.CreateFromFile(path))];

    static CSharpCompilation Program(params string[] files) => CSharpCompilation.Create("Program",
        files.Select(text => CSharpSyntaxTree.ParseText(text)), references, new(OutputKind.DynamicallyLinkedLibrary, allowUnsafe: true));

    static GeneratorDriver Generator() => CSharpGeneratorDriver.Create([new WrapGenerator().AsSourceGenerator()],
        driverOptions: new(default, trackIncrementalGeneratorSteps: true));

    [Fact]
    public void A_name_that_two_classes_have_is_an_error_where_the_table_stands()
    {
        var program = Program(Table, "namespace A { public class Lamp; } namespace B { public class Lamp; } public class Meter;");
        Generator().RunGeneratorsAndUpdateCompilation(program, out var completed, out var problems);
        var problem = Assert.Single(problems);
        Assert.Equal("'Lamp' may be any of these classes: A.Lamp, B.Lamp", problem.GetMessage());
        Assert.Equal(3, problem.Location.GetLineSpan().StartLinePosition.Line);
        Assert.Empty(completed.GetDiagnostics().Where(d => d.Severity == DiagnosticSeverity.Error));
    }

    [Fact]
    public void An_edit_that_changes_no_member_writes_no_wrap_anew()
    {
        var program = Program(Table, "public class Lamp { public int Watts() => 1; }", "public class Meter;");
        var generator = Generator().RunGenerators(program);
        Assert.Equal(0, Rewritten("public class Lamp { public int Watts() => 2; int hidden; }"));
        Assert.Equal(1, Rewritten("public class Lamp { public int Watts() => 2; public int Seen; }"));

        int Rewritten(string lamp)
        {
            program = program.ReplaceSyntaxTree(program.SyntaxTrees[1], CSharpSyntaxTree.ParseText(lamp));
            generator = generator.RunGenerators(program);
            return generator.GetRunResult().Results[0].TrackedSteps[WrapGenerator.Step]
                .SelectMany(step => step.Outputs).Count(output => output.Reason is not (IncrementalStepRunReason.Cached or IncrementalStepRunReason.Unchanged));
        }
    }
}
