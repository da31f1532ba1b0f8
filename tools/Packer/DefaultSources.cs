using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Packer;

/// <summary>
/// Default sources, so that a first game needs only one script. They are embedded from the packer's "defaults" folder, and a game
/// overrides one by supplying a file of the same path. Placeholders in capitals are filled in from the settings.
/// </summary>
static partial class DefaultSources
{
    const string Folder = "defaults/";

    public static void AddTo(BuildGraph graph, PackageSettings settings)
    {
        // This also names the player's data folder, so it must differ between games.
        string name = settings.Encipher ?? "ebon." + NonWordCharacter().Replace(graph.Name, "_");
        string key = settings.Key is { } file ? $"[[{file["files/".Length..]}]]" : "''"; // not nil, which would keep the last release's
        string title = JsonSerializer.Serialize(settings.Title ?? graph.Name);

        var packer = typeof(DefaultSources).Assembly;
        foreach (string resource in packer.GetManifestResourceNames())
        {
            string source = resource.Replace('\\', '/')[Folder.Length..].Replace("PLATFORM", settings.Platform);
            using var text = new StreamReader(packer.GetManifestResourceStream(resource)!);
            string filled = text.ReadToEnd().Replace("EXIT_DIALOG", settings.HasExitDialog ? "true" : "false")
                .Replace("PACKAGE_NAME", name).Replace("KEY_FILE", key).Replace("GAME_TITLE", title);
            graph.AddDefault(source, Encoding.UTF8.GetBytes(filled));
        }
    }

    [GeneratedRegex(@"\W")]
    private static partial Regex NonWordCharacter();
}
