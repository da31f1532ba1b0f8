using System.Numerics;

namespace Packer;

readonly record struct Area(int Width, int Height)
{
    const int MostPixels = 4096;

    /// <summary>Larger than any screen, whatever its shape.</summary>
    public static readonly Area Screen = new(2 * MostPixels, 2 * MostPixels);

    public static Area Read(Words words) => new(words.Whole("the width", 1, MostPixels), words.Whole("the height", 1, MostPixels));
}

/// <summary>What a widget's line may say behind its name and content, in any order. What is said later holds.</summary>
sealed class Look
{
    const string Options = "at, size, fill, screen, side, pivot, off, as, color, text, font, painted, letters, ink, edge, spacing";

    public Vector2 Place;
    public Area? Size;
    /// <summary>It is as large as what it lies in, and takes the touches that hit nothing on it.</summary>
    public bool Fills;
    public bool Off;
    /// <summary>The side of the screen that its place counts from, and its own point that stands at this place.</summary>
    public string? Side, Pivot;
    /// <summary>For a sprite that is not called like its picture.</summary>
    public string? Name;
    /// <summary>Of its picture, or of its letters if it has no picture.</summary>
    public string? Color;

    public string? Text, Font, Ink, Edge;
    public int? Letters, Spacing;
    /// <summary>The font is one of painted characters.</summary>
    public bool Painted;

    /// <param name="named">The lines "look NAME ...": the name of one stands for its words.</param>
    public void Read(Words words, Dictionary<string, SourceLine> named, Palette palette)
    {
        while (words.More)
            if (words.Option(named) is { } line)
            {
                var own = new Words(line, palette);
                own.Text("a name");
                Read(own, named, palette);
            }
            else Read(words.Text("an option"), words, named.Keys);
    }

    void Read(string option, Words words, IEnumerable<string> looks)
    {
        switch (option)
        {
            case "at": Place = words.Pair("the place"); break;
            case "size": Size = Area.Read(words); break;
            case "fill": (Size, Fills) = (null, true); break;
            case "screen": (Size, Fills) = (Area.Screen, true); break;
            case "side": Side = words.Text("the side of the screen"); break;
            case "pivot": Pivot = words.Text("the pivot"); break;
            case "off": Off = true; break;
            case "as": Name = words.Text("a name"); break;
            case "color": Color = words.ColorName("the colour"); break;
            case "text": Text = words.Text("its text"); break;
            case "font": (Font, Painted) = (words.Text("the font"), false); break;
            case "painted": (Font, Painted) = (words.Text("the font"), true); break;
            case "letters": Letters = ReadLetters(words); break;
            case "ink": Ink = words.ColorName("the colour of the letters"); break;
            case "edge": Edge = words.ColorName("the colour of the edge"); break;
            case "spacing": Spacing = words.Whole("the room between lines", -100, 100); break;
            default: throw words.Error($"'{option}' is neither an option nor a look: {string.Join(", ", looks.Prepend(Options))}");
        }
    }

    public static bool IsOption(string word) => Options.Split(", ").Contains(word);
    public static int ReadLetters(Words words) => words.Whole("the size of the letters", 4, 512);
}
