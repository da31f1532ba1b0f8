using EbonEngine;

namespace Client.Core;

/// <summary>
/// The shaders of widgets, models, effects and scenes, and their include files. Each is stored beside the code that uses it and
/// embedded in the assembly. A game's shader bundle holds copies, because games load shaders from there.
/// </summary>
public static class ClientShaders
{
    /// <summary>Registers the shaders with the engine by name.</summary>
    public static void Offer() => Engine.Current.Shaders.AddFrom(typeof(ClientShaders).Assembly);

    /// <summary>The source of each shader, with its file name.</summary>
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
