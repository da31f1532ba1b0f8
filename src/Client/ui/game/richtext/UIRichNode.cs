using System.Globalization;
using System.Numerics;
using EbonEngine;
using Atom = Client.GameUI.MiniHtmlParser.Atom;

namespace Client.GameUI;

/// <summary>The vertical alignment of a piece in its line.</summary>
public enum UIVAlign { UIAlign_AtDefault = -1, UIAlign_AtCenter, UIAlign_AtTop, UIAlign_AtBottom }
/// <summary>The horizontal alignment of the lines in their label.</summary>
public enum UIHAlign { UIAlign_AtDefault = -1, UIAlign_AtCenter, UIAlign_AtLeft, UIAlign_AtRight }

/// <summary>A run of a rich text with one style, which comes from its enclosing elements.</summary>
abstract class UIRichNode
{
    public enum UIRichType { RichTypeNull, RichTypeText, RichTypeImage, RichTypeNewLine, RichTypeButton }

    /// <summary>In the label's local units.</summary>
    public int width, height;
    public UIVAlign align = UIVAlign.UIAlign_AtTop;
    /// <summary>The key of the label's click callback, -1 for none, and the argument passed to it.</summary>
    public int eventID = -1;
    public string param = "";
    /// <summary>A drag that starts here scrolls the enclosing scroll view.</summary>
    public bool canScroll;
    /// <summary>Plays the press animation.</summary>
    public bool scale;
    /// <summary>Positioned absolutely instead of in a line.</summary>
    public bool hasPosition;
    public Vector3 position;
    /// <summary>Added to the piece's depth; -1 for none.</summary>
    public int depth = -1;

    public abstract UIRichType richType { get; }

    /// <summary>Applies the elements' attributes, the innermost last.</summary>
    public virtual void InitAttr(Toolkit.BetterList<Atom> atomList)
    {
        foreach (var atom in atomList.Used) Apply(atom);
    }

    /// <summary>A value that cannot be parsed is ignored.</summary>
    protected virtual void Apply(in Atom atom)
    {
        switch (atom.atom_name)
        {
            case "event":
                foreach (var (key, value) in atom.attr_list.Used)
                    switch (key)
                    {
                        case "id": eventID = ParseInt(value, eventID); break;
                        case "param": param = value; break;
                        case "scroll": canScroll = ParseBool(value, canScroll); break;
                        case "scale": scale = ParseBool(value, scale); break;
                    }
                break;
            case "position":
                hasPosition = true;
                foreach (var (key, value) in atom.attr_list.Used)
                    if (key == "x") position.X = ParseInt(value, (int)position.X);
                    else if (key == "y") position.Y = ParseInt(value, (int)position.Y);
                break;
            case "depth":
                foreach (var (key, value) in atom.attr_list.Used)
                {
                    if (key != "value") continue;
                    depth = ParseInt(value, depth);
                    break;
                }
                break;
        }
    }

    /// <summary>Parses "#rrggbb" or "#rrggbbaa", with any first character. Anything else is white.</summary>
    public static Color GetColorFromString(string s)
    {
        if (s.Length is not (7 or 9) || !CheckColorString(s)) return Color.White;
        return new(Part(1), Part(3), Part(5), s.Length == 9 ? Part(7) : 1);

        float Part(int at) => int.Parse(s.AsSpan(at, 2), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture) / 255f;
    }

    public static bool CheckColorString(string s)
    {
        for (int i = 1; i < s.Length; i++)
            if (!char.IsAsciiHexDigit(s[i])) return false;
        return true;
    }

    protected static UIVAlign ParseAlign(string text, UIVAlign otherwise) => text switch
    {
        "top" => UIVAlign.UIAlign_AtTop,
        "bottom" => UIVAlign.UIAlign_AtBottom,
        "center" => UIVAlign.UIAlign_AtCenter,
        _ => otherwise,
    };

    protected static int ParseInt(string text, int otherwise) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out int value) ? value : otherwise;

    protected static float ParseFloat(string text, float otherwise) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out float value) && float.IsFinite(value) ? value : otherwise;

    protected static bool ParseBool(string text, bool otherwise) => bool.TryParse(text, out bool value) ? value : otherwise;
}

sealed class UIRichNewLine : UIRichNode
{
    public override UIRichType richType => UIRichType.RichTypeNewLine;
}
