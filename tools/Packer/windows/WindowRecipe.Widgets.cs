/*
 * Maps each widget keyword to the arguments it requires and to the method that writes its
 * components. WriteWidget creates the target object, reads the arguments and options, and then
 * calls the writer through this table. The writers take the current atlas, font and colours from
 * the recipe's fields, so a layout's earlier lines decide how a widget looks. Their calls to
 * AddWidget hand out rising depths, so the order of those calls decides what lies on top. A size
 * that a writer stores in the look is also the parent size for the widgets below it.
 */
using Client.Toolkit;
using EbonEngine;

namespace Packer;

// The kinds of widgets, and the components that each is made of.
partial class WindowRecipe
{
    /// <param name="Content">The required arguments after the widget's name. <paramref name="Write"/> receives the name and these.</param>
    sealed record Kind(string[] Content, Action<WindowRecipe, SourceLine, string[], Look> Write);

    /// <summary>
    /// In content, index 0 is the widget's name and the required arguments start at 1. A sprite has
    /// none, because its name is also its picture, even when "as" gives the object another name.
    /// </summary>
    static readonly Dictionary<string, Kind> kinds = new()
    {
        ["group"] = new([], static (window, target, _, look) => window.WriteGroup(target, look)),
        ["sprite"] = new([], static (window, target, content, look) => window.WriteSprite(target, content[0], look)),
        ["icon"] = new(["its picture"], static (window, target, content, look) => window.WriteIcon(target, content[1], look)),
        ["label"] = new(["its text"], static (window, target, content, look) => window.WriteLabel(target, content[1], look)),
        ["richtext"] = new(["its text"], static (window, target, content, look) => window.WriteRichText(target, content[1], look)),
        ["button"] = new(["its picture"], static (window, target, content, look) => window.WriteButton(target, content[1], look)),
        ["field"] = new(["its picture"], static (window, target, content, look) => window.WriteField(target, content[1], look)),
        ["bar"] = new(["its picture", "what fills it"], static (window, target, content, look) => window.WriteBar(target, "UIProgressBar", content, look)),
        ["slider"] = new(["its picture", "what fills it", "its thumb"], static (window, target, content, look) => window.WriteSlider(target, content, look)),
    };

    /// <summary>An invisible container. Scripts can read its size, for example to fit a list into it.</summary>
    void WriteGroup(SourceLine target, Look look)
    {
        // Without a size the group stays a bare object and uses up no depth. With "fill" the size
        // is already that of the parent here.
        if (look.Size is { } size) AddWidget(target, "UIWidget", size, look);
    }

    /// <summary>A sprite of the current atlas, in its native size unless a size is given.</summary>
    SourceLine WriteSprite(SourceLine target, string name, Look look)
    {
        var picture = PictureOf(name, target);
        // The padding counts towards the size: a picture 40 wide with paddings of 3 and 5 gives
        // 48. The result is stored in the look because buttons, fields, bars and sliders read it
        // after this call.
        look.Size ??= new(picture.paddingLeft + picture.width + picture.paddingRight, picture.paddingTop + picture.height + picture.paddingBottom);
        var sprite = AddWidget(target, "UISprite", look.Size.Value, look);
        sprite.Set("mAtlasName", atlas);
        sprite.Set("mSpriteName", name);
        if (picture.hasBorder) sprite.Set("mType", "Sliced");
        return sprite;
    }

    UISpriteData PictureOf(string name, SourceLine line)
    {
        // WriteWidget also calls this before it reads the options, so a missing picture is
        // reported before an option's keyword can be misread.
        if (atlas.Length == 0) throw line.Error("a line 'atlas NAME' above must say where its picture is");
        var pictures = ((GameObject)bundle.Find($"gui/Atlas/{atlas}:{atlas}", typeof(GameObject), line)).Get<UIAtlas>();
        return pictures?.GetSprite(name) ?? throw line.Error($"the atlas '{atlas}' has no picture '{name}'");
    }

