using EbonEngine;

namespace Client.Core;

/// <summary>
/// The shaders of widgets, models, effects and scenes, with the files they include. Each lies beside the code that uses it
/// and is embedded in the program; a game's shader bundle holds them too, since games look there.
/// </summary>
public static class ClientShaders
{
    /// <summary>Makes the engine know them by their names.</summary>
    public static void Offer() => Engine.Current.Shaders.AddFrom(typeof(ClientShaders).Assembly);

    /// <summary>Each text with the name of its file.</summary>
    public static IEnumerable<(string File, string Text)> Texts
    {
        get
        {
            var assembly = typeof(ClientShaders).Assembly;
            foreach (string file in assembly.GetManifestResourceNames())
            {
                if (!file.EndsWith(".shader", StringComparison.Ordinal)) continue;
                using var reader = new StreamReader(assembly.GetManifestResourceStream(file)!);
                yield return (file, reader.ReadToEnd());
            }
        }
    }
}
