/*
 * Collects the style of one run of text from its enclosing elements, then hands the run over for
 * measuring. InitAttr applies the elements from the outermost to the innermost, so inner values
 * overwrite outer ones while the on/off styles add up. Only then does CalculateTextWidth measure
 * the characters, split the text where the font has to change, and add each resulting run to the
 * label. The label and the text must therefore be set before InitAttr is called.
 */
using System.Numerics;
using Client.Toolkit;
using EbonEngine;
using Atom = Client.GameUI.MiniHtmlParser.Atom;

namespace Client.GameUI;

/// <summary>A run of text and its style.</summary>
sealed partial class UIRichText : UIRichNode
{
    /// <summary>
    /// Receives the measured runs through AddNewTextNode. A run split off by font keeps the same
    /// label.
    /// </summary>
    public required UIRichlabel richLabel;
    /// <summary>
    /// A run that is split by font has only its own part of the text here.
    /// </summary>
    public required string text;
    /// <summary>A line does not break before it.</summary>
    public bool continuesWord;
    public FontStyle fontStyle;
    public int fontSize = 18;
    /// <summary>The dynamic font and the SDF font. If the second is empty, the first draws everything.</summary>
    public string dynamicFontName = UILabel.DefaultFontName, bitmapFontName = UILabel.DefaultFontName;
    public Color color = Color.White;
    public UILabel.Effect effectStyle;
    public Color effectColor = new(0.5f, 0.5f, 0.5f);
    public float effectSize = 2;
    /// <summary>Strikethrough and underline.</summary>
    public bool stroke, underLine;
    /// <summary>Parsed but unused: labels get bold text from their markup.</summary>
    public bool useShaderBold;
    public bool useGradient;
    public Color topColor = Color.White, bottomColor = Color.White;

    /// <summary>A background sprite; a size of -1 takes that of the text.</summary>
    public string bgAtlas = "", bgSprite = "";
    public int bgWidth = -1, bgHeight = -1;
    /// <summary>
    /// Both names are needed; with only one of them no background is created.
    /// </summary>
    public bool hasBackground => bgAtlas.Length > 0 && bgSprite.Length > 0;

    // Per-letter colour animation
    public bool tweenColor;
    public float tweenColorDuration = 1;
    public int tweenColorType;
    public List<Color> tweenColorList = [];

    // Per-letter transform animation
    public bool tweenLetters;
    public float tweenLettersDuration = 1;
    public TweenType tweenLettersType = TweenType.Linear;
    public UITweener.Style tweenLettersSl = UITweener.Style.PingPong;
    public AnimationLetterOrder tweenLettersAlo = AnimationLetterOrder.Random;
    public float tweenLettersOverlap = 0.5f;
    public bool tweenLettersRandomDurations;
    public Vector2 tweenLettersRandomness = new(0.25f, 0.75f), tweenLettersOffsetRange;
    /// <summary>
    /// Each attribute sets one axis, and an axis that the markup leaves out stays at zero.
    /// </summary>
    public Vector3 tweenLettersPos, tweenLettersRot, tweenLettersScale;
    public float tweenLettersAlpha = 1;

    public override UIRichType richType => UIRichType.RichTypeText;
    /// <summary>
    /// The style is a set of flags, so a run can be bold and italic at once.
    /// </summary>
    public bool isBold => (fontStyle & FontStyle.Bold) != 0;
    public bool isItalic => (fontStyle & FontStyle.Italic) != 0;

    /// <summary>Also measures the text and adds it to the label.</summary>
    public override void InitAttr(BetterList<Atom> atomList)
    {
        // Must come first, since measuring depends on the font names, size and style that the
        // elements set.
        base.InitAttr(atomList);
        // Set before measuring, because splitting copies this node and the copies take over its
        // height. It also replaces a height left from anything earlier.
        height = fontSize;
        // May add several runs, this node itself only when the whole text uses one font, or none
        // when a font is missing.
        CalculateTextWidth();
    }

    /// <summary>
    /// Called once per enclosing element. A name that neither this switch nor the base knows has no
    /// effect, and the text inside it is still shown.
    /// </summary>
    protected override void Apply(in Atom atom)
    {
        var attributes = atom.attr_list.Used;
        switch (atom.atom_name)
        {
            // Or-ed in, so that italic inside bold gives both. No element switches a style off
            // again; text after the closing tag is another node without that element.
            case "b": fontStyle |= FontStyle.Bold; break;
            case "i": fontStyle |= FontStyle.Italic; break;
            case "u": underLine = true; break;
            // This is the strikethrough; the element named "stroke" below sets an outline instead.
            case "s": stroke = true; break;
            case "font":
                foreach (var (key, value) in attributes)
                    switch (key)
                    {
                        // Unlike the numbers, a colour that cannot be parsed becomes white and
                        // does not keep the outer one. "#ff0000" gives opaque red.
                        case "color": color = GetColorFromString(value); break;
                        // A size of "-5" becomes 0, one above the limit becomes the largest font
                        // size, and "big" keeps the outer size.
                        case "size": fontSize = Math.Clamp(ParseInt(value, fontSize), 0, UILabel.largestFontSize); break;
                        // If the markup names only this font or only the SDF font,
                        // CalculateTextWidth uses it for both.
                        case "name": dynamicFontName = value; break;
                        case "bitmap": bitmapFontName = value; break;
                        case "shaderBold": useShaderBold = ParseBool(value, useShaderBold); break;
                        case "align": align = ParseAlign(value, align); break;
                    }
                break;
            case "gradient":
                // The element alone switches the gradient on; a colour that it omits stays white
                // or as an outer gradient set it.
                useGradient = true;
                foreach (var (key, value) in attributes)
                    if (key == "top") topColor = GetColorFromString(value);
                    else if (key == "bottom") bottomColor = GetColorFromString(value);
                break;
            case "shadow":
                // Set before the attributes are read, because ApplyEffect tests it to decide
                // whether "type" counts.
                effectStyle = UILabel.Effect.Shadow;
                ApplyEffect(attributes);
                break;
            case "stroke":
                // The style when no type is given; ApplyEffect may refine it.
                effectStyle = UILabel.Effect.Outline;
                ApplyEffect(attributes);
                break;
            case "bg":
                foreach (var (key, value) in attributes)
                    switch (key)
                    {
                        case "atlas": bgAtlas = value; break;
                        case "sprite": bgSprite = value; break;
                        case "width": bgWidth = ParseInt(value, bgWidth); break;
                        case "height": bgHeight = ParseInt(value, bgHeight); break;
                    }
                break;
            case "tweencolor": ApplyColorTween(attributes); break;
            case "tweenletter": ApplyLetterTween(attributes); break;
            default: base.Apply(atom); break;
        }
    }