    void WriteIcon(SourceLine target, string path, Look look)
    {
        string folder = Path.GetDirectoryName(path) ?? "", name = Path.GetFileName(path);
        bool isDynamicAtlas = folder.StartsWith("Dynamic", StringComparison.Ordinal);
        // The result is dropped: the widget refers to its picture by folder and name only.
        // "Items/sword" is looked up as gui/Icon/Items:sword, while a folder that starts with
        // "Dynamic", in exactly that case, is not looked up.
        if (!isDynamicAtlas) bundle.Find($"gui/Icon/{folder}:{name}", typeof(EngineObject), target);
        var icon = AddWidget(target, "UITexture", look.Size ??= new(100, 100), look);
        icon.Set("mPath", folder);
        icon.Set("mTextureName", name);
    }

    /// <summary>A label with a size wraps its text and shrinks it to fit. Without a size it grows with its text.</summary>
    SourceLine WriteLabel(SourceLine target, string text, Look look)
    {
        string name = FontOf(look, target);
        // Unlike in WriteIcon, the default size is not stored in the look: the null is what
        // selects ResizeFreely below.
        var label = AddWidget(target, "UILabel", look.Size ?? new(100, 100), look);
        label.Set("mText", text);
        label.Set("mFontName", name);
        label.Set("mFontSize", Text(look.FontSize ?? fontSize));
        // Replaces the colour that AddWidget may have set. "ink" goes before "color", and without
        // either a bitmap font gets white instead of the current text colour.
        label.Set("mColor", look.TextColor ?? look.Color ?? (look.IsBitmapFont ? "ffffff" : textColor));
        label.Set("mOverflow", look.Size is null ? "ResizeFreely" : "ShrinkContent");
        if (look.Spacing is { } spacing) label.Set("mSpacingY", Text(spacing));
        if (look.IsBitmapFont) label.Set("useArtFont", "yes");
        if (look.OutlineColor is null) return label;
        label.Set("mEffectStyle", "Outline");
        label.Set("mEffectColor", look.OutlineColor);
        return label;
    }

    string FontOf(Look look, SourceLine target)
    {
        string name = look.Font ?? font;
        // A bitmap font needs its one form, while for other fonts either form is enough. The
        // caller gets the bare name, without the suffix.
        string[] forms = look.IsBitmapFont ? [name + "_bitmap"] : [name, name + "_sdf"];
        return forms.Any(form => bundle.HasBundle("gui/Font/" + form)) ? name : throw target.Error($"there is no bundle 'gui/Font/{forms[0]}'");
    }

    /// <summary>Left-aligned. The text's own markup can change the style.</summary>
    void WriteRichText(SourceLine target, string text, Look look)
    {
        if (look.IsBitmapFont) throw target.Error("a rich text is not painted: its font must be one for labels");
        var rich = AddWidget(target, "UIRichlabel", look.Size ?? throw target.Error("a rich text needs a size"), look);
        rich.Set("mText", text);
        // FontOf runs for the default font too, so its bundle must exist even though its name is
        // not written.
        if (FontOf(look, target) is var name && name != UILabel.defaultFontPrefix)
        {
            rich.Set("mFontName", name);
            if (bundle.HasBundle($"gui/Font/{name}_sdf")) rich.Set("mBitmapFontName", name);
        }
        rich.Set("mFontSize", Text(look.FontSize ?? fontSize));
        rich.Set("mTextColor", look.TextColor ?? look.Color ?? textColor);
        if (look.OutlineColor is not null) rich.Set("mOutlineColor", look.OutlineColor);
        rich.Set("mAlign", "UIAlign_AtLeft");
        if (look.Spacing is { } spacing) rich.Set("mLineInterval", Text(spacing));
        // If the rich text has depth 5, depths 6 and 7 stay free and the next widget gets 8.
        nextDepth += 2;   // reserve depths for its inline sprites and labels
    }

