using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Packer;

/// <summary>
/// What all games say alike, so that a first game is one script. The files lie in the packer's folder "usual", and each
/// stands in for the source of the same name until a game has its own. Four words in capitals are filled in.
/// </summary>
static partial class UsualSources
{
    const string Folder = "usual/", AtlasOfStyle = "bundles/gui/Atlas/plain.bundle";

    public static void Supply(Workshop workshop, PackageSettings settings)
    {
        // The player's files lie in a folder of this name, so two games must not share it.
        string name = settings.Encipher ?? "ebon." + NoLetter().Replace(workshop.Name, "_");
        string key = settings.Key is { } file ? $"[[{file["files/".Length..]}]]" : "nil";
        string title = JsonSerializer.Serialize(settings.Title ?? workshop.Name);
        bool hasOwnStyle = workshop.Exists(WindowRecipe.Style);

        var packer = typeof(UsualSources).Assembly;
        foreach (string resource in packer.GetManifestResourceNames())
        {
            string source = resource.Replace('\\', '/')[Folder.Length..].Replace("PLATFORM", settings.Platform);
            if (source == AtlasOfStyle && hasOwnStyle) continue;
            using var text = new StreamReader(packer.GetManifestResourceStream(resource)!);
            string filled = text.ReadToEnd().Replace("EXIT_DIALOG", settings.HasExitDialog ? "true" : "false")
                .Replace("PACKAGE_NAME", name).Replace("KEY_FILE", key).Replace("GAME_TITLE", title);
            workshop.Supply(source, Encoding.UTF8.GetBytes(filled));
        }
    }

    [GeneratedRegex(@"\W")]
    private static partial Regex NoLetter();
}