    /// <summary>
    /// Shadow and outline share one style, colour and size. When they are nested, the inner one
    /// decides the style but inherits a colour or size that it does not set itself.
    /// </summary>
    void ApplyEffect(ReadOnlySpan<MiniHtmlParser.Attr> attributes)
    {
        foreach (var (key, value) in attributes)
            switch (key)
            {
                case "color": effectColor = GetColorFromString(value); break;
                case "size": effectSize = ParseFloat(value, effectSize); break;
                // Picks the outline variant by range: "12" is below 16 and gives Outline8, while
                // "32" gives Outline32. Text that is not a number counts as 0 and gives the plain
                // outline. On a shadow the attribute is ignored.
                case "type" when effectStyle != UILabel.Effect.Shadow:
                    effectStyle = ParseInt(value, 0) switch
                    {
                        < 8 => UILabel.Effect.Outline,
                        < 16 => UILabel.Effect.Outline8,
                        < 32 => UILabel.Effect.Outline16,
                        _ => UILabel.Effect.Outline32,
                    };
                    break;
            }
    }

    void ApplyColorTween(ReadOnlySpan<MiniHtmlParser.Attr> attributes)
    {
        // Starts afresh, so that the colours of an inner element replace those of an outer one
        // instead of extending them.
        tweenColorList = [];
        foreach (var (key, value) in attributes)
            switch (key)
            {
                case "druation": tweenColorDuration = ParseFloat(value, tweenColorDuration); break;   // spelled so in the markup of games
                case "type": tweenColorType = ParseInt(value, tweenColorType); break;
                // Repeated attributes add up in source order; one that cannot be parsed adds
                // white.
                case "color": tweenColorList.Add(GetColorFromString(value)); break;
            }
        // An animation needs at least two colours. An inner element with one or none therefore
        // also turns off the animation of an outer element.
        tweenColor = tweenColorList.Count > 1;
    }

    void ApplyLetterTween(ReadOnlySpan<MiniHtmlParser.Attr> attributes)
    {
        // The element alone switches the animation on, with the field defaults for whatever its
        // attributes leave out.
        tweenLetters = true;
        foreach (var (key, value) in attributes)
            switch (key)
            {
                case "druation": tweenLettersDuration = ParseFloat(value, tweenLettersDuration); break;   // spelled so in the markup of games
                case "overlap": tweenLettersOverlap = ParseFloat(value, tweenLettersOverlap); break;
                case "randomx": tweenLettersRandomness.X = ParseFloat(value, tweenLettersRandomness.X); break;
                case "randomy": tweenLettersRandomness.Y = ParseFloat(value, tweenLettersRandomness.Y); break;
                case "rangex": tweenLettersOffsetRange.X = ParseFloat(value, tweenLettersOffsetRange.X); break;
                case "rangey": tweenLettersOffsetRange.Y = ParseFloat(value, tweenLettersOffsetRange.Y); break;
                case "posx": tweenLettersPos.X = ParseFloat(value, tweenLettersPos.X); break;
                case "posy": tweenLettersPos.Y = ParseFloat(value, tweenLettersPos.Y); break;
                case "rotx": tweenLettersRot.X = ParseFloat(value, tweenLettersRot.X); break;
                case "roty": tweenLettersRot.Y = ParseFloat(value, tweenLettersRot.Y); break;
                case "rotz": tweenLettersRot.Z = ParseFloat(value, tweenLettersRot.Z); break;
                case "scalex": tweenLettersScale.X = ParseFloat(value, tweenLettersScale.X); break;
                case "scaley": tweenLettersScale.Y = ParseFloat(value, tweenLettersScale.Y); break;
                case "scalez": tweenLettersScale.Z = ParseFloat(value, tweenLettersScale.Z); break;
                case "alpha": tweenLettersAlpha = ParseFloat(value, tweenLettersAlpha); break;
                // This and the next two take the number of the enum member, not its name; text
                // that is not an integer keeps the current value.
                case "type": tweenLettersType = (TweenType)ParseInt(value, (int)tweenLettersType); break;
                case "style": tweenLettersSl = (UITweener.Style)ParseInt(value, (int)tweenLettersSl); break;
                case "method": tweenLettersAlo = (AnimationLetterOrder)ParseInt(value, (int)tweenLettersAlo); break;
                // Takes a number, not a boolean word: "1" is on, whereas "true" does not parse,
                // counts as 0 and is off.
                case "randomness": tweenLettersRandomDurations = ParseInt(value, 0) != 0; break;
            }
    }
}
