using System.Text.RegularExpressions;

namespace Core.Tests;

/// <summary>Checks the client's sources against the folder table in ARCHITECTURE.md.</summary>
public sealed class FolderOrderTests
{
    sealed record Row(string Folder, string Namespace);
    sealed record Source(string Name, string Text);

    /// <summary>Lowest first. The files at the top of src/Client stand below all folders.</summary>
    static readonly List<Row> order =
    [
        new("", "Client"),
        .. Regex.Matches(File.ReadAllText(TestFolders.InRepository("ARCHITECTURE.md")), @"^\| `([\w/]+)` \| `(Client\.\w+)` \|", RegexOptions.Multiline)
            .Select(row => new Row(row.Groups[1].Value + "/", row.Groups[2].Value)),
    ];

    [Fact]
    public void Each_folder_has_its_namespace_and_uses_only_the_folders_before_it()
    {
        string client = TestFolders.InRepository("src/Client");
        var sources = Directory.EnumerateFiles(client, "*.cs", SearchOption.AllDirectories)
            .Select(file => new Source(Path.GetRelativePath(client, file), File.ReadAllText(file)))
            .Where(source => !source.Name.StartsWith("obj/"));
        string faults = string.Join('\n', Faults([.. sources]));
        Assert.True(faults == "", faults);
    }

    [Theory, InlineData("src/Client/Client.csproj"), InlineData("Directory.Build.props")]
    public void The_project_files_add_no_global_using(string file) =>
        Assert.DoesNotMatch(@"<Using\b", File.ReadAllText(TestFolders.InRepository(file)));

    [Theory]
    [InlineData("core/A.cs", "using Client.Toolkit; namespace Client.Core;", "uses Client.Toolkit")]
    [InlineData("core/A.cs", "namespace Client.Core; class A : global::Client.Toolkit.UILabel;", "uses Client.Toolkit")]
    [InlineData("core/A.cs", "namespace Client.Core; class A : Toolkit.UILabel;", "uses Client.Toolkit")]
    [InlineData("core/A.cs", "namespace Client.Core; class A { Toolkit.voidDelegate done; }", "uses Client.Toolkit")]
    [InlineData("core/A.cs", "namespace Client.Core; using Toolkit;", "uses Client.Toolkit")]
    [InlineData("core/A.cs", "using C = Client; namespace Client.Core; using T = C.Toolkit;", "uses Client.Toolkit")]
    [InlineData("A.cs", "namespace Client; class A : Toolkit.UILabel;", "uses Client.Toolkit")]
    [InlineData("start/A.cs", "global using Client.Toolkit; namespace Client.Start;", "has a global using")]
    [InlineData("start/A.cs", "namespace Client.Core;", "is not in the namespace of its folder")]
    [InlineData("unknown/A.cs", "namespace Client;", "is in a folder that the table lacks")]
    public void Every_way_around_the_order_is_found(string name, string text, string fault)
    {
        var toolkit = new Source("ui/toolkit/UILabel.cs", "namespace Client.Toolkit; class UILabel; delegate void voidDelegate();");
        Assert.Equal($"{name} {fault}", Assert.Single(Faults([toolkit, new(name, text)])));
    }

    static IEnumerable<string> Faults(Source[] sources)
    {
        var byRow = sources.ToLookup(source => order.Where(row => source.Name.StartsWith(row.Folder)).MaxBy(row => row.Folder.Length)!);
        var uses = order.Skip(1).ToDictionary(row => row, row => UseOf(row.Namespace, byRow[row]));
        foreach (var own in order)
            foreach (var (name, text) in byRow[own])
            {
                if (own.Folder == "" && name.Contains('/')) yield return $"{name} is in a folder that the table lacks";
                else if (!text.Contains($"namespace {own.Namespace};")) yield return $"{name} is not in the namespace of its folder";
                if (Regex.IsMatch(text, @"\bglobal\s+using\b")) yield return $"{name} has a global using";
                foreach (var higher in order.Skip(order.IndexOf(own) + 1))
                    if (uses[higher].IsMatch(text)) yield return $"{name} uses {higher.Namespace}";
            }
    }

    /// <summary>Inside Client.Core, "Toolkit.UILabel" and "using Toolkit;" compile as well as the full name does.</summary>
    static Regex UseOf(string fullName, IEnumerable<Source> sources)
    {
        const string Declaration = @"\b(?:class|struct|interface|enum|record(?: class| struct)?) (?<type>\w+)|\bdelegate [^(\n]*?(?<type>\w+)(?:<[^>]*>)?\(";
        string types = string.Join('|', sources.SelectMany(source => Regex.Matches(source.Text, Declaration)).Select(found => found.Groups["type"].Value));
        string shortName = fullName.Split('.')[1];
        // The lookbehinds let the search skip from one occurrence of the short name to the next.
        string afterClient = @"(?<=\bClient\s*\.\s*\w+)", inUsing = @"(?<=\busing\s(?!System\b)[\w\s=.:]*)\s*;", beforeType = $@"\s*\.\s*(?:{types})\b";
        return new($@"\b{shortName}\b(?:{afterClient}|{inUsing}|{beforeType})");
    }
}
