using System.Globalization;
using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Packer;

/// <summary>
/// Expands the short form of a window layout into ordinary objects and components. Each widget gets a depth above the previous one, the
/// current atlas and font, and its sprite's size. Component fields written below a widget override the generated ones. Every window
/// starts with the lines of "style.txt".
/// </summary>
sealed partial class WindowRecipe(BundleRecipe bundle, BuildGraph graph, Palette palette)
{
    public const string Style = "style.txt";

    readonly Dictionary<string, SourceLine> looks = [];
    string atlas = "", font = UILabel.defaultFontPrefix, textColor = "ffffff";
    int fontSize = 28;
    int nextDepth;
    /// <summary>The window's own panel.</summary>
    SourceLine panel = null!;

    public SourceLine Expand(SourceLine line, ArgumentReader words)
    {
        ReadStyle();
        var window = line.WithWords("object");
        var size = Area.Read(words);
        panel = window.GetOrAdd("UIPanel");
        panel.Set("mDepth", "10");
        while (words.More)
            if (words.Option("side")) window.GetOrAdd("UIAnchor").Set("side", words.Text("the side of the screen"));
            else if (words.Option("depth")) panel.Set("mDepth", Text(words.Integer("the depth", 0, 50_000)));
            else words.End();
        WriteBelow(line, window, size);
        SetLayerRecursively(window, "UI");
        return window;
    }

    /// <summary>
    /// Sets the layer on every object: anchors find their camera by it, and lists copy it from their parent before any panel has set
    /// it.
    /// </summary>
    static void SetLayerRecursively(SourceLine target, string layer)
    {
        if (target.Children.FirstOrDefault(static line => line.Key == "layer") is not { } own) target.Set("layer", layer);
        else if (own.Values is [var name]) layer = name;
        foreach (var child in target.Children.Where(static line => line.Key == "object")) SetLayerRecursively(child, layer);
    }

    void ReadStyle()
    {
        if (!graph.Exists(Style)) return;
        foreach (var line in SourceLine.Parse(graph.ReadText(Style), Style))
            if (!ReadStyle(line)) throw line.Error($"a style has no '{line.Key}': atlas, font, look");
    }

    /// <summary>Applies an "atlas", "font" or "look" line to the lines after it. False for any other line.</summary>
    bool ReadStyle(SourceLine line)
    {
        var words = new ArgumentReader(line, palette);
        switch (line.Key)
        {
            case "atlas":
                atlas = words.Text("the atlas");
                if (!bundle.HasBundle("gui/Atlas/" + atlas)) throw line.Error($"there is no bundle 'gui/Atlas/{atlas}'");
                break;
            case "font":
                font = words.Text("the font");
                fontSize = Look.ReadFontSize(words);
                if (words.More) textColor = words.ColorName("their colour");
                break;
            case "look":
                // A look can refer only to earlier looks, so there are no cycles.
                string name = words.Text("a name");
                if (Look.IsOption(name)) throw line.Error($"'{name}' is an option, and cannot be the name of a look");
                new Look().Read(words, looks, palette);   // only a check: each use reads the line again
                if (!looks.TryAdd(name, line)) throw line.Error($"there is a look '{name}' already");
                break;
            default: return false;
        }
        words.End();
        if (line.Children is [var below, ..]) throw below.Error($"nothing stands below '{line.Key}': it holds for the lines after it");
        return true;
    }

    void WriteBelow(SourceLine line, SourceLine target, Area parentSize)
    {
        var generated = target.Children.ToList();
        foreach (var below in line.Children)
            if (kinds.TryGetValue(below.Key, out var kind)) WriteWidget(below, kind, target, parentSize);
            else if (!ReadStyle(below)) CopyLine(below, target, generated.Find(own => own.Key == below.Key));
        if (target.Children.FirstOrDefault(static below => below.Key == "UIScrollView") is { } list) SetWheelFactor(list, target);
    }

    /// <summary>The panel that a scroll view needs: it clips to the widget's size, and is drawn above the window's own widgets.</summary>
    void AddListPanel(SourceLine target, Look look)
    {
        var list = target.GetOrAdd("UIPanel");
        var depth = panel.Children.First(static field => field.Key == "mDepth").Values;
        if (depth is [var number] && int.TryParse(number, out int behind)) list.Set("mDepth", Text(behind + 1));
        if (look.Size is not { } size) return;
        Enum.TryParse(look.Pivot ?? "Center", out UIWidget.Pivot pivot);
        var centre = (new Vector2(0.5f) - PentoMath.GetPivotOffset(pivot)) * new Vector2(size.Width, size.Height);
        list.Set("mClipping", "SoftClip");
        list.Set("mClipSoftness", "0", "0");
        list.Set("mClipRange", Text(centre.X), Text(centre.Y), Text(size.Width), Text(size.Height));
    }

