/*
 * Gives a test a temporary directory with a 'sources' folder to write into and runs the packer on
 * it. Output goes to a folder beside the sources, 'output' by default, and is read back with
 * Packed, PackedText or All. Disposing deletes everything.
 */
using System.Text;

namespace Packer.Tests;

/// <summary>A temporary source folder that a test writes, and the packer's output for it.</summary>
sealed class PackingFolder : IDisposable
{
    readonly string root = Directory.CreateTempSubdirectory("packing").FullName;

    public string Output => Path.Combine(root, "output");

    public PackingFolder(params (string File, string Text)[] sources)
    {
        foreach (var (file, text) in sources) Write(file, text);
    }

    public void Dispose() => Directory.Delete(root, recursive: true);

    /// <summary>
    /// Paths are relative to 'sources'; missing folders are created and an existing file is
    /// replaced.
    /// </summary>
    public void Write(string file, string text) => Write(file, Encoding.UTF8.GetBytes(text));
    public void Write(string file, byte[] bytes)
    {
        string path = Path.Combine(root, "sources", file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path, bytes);
    }
    public void Remove(string file) => File.Delete(Path.Combine(root, "sources", file));

    /// <summary>Packs and returns the packer's report lines.</summary>
    public List<string> Pack(string output = "output", Action<string>? report = null)
    {
        var lines = new List<string>();
        Package.Build(Path.Combine(root, "sources"), Path.Combine(root, output), report ?? lines.Add);
        return lines;
    }

    /// <summary>
    /// Reads from the default output only; the result of packing to another folder is reached
    /// through All.
    /// </summary>
    public byte[] Packed(string file) => File.ReadAllBytes(Path.Combine(Output, "package", file));
    public string PackedText(string file) => Encoding.UTF8.GetString(Packed(file));

    /// <summary>Every file in an output folder, with its content in hex.</summary>
    public Dictionary<string, string> All(string output) => Directory.EnumerateFiles(Path.Combine(root, output), "*", SearchOption.AllDirectories)
        .ToDictionary(file => Path.GetRelativePath(Path.Combine(root, output), file), file => Convert.ToHexString(File.ReadAllBytes(file)));
}
