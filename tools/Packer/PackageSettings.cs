using System.Globalization;
using System.Text.RegularExpressions;

namespace Packer;

/// <summary>The settings in "package.txt", one per line.</summary>
sealed class PackageSettings
{
    public const string File = "package.txt";

    /// <summary>The game's name as players see it.</summary>
    public string? Title { get; }
    /// <summary>Whether Escape opens the exit dialog.</summary>
    public bool HasExitDialog { get; } = true;
    /// <summary>The name of the sub-folders that hold bundles and script archives.</summary>
    public string Platform { get; } = "android";
    public int Version { get; } = 1;
    /// <summary>The content level; 40 is a complete package.</summary>
    public int Level { get; } = 40;
    /// <summary>The source file whose text seeds the key of the script archives.</summary>
    public string? Key { get; }
    /// <summary>The application's package name, from which clients derive the bundle key. Null leaves bundles unencrypted.</summary>
    public string? Encipher { get; }
    /// <summary>The source file that holds the previous release's file list.</summary>
    public string? Since { get; }

    public PackageSettings(BuildGraph graph)
    {
        if (!graph.Exists(File)) return;
        foreach (var line in SourceLine.Parse(graph.ReadText(File), File))
        {
            if (line.Values.Length != 1) throw line.Error($"'{line.Key}' takes one value");
            line.CheckRead();
            string value = line.Values[0];
            switch (line.Key)
            {
                case "title": Title = value; break;
                case "exitdialog": HasExitDialog = value is "yes" or "no" ? value == "yes" : throw line.Error("'exitdialog' is yes or no"); break;
                case "platform": Platform = Name(line); break;
                case "version": Version = Number(line, 1); break;
                case "level": Level = Number(line, 0); break;
                case "key": Key = Existing("files/" + value); break;
                case "encipher": Encipher = Name(line); break;
                case "since": Since = Existing(value); break;
                default: throw line.Error($"there is no setting '{line.Key}': title, exitdialog, platform, version, level, key, encipher, since");
            }

            string Existing(string file) => graph.Exists(file) ? file : throw line.Error($"there is no file '{file}'");
        }
    }

    /// <summary>The value becomes a folder name, so it must be safe in a path.</summary>
    static string Name(SourceLine line) => Regex.IsMatch(line.Values[0], @"^\w+([.-]\w+)*\z")
        ? line.Values[0] : throw line.Error($"'{line.Values[0]}' is no name of letters and digits, with dots or dashes between them");

    static int Number(SourceLine line, int lowest) =>
        int.TryParse(line.Values[0], NumberStyles.None, CultureInfo.InvariantCulture, out int number) && number >= lowest
            ? number : throw line.Error($"'{line.Values[0]}' is no whole number from {lowest} on");
}