    /// <summary>A notch of the mouse wheel moves a list by about a row. With the component's own default it hardly moves.</summary>
    void SetWheelFactor(SourceLine list, SourceLine target)
    {
        bool isVertical = list.Children.Any(static field => field.Key == "movement" && field.Values is ["Vertical"]);
        bool hasFactor = list.Children.Any(static field => field.Key == "scrollWheelFactor");
        if (hasFactor) return;
        // The rows of a list without any come from a script.
        float length = FindInParts(target, isVertical ? "mHeight" : "mWidth") is { } row ? new ArgumentReader(row, palette).Number("the size")
            : UIScrollView.UnitsPerNotch;
        list.Set("scrollWheelFactor", Text(length / UIScrollView.UnitsPerNotch));
    }

    /// <summary>The first field of that name in the components of an object's children.</summary>
    static SourceLine? FindInParts(SourceLine target, string field) => target.Children.Where(static line => line.Key == "object")
        .Select(part => part.Children.SelectMany(static component => component.SearchedChildren).FirstOrDefault(line => line.Key == field)
            ?? FindInParts(part, field))
        .FirstOrDefault(static found => found is not null);

    /// <summary>Copies an ordinary object line. The fields of a component that was already generated are merged into it.</summary>
    static void CopyLine(SourceLine line, SourceLine target, SourceLine? generated)
    {
        bool isComponent = char.IsUpper(line.Key[0]);
        if (!isComponent && !ObjectRecipe.Settings.Contains(line.Key))
            throw line.Error($"a window has no '{line.Key}': {string.Join(", ", kinds.Keys)}, atlas, font, look, or what an object may have");
        if (isComponent && generated is not null)
            foreach (var field in line.Children) generated.Replace(field);
        else target.Add(line);
    }

    void WriteWidget(SourceLine line, Kind kind, SourceLine parent, Area parentSize)
    {
        var words = new ArgumentReader(line, palette);
        string name = words.Text("a name");
        string[] content = [name, .. kind.Content.Select(words.Text)];
        // Before the options: if a picture is left out, an option's keyword has taken its place.
        if (line.Key is "button" or "field" or "bar" or "slider")
            foreach (string picture in content[1..]) PictureOf(picture, line);
        var look = new Look();
        look.Read(words, looks, palette);
        if (look.Fills) look.Size ??= parentSize;
        if (look.Text is not null && line.Key is not ("button" or "field")) throw line.Error("only a button or a field takes a text behind its picture");
        if (look.StylesText && line.Key is "group" or "sprite" or "icon" or "bar" or "slider")
            throw line.Error($"a {line.Key} has no text to which font, painted, letters, ink, edge or spacing could apply");

        // Scripts find widgets by name, so names must be unique. Sprites are exempt, since many are only decoration.
        name = look.Name ?? name;
        if (line.Key != "sprite" && parent.Children.FirstOrDefault(other => other.Key == "object" && other.Values is [var same] && same == name) is { } twin)
            throw line.Error($"there is a '{name}' already, in line {twin.Number}");

        if (look.Side is not null)
        {
            parent = parent.Add(line.WithWords("object", look.Side));
            parent.GetOrAdd("UIAnchor").Set("side", look.Side);
        }
        var target = parent.Add(line.WithWords("object", name));
        target.Set("at", Text(look.Position.X), Text(look.Position.Y), "0");
        if (look.Off) target.Set("off");
        kind.Write(this, target, content, look);
        // A layout that writes a UIPanel above its UIScrollView sets up the panel itself.
        if (line.Children.FirstOrDefault(static below => below.Key is "UIPanel" or "UIScrollView") is { Key: "UIScrollView" }) AddListPanel(target, look);
        WriteBelow(line, target, look.Size ?? parentSize);
    }

    /// <summary>Adds the widget component, with a depth above all earlier widgets.</summary>
    SourceLine AddWidget(SourceLine target, string component, Area size, Look look)
    {
        var widget = target.GetOrAdd(component);
        widget.Set("mDepth", Text(nextDepth++));
        widget.Set("mWidth", Text(size.Width));
        widget.Set("mHeight", Text(size.Height));
        if (look.Pivot is not null) widget.Set("mPivot", look.Pivot);
        if (look.Color is not null) widget.Set("mColor", look.Color);
        if (look.Fills) AddCollider(target, widget, size);
        return widget;
    }

    /// <summary>Adds a collider, which also keeps touches from reaching the widgets behind it.</summary>
    static void AddCollider(SourceLine target, SourceLine widget, Area size)
    {
        var area = target.GetOrAdd("BoxCollider");
        area.Set("isTrigger", "yes");
        area.Set("size", Text(size.Width), Text(size.Height), "0");
        widget.Set("autoResizeBoxCollider", "yes");
    }

    static string Text(float number) => number.ToString(CultureInfo.InvariantCulture);
}
