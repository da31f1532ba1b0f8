using System.Text.RegularExpressions;

namespace Core.Tests;

/// <summary>Checks the client's sources against the folder table in ARCHITECTURE.md.</summary>
public sealed class FolderOrderTests
{
    [Fact]
    public void Each_folder_has_its_namespace_and_uses_only_the_folders_before_it()
    {
        var order = Regex.Matches(File.ReadAllText(TestFolders.InRepository("ARCHITECTURE.md")), @"^\| `([\w/]+)` \| `(Client\.\w+)` \|", RegexOptions.Multiline)
            .Select(row => (Folder: row.Groups[1].Value + "/", Namespace: row.Groups[2].Value)).ToList();

        string client = TestFolders.InRepository("src/Client");
        var faults = new List<string>();
        foreach (string file in Directory.EnumerateFiles(client, "*.cs", SearchOption.AllDirectories))
        {
            string name = Path.GetRelativePath(client, file), text = File.ReadAllText(file);
            if (!name.Contains('/') || name.StartsWith("obj/")) continue;
            var own = order.Where(row => name.StartsWith(row.Folder)).OrderBy(row => row.Folder.Length).LastOrDefault();
            if (!text.Contains($"namespace {own.Namespace};")) faults.Add($"{name} is not in the namespace of its folder");
            foreach (var higher in order.Skip(order.IndexOf(own) + 1))
                if (Regex.IsMatch(text, $@"\b{Regex.Escape(higher.Namespace)}\b")) faults.Add($"{name} uses {higher.Namespace}");
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }
}