    /// <summary>A sprite that shrinks while it is pressed.</summary>
    void WriteButton(SourceLine target, string picture, Look look)
    {
        // Arguments are evaluated from left to right, so WriteSprite has filled in the size by the
        // time it is read here.
        AddCollider(target, WriteSprite(target, picture, look), look.Size!.Value);
        target.GetOrAdd("UIButton").Set("mAtlasName", atlas);
        var spring = target.GetOrAdd("TweenScale");
        spring.Set("enabled", "no");
        spring.Set("duration", "0.1");
        // Written after the sprite, so the label gets the higher depth and lies on top of it.
        if (look.Text is not null) WriteLabel(AddPart(target, "label"), look.Text, LookOfText(look));
    }

    /// <summary>A single-line input field. The "text" option is its placeholder.</summary>
    void WriteField(SourceLine target, string picture, Look look)
    {
        AddCollider(target, WriteSprite(target, picture, look), look.Size!.Value);
        // Created even without a placeholder, because the UIInput below refers to this part by its
        // name.
        var label = WriteLabel(AddPart(target, "label"), look.Text ?? "", LookOfText(look));
        // Replaces the ShrinkContent that WriteLabel chose because LookOfText supplies a size.
        label.Set("mOverflow", "ClampContent");
        label.Set("mMaxLineCount", "1");
        label.Set("mAlignment", "Left");
        string color = look.TextColor ?? textColor;
        // The palette turns a colour name into numbers, since the final "80" can only be appended
        // to hex digits: ff8000 becomes ff800080. What is typed gets the plain colour through
        // activeTextColor.
        var faint = palette.Find(color)!.Value;
        label.Set("mColor", $"{faint.R:x2}{faint.G:x2}{faint.B:x2}80");
        var input = target.GetOrAdd("UIInput");
        input.Set("label", "label");
        input.Set("activeTextColor", color);
        input.Set("caretColor", color);
    }

    SourceLine WriteBar(SourceLine target, string component, string[] content, Look look)
    {
        if (look.Pivot is not null) throw target.Error("a bar is placed by its middle");
        // The track comes first: it settles the size that the filling then copies, and its lower
        // depth puts it behind. Tint and other options apply to the track only.
        WriteSprite(AddPart(target, "track"), content[1], look);
        WriteSprite(AddPart(target, "filling"), content[2], new Look { Size = look.Size });
        var bar = target.GetOrAdd(component);
        bar.Set("mBG", "track");
        bar.Set("mFG", "filling");
        return bar;
    }

    /// <summary>The collider covers the thumb's whole travel, however thin the track is.</summary>
    void WriteSlider(SourceLine target, string[] content, Look look)
    {
        WriteBar(target, "UISlider", content, look).Set("thumb", "thumb");
        var thumb = new Look();
        WriteSprite(AddPart(target, "thumb"), content[3], thumb);
        var (width, height) = thumb.Size!.Value;
        // Must follow WriteBar, which settles the track's size. A track of 300 by 10 with a thumb
        // of 40 by 40 gives an area of 340 by 40, with half a thumb to spare at each end.
        AddWidget(target, "UIWidget", new(look.Size!.Value.Width + width, height), new Look { Fills = true });   // adds the collider
    }

    /// <summary>
    /// Parts exist before the layout's own lines below the widget are read, so a widget there,
    /// other than a sprite, cannot reuse a part's name, such as "label" or "track".
    /// </summary>
    static SourceLine AddPart(SourceLine target, string name) => target.Add(target.WithWords("object", name));

    /// <summary>The options of a label on a sprite, inset from the sprite's edges.</summary>
    static Look LookOfText(Look picture)
    {
        // The width loses half the height but keeps at least half of itself: 200 by 60 gives 170,
        // and 40 by 60 gives 20 instead of 10. The sprite's tint is left out, so it does not
        // colour the text.
        var (width, height) = picture.Size!.Value;
        return new()
        {
            Size = new(Math.Max(width - height / 2, width / 2), height),
            Font = picture.Font, IsBitmapFont = picture.IsBitmapFont, FontSize = picture.FontSize,
            TextColor = picture.TextColor, OutlineColor = picture.OutlineColor,
        };
    }
}
