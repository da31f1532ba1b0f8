using System.Globalization;
using Client.Toolkit;
using EbonEngine;

namespace Packer;

/// <summary>
/// The layout of a window in few words. It is written out as the objects and components that an author could have written
/// as well: each widget lies above the ones before it, and knows its atlas, its font and the size of its picture. Fields
/// of a component that an author gives below a widget have the last word.
/// </summary>
sealed class WindowRecipe(BundleRecipe bundle, Palette palette)
{
    const int MostPixels = 4096;

    string atlas = "", font = "semibold", letters = "28", ink = "ffffff";
    int widgets;

    public SourceLine WriteOut(SourceLine line, Words words)
    {
        var window = line.Instead("object");
        var size = Size(words);
        window.Set("layer", "UI");
        window.Below("UIPanel").Set("mDepth", "10");
        if (words.Option("side")) window.Below("UIAnchor").Set("side", words.Text("the side of the screen"));
        WriteBelow(line, window, size);
        return window;
    }

    /// <param name="room">The size of what the lines lie in.</param>
    void WriteBelow(SourceLine line, SourceLine target, (int Width, int Height) room)
    {
        foreach (var below in line.Children)
        {
            var words = new Words(below, palette);
            switch (below.Key)
            {
                case "atlas": atlas = words.Text("the atlas"); break;
                case "font":
                    font = words.Text("the font");
                    letters = words.Text("the size of the letters");
                    if (words.More) ink = words.Text("their colour");
                    break;
                case "sprite" or "icon" or "label" or "button": WriteWidget(below, words, target, room); break;
                default: TakeOver(below, target); continue;
            }
            words.End();
        }
    }

    /// <summary>Components that are there get the fields that the author gives them.</summary>
    static void TakeOver(SourceLine line, SourceLine target)
    {
        bool isThere = char.IsUpper(line.Key[0]) && target.Children.Any(child => child.Key == line.Key);
        if (!isThere) target.Add(line);
        else
            foreach (var field in line.Children) target.Below(line.Key).Replace(field);
    }

    void WriteWidget(SourceLine line, Words words, SourceLine parent, (int Width, int Height) room)
    {
        string name = words.Text("a name");
        var target = parent.Add(line.Instead("object", name));
        (int Width, int Height)? size = null;
        string? color = null, text = null, textSize = letters;

        UISpriteData? picture = null;
        SourceLine widget;
        switch (line.Key)
        {
            case "label":
                text = words.Text("its text");
                widget = target.Below("UILabel");
                break;
            case "icon":
                string path = words.Text("the icon's bundle and name");
                widget = target.Below("UITexture");
                widget.Set("mPath", Path.GetDirectoryName(path)!);
                widget.Set("mTextureName", Path.GetFileName(path));
                break;
            default:
                picture = Picture(line.Key == "button" ? words.Text("its picture") : name, line);
                widget = target.Below("UISprite");
                widget.Set("mAtlasName", atlas);
                widget.Set("mSpriteName", picture.name);
                if (picture.hasBorder) widget.Set("mType", "Sliced");
                break;
        }

        while (words.More)
            if (words.Option("size")) size = Size(words);
            else if (words.Option("fill"))
            {
                size = room;
                TakeTouches(target, widget, room);
            }
            else if (words.Option("at")) target.Set("at", Number(words), Number(words), "0");
            else if (words.Option("color")) color = words.Text("the colour");
            else if (words.Option("letters")) textSize = words.Text("the size of the letters");
            else if (line.Key == "button" && words.Option("text")) text = words.Text("its text");
            else words.End();

        widget.Set("mDepth", Text(widgets++));
        if (line.Key == "label") WriteText(widget, text!, textSize, color ?? ink, size);
        else
        {
            size ??= picture is null ? (100, 100) : (picture.width, picture.height);
            if (color is not null) widget.Set("mColor", color);
            SetSize(widget, size.Value);
        }
        if (line.Key == "button") WriteButton(line, target, widget, size!.Value, text, textSize);
        WriteBelow(line, target, size ?? room);
    }

    /// <summary>What makes a picture answer touches, and the text on it.</summary>
    void WriteButton(SourceLine line, SourceLine target, SourceLine picture, (int Width, int Height) size, string? text, string textSize)
    {
        target.Below("UIButton").Set("mAtlasName", atlas);
        var spring = target.Below("TweenScale");
        spring.Set("enabled", "no");
        spring.Set("duration", "0.1");
        TakeTouches(target, picture, size);
        if (text is null) return;
        var label = target.Add(line.Instead("object", "label")).Below("UILabel");
        label.Set("mDepth", Text(widgets++));
        WriteText(label, text, textSize, ink, (size.Width * 9 / 10, size.Height));
    }

    /// <summary>What lies below does not hear of them.</summary>
    static void TakeTouches(SourceLine target, SourceLine widget, (int Width, int Height) size)
    {
        var area = target.Below("BoxCollider");
        area.Set("isTrigger", "yes");
        area.Set("size", Text(size.Width), Text(size.Height), "0");
        widget.Set("autoResizeBoxCollider", "yes");
    }

    /// <summary>A text with a size becomes smaller when it has no room; one without takes what it needs.</summary>
    void WriteText(SourceLine label, string text, string textSize, string color, (int Width, int Height)? size)
    {
        label.Set("mText", text);
        label.Set("mFontName", font);
        label.Set("mFontSize", textSize);
        label.Set("mColor", color);
        label.Set("mOverflow", size is null ? "ResizeFreely" : "ShrinkContent");
        if (size is { } fixedSize) SetSize(label, fixedSize);
    }

    UISpriteData Picture(string name, SourceLine line)
    {
        if (atlas.Length == 0) throw line.Error("a line 'atlas NAME' above must say where its picture is");
        var stored = (GameObject)bundle.Find($"gui/Atlas/{atlas}:{atlas}", typeof(GameObject), line);
        return stored.Get<UIAtlas>()?.GetSprite(name) ?? throw line.Error($"the atlas '{atlas}' has no picture '{name}'");
    }

    static void SetSize(SourceLine widget, (int Width, int Height) size)
    {
        widget.Set("mWidth", Text(size.Width));
        widget.Set("mHeight", Text(size.Height));
    }

    static (int, int) Size(Words words) => (words.Whole("the width", 1, MostPixels), words.Whole("the height", 1, MostPixels));
    static string Number(Words words) => words.Number("the place").ToString(CultureInfo.InvariantCulture);
    static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
}
