/*
 * Loads the named colours once, in the constructor, and then resolves words through Find, which
 * also accepts plain hex digits. Without a palette file, only hex works.
 */
using System.Globalization;
using EbonEngine;

namespace Packer;

/// <summary>A game's named colours, from "palette.txt". Each line is a name and an RGB or RGBA value in hex digits.</summary>
sealed class Palette
{
    const string File = "palette.txt";

    readonly Dictionary<string, Color32> colors = [];

    public Palette(BuildGraph graph)
    {
        if (!graph.Exists(File)) return;
        foreach (var line in SourceLine.Parse(graph.ReadText(File), File))
        {
            if (line.Values.Length != 1 || Parse(line.Values[0]) is not { } color) throw line.Error($"'{line.Key}' takes six or eight hex digits");
            // Throws if lines are indented below a colour.
            line.CheckRead();
            if (!colors.TryAdd(line.Key, color)) throw line.Error($"there is a '{line.Key}' already");
        }
    }

    /// <summary>
    /// Names come first, so a colour named "facade" hides that hex value.
    /// </summary>
    public Color32? Find(string word) => colors.TryGetValue(word, out var color) ? color : Parse(word);

    static Color32? Parse(string word)
    {
        if (word.Length is not (6 or 8) || !uint.TryParse(word, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint bits)) return null;
        // Six digits get full alpha: FF8000 becomes FF8000FF.
        if (word.Length == 6) bits = bits << 8 | 255;
        return new Color32((byte)(bits >> 24), (byte)(bits >> 16), (byte)(bits >> 8), (byte)bits);
    }
}
