using System.Numerics;

namespace Packer;

readonly record struct Area(int Width, int Height)
{
    const int MaxPixels = 4096;

    /// <summary>Larger than any screen, at any aspect ratio.</summary>
    public static readonly Area Screen = new(2 * MaxPixels, 2 * MaxPixels);

    public static Area Read(ArgumentReader words) => new(words.Integer("the width", 1, MaxPixels), words.Integer("the height", 1, MaxPixels));
}

/// <summary>The options of a widget's line, which follow its name and content in any order. A later option overrides an earlier one.</summary>
sealed class Look
{
    const string Options = "at, size, fill, screen, side, pivot, off, as, color, text, font, painted, letters, ink, edge, spacing";

    public Vector2 Position;
    public Area? Size;
    /// <summary>The widget catches the touches that hit none of its children. Without a size it is as large as its parent.</summary>
    public bool Fills;
    /// <summary>The object is inactive at first.</summary>
    public bool Off;
    /// <summary>The side of the screen that it is anchored to, and its pivot.</summary>
    public string? Side, Pivot;
    /// <summary>The object's name, for a sprite that should not be named after its atlas entry.</summary>
    public string? Name;
    /// <summary>The sprite's tint, or the text colour of a label.</summary>
    public string? Color;

    public string? Text, Font, TextColor, OutlineColor;
    public int? FontSize, Spacing;
    /// <summary>The font is a bitmap font.</summary>
    public bool IsBitmapFont;
    public bool StylesText => Font is not null || TextColor is not null || OutlineColor is not null || FontSize is not null || Spacing is not null;

    /// <param name="named">The lines "look NAME ...". A look's name expands to its options.</param>
    public void Read(ArgumentReader words, Dictionary<string, SourceLine> named, Palette palette)
    {
        while (words.More)
            if (words.Option(named) is { } line)
            {
                var own = new ArgumentReader(line, palette);
                own.Text("a name");
                Read(own, named, palette);
            }
            else Read(words.Text("an option"), words, named.Keys);
    }

    void Read(string option, ArgumentReader words, IEnumerable<string> looks)
    {
        switch (option)
        {
            case "at": Position = words.Pair("the place"); break;
            case "size": Size = Area.Read(words); break;
            case "fill" or "screen":
                Size = option == "screen" ? Area.Screen : null;
                Fills = true;
                break;
            case "side": Side = words.Text("the side of the screen"); break;
            case "pivot": Pivot = words.Text("the pivot"); break;
            case "off": Off = true; break;
            case "as": Name = words.Text("a name"); break;
            case "color": Color = words.ColorName("the colour"); break;
            case "text": Text = words.Text("its text"); break;
            case "font" or "painted":
                Font = words.Text("the font");
                IsBitmapFont = option == "painted";
                break;
            case "letters": FontSize = ReadFontSize(words); break;
            case "ink": TextColor = words.ColorName("the colour of the letters"); break;
            case "edge": OutlineColor = words.ColorName("the colour of the edge"); break;
            case "spacing": Spacing = words.Integer("the room between lines", -100, 100); break;
            default: throw words.Error($"'{option}' is neither an option nor a look: {string.Join(", ", looks.Prepend(Options))}");
        }
    }

    public static bool IsOption(string word) => Options.Split(", ").Contains(word);
    public static int ReadFontSize(ArgumentReader words) => words.Integer("the size of the letters", 4, 512);
}
