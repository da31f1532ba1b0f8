using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// The shaders that widgets are drawn with, and "clip.glsl", which any shader can include that panels shall clip. They come
/// with the program; a game's shader bundle holds them too, since games look there.
/// </summary>
public static class ToolkitShaders
{
    /// <summary>Makes the engine know them by their names.</summary>
    public static void Offer() => Engine.Current.Shaders.AddFrom(typeof(ToolkitShaders).Assembly);

    /// <summary>Each text with the name of its file.</summary>
    public static IEnumerable<(string File, string Text)> Texts
    {
        get
        {
            var assembly = typeof(ToolkitShaders).Assembly;
            foreach (string file in assembly.GetManifestResourceNames())
            {
                if (!file.EndsWith(".shader", StringComparison.Ordinal)) continue;
                using var reader = new StreamReader(assembly.GetManifestResourceStream(file)!);
                yield return (file, reader.ReadToEnd());
            }
        }
    }
}
