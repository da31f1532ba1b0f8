using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Scripting.Generator;

namespace ApiList;

/// <summary>
/// The C# sources with the classes that scripts can use, compiled only as far as their declarations. So no build is needed, and
/// their comments can be read.
/// </summary>
sealed class Sources
{
    const string GlobalUsings = """
        global using System; global using System.Collections.Generic; global using System.IO; global using System.Linq;
        global using System.Net.Http; global using System.Threading; global using System.Threading.Tasks;
        """;

    readonly string root;
    /// <summary>The .NET libraries, followed by what has been compiled.</summary>
    readonly List<MetadataReference> references = [.. Directory.EnumerateFiles(Path.GetDirectoryName(typeof(object).Assembly.Location)!, "System*.dll")
        .Select(static path => MetadataReference.CreateFromFile(path))];

    public ClassTable[] Tables { get; }

    public Sources(string root)
    {
        this.root = root;
        Compile("EbonEngine", "src/Engine");
        var binding = Compile("Scripting", "src/Scripting");
        Compile("Travix", "src/Travix");
        var client = Compile("Client", "src/Client");
        Tables =
        [
            Table(binding, "Scripting.BaseTypes", "Engine"),
            .. ((string[])["First", "Pending", "Unlisted"]).Select(name => Table(client, "Client.Script.LuaClasses", name)),
        ];
    }

    CSharpCompilation Compile(string name, string folder)
    {
        string[] skipped = ["/bin/", "/obj/", "/generator/"];
        // Shorter names first: a partial class has the summary of its first file, and "Camera.cs" says more than "Camera.Space.cs".
        var files = Directory.EnumerateFiles(Path.Combine(root, folder), "*.cs", SearchOption.AllDirectories)
            .Where(path => !skipped.Any(path.Contains)).OrderBy(static path => path.Length).ThenBy(static path => path, StringComparer.Ordinal);
        var trees = files.AsParallel().AsOrdered().Select(static path => CSharpSyntaxTree.ParseText(File.ReadAllText(path), path: path));
        var compilation = CSharpCompilation.Create(name, [CSharpSyntaxTree.ParseText(GlobalUsings), .. trees], references,
            new(OutputKind.DynamicallyLinkedLibrary, allowUnsafe: true, nullableContextOptions: NullableContextOptions.Enable));
        references.Add(compilation.ToMetadataReference());
        return compilation;
    }

    static ClassTable Table(Compilation compilation, string type, string property) =>
        new(compilation, (IPropertySymbol)compilation.GetTypeByMetadataName(type)!.GetMembers(property).Single());
}
