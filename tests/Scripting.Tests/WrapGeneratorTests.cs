/*
 * Runs the wrap generator on small programs that are compiled in memory, and looks at its
 * diagnostics, at whether the completed program compiles, and at which steps it ran again. Program
 * builds a compilation from source texts, and Generator builds the driver that runs over it. Table
 * comes first in each program, because it names the classes to wrap; the texts after it declare
 * those classes.
 */
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Scripting.Generator;

namespace Scripting.Tests;

public class WrapGeneratorTests
{
    /// <summary>
    /// Classes are listed by simple name with a space between them. All has no body, so the program
    /// compiles only if the generator supplies one. The attribute must stay in the fourth line,
    /// because a test below checks the position of an error.
    /// </summary>
    const string Table = """
        using Scripting;
        static partial class Classes
        {
            [LuaClasses("Lamp Meter")]
            public static partial (string, string, System.Action<nint>)[] All { get; }
        }
        """;

    /// <summary>
    /// The runtime's list of assemblies includes those that this test project depends on, so the
    /// programs can use Scripting and System.Numerics. It is split at the path separator of
    /// Unix-like systems.
    /// </summary>
    static readonly MetadataReference[] references =
        [.. ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!).Split(':').Select(path => MetadataReference.CreateFromFile(path))];

    /// <summary>
    /// A library needs no Main. Unsafe code is allowed because one of the programs declares
    /// pointers.
    /// </summary>
    static CSharpCompilation Program(params string[] files) => CSharpCompilation.Create("Program",
        files.Select(text => CSharpSyntaxTree.ParseText(text)), references, new(OutputKind.DynamicallyLinkedLibrary, allowUnsafe: true));

    /// <summary>
    /// Without tracking, the results would not record their steps, and the test of incremental runs
    /// would have nothing to count.
    /// </summary>
    static GeneratorDriver Generator() => CSharpGeneratorDriver.Create([new WrapGenerator().AsSourceGenerator()],
        driverOptions: new(default, trackIncrementalGeneratorSteps: true));

    /// <summary>
    /// The first row offers two classes with the same simple name, the second offers none. Meter is
    /// declared in both, so Lamp is the only name that can cause a problem.
    /// </summary>
    [Theory]
    [InlineData("namespace A { public class Lamp; } namespace B { public class Lamp; }", "'Lamp' may be any of these classes: A.Lamp, B.Lamp")]
    [InlineData("", "'Lamp' names no class")]
    public void An_unknown_or_ambiguous_class_name_is_an_error_at_the_table(string lamps, string message)
    {
        var program = Program(Table, lamps + " public class Meter;");
        Generator().RunGeneratorsAndUpdateCompilation(program, out var completed, out var problems);
        var problem = Assert.Single(problems);
        Assert.Equal(message, problem.GetMessage());
        // Lines count from 0 here, so 3 is the line of the attribute in Table.
        Assert.Equal(3, problem.Location.GetLineSpan().StartLinePosition.Line);
        // Even with a wrong name in the table, the generator must still write the body of All.
        // Otherwise its own message would be joined by compiler errors about the missing part.
        Assert.Empty(completed.GetDiagnostics().Where(d => d.Severity == DiagnosticSeverity.Error));
    }

    /// <summary>
    /// Lamp collects members that are hard to write into generated code: types such as pointers,
    /// spans and ref returns, keywords as names, default values that need escaping or have no plain
    /// literal, and a method whose use is a compile error. New and GetClassType are also names
    /// under which scripts reach a class. The wrap is only compiled, not run, so a member may be
    /// left out without failing the test.
    /// </summary>
    [Fact]
    public void The_wrap_compiles_for_every_kind_of_member()
    {
        var program = Program(Table, """
            using System;
            using System.Collections.Generic;
            using System.Numerics;
            public delegate void WithOut(out int number);
            public delegate bool ManyValues(int a, int b, int c, int d, int e, int f, int g, int h, int i);
            public interface ILit { void Light(); int Level => 1; }
            public record Meter(int Value) { public required string Unit { get; init; } public virtual int? Next { get; protected set; } }
            public unsafe class Lamp : ILit, IDisposable
            {
                public const decimal Price = 1.5m; public const long Far = long.MinValue; public const string Name = "lamp";
                public const DayOfWeek Day = DayOfWeek.Friday;
                public event Action Changed; public WithOut Odd; public ManyValues Many; public Func<Vector3, string> Plain; public Action Nothing;
                public int* Pointer; public delegate*<int, void> Function; public (int, int) Pair; public DateTime Time; public decimal Money;
                public nint Handle;
                public Dictionary<string, List<int[]>> Deep; public int[,] Grid; public int[][] Rows; public Nullable<Vector3> Where;
                public dynamic Loose; public volatile int @class;
                public ref int Reference => ref @class; public int this[int index] { get => index; set { } } public static Lamp operator +(Lamp a, Lamp b) => a;
                void ILit.Light() { } public void Dispose() { } public void Register() { } public int GetClassType() => 1; public static int New;
                public void Spans(Span<int> all, ReadOnlySpan<Vector3> some) { } public void Some(ReadOnlySpan<Vector3> some) { }
                public ReadOnlySpan<char> Text() => "a";
                public void Words(params ReadOnlySpan<string> words) { } public void In(in Matrix4x4 matrix, ref readonly int number) { }
                public void Defaults(Vector3 at = default, float far = float.PositiveInfinity, double least = -1e-9,
                    DayOfWeek day = DayOfWeek.Monday, char mark = '\\', string text = "a\"b\n", int? none = null, long low = long.MinValue,
                    params object[] rest) { }
                public bool TryGet(string key, out Lamp found, ref int? count) { found = this; return true; }
                public T Generic<T>() => default; public (int, int) Both() => default; public IEnumerator<int> Steps() { yield return 1; }
                public async System.Threading.Tasks.Task Wait() { }
                public void @event(string @in) { } public static void Take(nint L, string text) { }
                public static int Raw(Scripting.CallingScript L) => 0; public int Raw(nint L, int more) => 0;
                [Obsolete("gone", true)] public void Old() { }
            }
            """);
        Generator().RunGeneratorsAndUpdateCompilation(program, out var completed, out var problems);
        Assert.Empty(problems);
        // Only errors count; the program may well give warnings.
        Assert.Empty(completed.GetDiagnostics().Where(d => d.Severity == DiagnosticSeverity.Error));
    }

    [Fact]
    public void An_edit_that_changes_no_member_regenerates_no_wrap()
    {
        var program = Program(Table, "public class Lamp { public int Watts() => 1; }", "public class Meter;");
        var generator = Generator().RunGenerators(program);
        // A new method body and a private field leave the public members as they were, so no wrap
        // is written.
        Assert.Equal(0, Rewritten("public class Lamp { public int Watts() => 2; int hidden; }"));
        // This edit follows on the previous one and adds a public field. Only the wrap of Lamp may
        // change; that of Meter has to come from the cache.
        Assert.Equal(1, Rewritten("public class Lamp { public int Watts() => 2; public int Seen; }"));

        // Replaces the file of Lamp, which has index 1 after Table, and counts the outputs that
        // are new. Unchanged means computed again with an equal result, which counts as no
        // rewrite. The driver is immutable, so the returned one must be kept, or the next run
        // would have no cache to compare with.
        int Rewritten(string lamp)
        {
            program = program.ReplaceSyntaxTree(program.SyntaxTrees[1], CSharpSyntaxTree.ParseText(lamp));
            generator = generator.RunGenerators(program);
            return generator.GetRunResult().Results[0].TrackedSteps[WrapGenerator.Step]
                .SelectMany(step => step.Outputs).Count(output => output.Reason is not (IncrementalStepRunReason.Cached or IncrementalStepRunReason.Unchanged));
        }
    }
}
