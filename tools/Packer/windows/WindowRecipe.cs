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

    readonly record struct Area(int Width, int Height);

    /// <summary>What a widget's line may say behind its name and content, in any order.</summary>
    sealed class Look
    {
        public Area? Size;
        public bool Fills;
        public string? Color, Letters, Text;
    }

    string atlas = "", font = "semibold", letters = "28", ink = "ffffff";
    int widgets;

    public SourceLine WriteOut(SourceLine line, Words words)
    {
        var window = line.Instead("object");
        var size = ReadSize(words);
        window.Set("layer", "UI");
        window.Below("UIPanel").Set("mDepth", "10");
        if (words.Option("side")) window.Below("UIAnchor").Set("side", words.Text("the side of the screen"));
        WriteBelow(line, window, size);
        return window;
    }

    /// <param name="room">The size of what the lines lie in.</param>
    void WriteBelow(SourceLine line, SourceLine target, Area room)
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

    void WriteWidget(SourceLine line, Words words, SourceLine parent, Area room)
    {
        string name = words.Text("a name");
        string content = line.Key == "sprite" ? name : words.Text(line.Key == "label" ? "its text" : "its picture");
        var target = parent.Add(line.Instead("object", name));
        var look = ReadLook(words, target, room);
        if (look.Text is not null && line.Key != "button") throw line.Error("only a button takes a text behind its picture");

        if (line.Key == "label") WriteText(target, content, look.Letters, look.Color ?? ink, look.Size);
        else
        {
            var widget = line.Key == "icon" ? WriteIcon(target, content, look) : WriteSprite(target, content, look);
            if (look.Color is not null) widget.Set("mColor", look.Color);
            SetPlace(widget, look.Size!.Value);
            if (look.Fills || line.Key == "button") TakeTouches(target, widget, look.Size.Value);
            if (line.Key == "button") WriteButton(target, look);
        }
        WriteBelow(line, target, look.Size ?? room);
    }

    static Look ReadLook(Words words, SourceLine target, Area room)
    {
        var look = new Look();
        while (words.More)
            if (words.Option("size")) look.Size = ReadSize(words);
            else if (words.Option("fill")) (look.Size, look.Fills) = (room, true);
            else if (words.Option("at")) target.Set("at", ReadPlace(words), ReadPlace(words), "0");
            else if (words.Option("color")) look.Color = words.Text("the colour");
            else if (words.Option("letters")) look.Letters = words.Text("the size of the letters");
            else if (words.Option("text")) look.Text = words.Text("its text");
            else words.End();
        return look;
    }

    /// <summary>A picture of the atlas, in its own size unless another one is given.</summary>
    SourceLine WriteSprite(SourceLine target, string name, Look look)
    {
        if (atlas.Length == 0) throw target.Error("a line 'atlas NAME' above must say where its picture is");
        var stored = (GameObject)bundle.Find($"gui/Atlas/{atlas}:{atlas}", typeof(GameObject), target);
        var picture = stored.Get<UIAtlas>()?.GetSprite(name) ?? throw target.Error($"the atlas '{atlas}' has no picture '{name}'");
        look.Size ??= new(picture.width, picture.height);
        var sprite = target.Below("UISprite");
        sprite.Set("mAtlasName", atlas);
        sprite.Set("mSpriteName", name);
        if (picture.hasBorder) sprite.Set("mType", "Sliced");
        return sprite;
    }

    static SourceLine WriteIcon(SourceLine target, string path, Look look)
    {
        look.Size ??= new(100, 100);
        var icon = target.Below("UITexture");
        icon.Set("mPath", Path.GetDirectoryName(path)!);
        icon.Set("mTextureName", Path.GetFileName(path));
        return icon;
    }

    /// <summary>A text with a size becomes smaller when it has no room; one without takes what it needs.</summary>
    void WriteText(SourceLine target, string text, string? size, string color, Area? area)
    {
        var label = target.Below("UILabel");
        label.Set("mText", text);
        label.Set("mFontName", font);
        label.Set("mFontSize", size ?? letters);
        label.Set("mColor", color);
        label.Set("mOverflow", area is null ? "ResizeFreely" : "ShrinkContent");
        SetPlace(label, area ?? new(100, 100));
    }

    /// <summary>How it moves when it is pressed, and the text on it.</summary>
    void WriteButton(SourceLine target, Look look)
    {
        target.Below("UIButton").Set("mAtlasName", atlas);
        var spring = target.Below("TweenScale");
        spring.Set("enabled", "no");
        spring.Set("duration", "0.1");
        if (look.Text is null) return;
        var (width, height) = look.Size!.Value;
        WriteText(target.Add(target.Instead("object", "label")), look.Text, look.Letters, ink, new(width * 9 / 10, height));
    }

    /// <summary>What lies below does not hear of them.</summary>
    static void TakeTouches(SourceLine target, SourceLine widget, Area size)
    {
        var area = target.Below("BoxCollider");
        area.Set("isTrigger", "yes");
        area.Set("size", Text(size.Width), Text(size.Height), "0");
        widget.Set("autoResizeBoxCollider", "yes");
    }

    /// <summary>Above all widgets before it.</summary>
    void SetPlace(SourceLine widget, Area size)
    {
        widget.Set("mDepth", Text(widgets++));
        widget.Set("mWidth", Text(size.Width));
        widget.Set("mHeight", Text(size.Height));
    }

    static Area ReadSize(Words words) => new(words.Whole("the width", 1, MostPixels), words.Whole("the height", 1, MostPixels));
    static string ReadPlace(Words words) => words.Number("the place").ToString(CultureInfo.InvariantCulture);
    static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
}
