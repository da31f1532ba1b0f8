using System.Globalization;
using System.Numerics;
using EbonEngine;
using Atom = Client.GameUI.MiniHtmlParser.Atom;

namespace Client.GameUI;

/// <summary>Where a piece stands between the upper and the lower end of its line.</summary>
public enum UIVAlign { UIAlign_AtDefault = -1, UIAlign_AtCenter, UIAlign_AtTop, UIAlign_AtBottom }
/// <summary>Where the lines stand in their label.</summary>
public enum UIHAlign { UIAlign_AtDefault = -1, UIAlign_AtCenter, UIAlign_AtLeft, UIAlign_AtRight }

/// <summary>A part of a rich text that looks the same throughout, with what its elements say about it.</summary>
abstract class UIRichNode
{
    public enum UIRichType { RichTypeNull, RichTypeText, RichTypeImage, RichTypeNewLine, RichTypeButton }

    /// <summary>In units of the label.</summary>
    public int width, height;
    public UIVAlign align = UIVAlign.UIAlign_AtTop;
    /// <summary>The click's number among the label's callbacks, and what the callback is given; -1 for none.</summary>
    public int eventID = -1;
    public string param = "";
    /// <summary>A drag that begins here moves the scroll view around the label.</summary>
    public bool canScroll;
    /// <summary>Gives way under the finger.</summary>
    public bool scale;
    /// <summary>Stands at a place of its own, not in a line.</summary>
    public bool hasPosition;
    public Vector3 position;
    /// <summary>Above other pieces; -1 for none.</summary>
    public int depth = -1;

    public abstract UIRichType richType { get; }

    /// <summary>Takes over what the elements say, the innermost last.</summary>
    public virtual void InitAttr(Toolkit.BetterList<Atom> atomList)
    {
        foreach (var atom in atomList.Used) Apply(atom);
    }

    /// <summary>A value that cannot be read changes nothing.</summary>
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

    /// <summary>A mark, and two hexadecimal digits each for red, green, blue and, if need be, alpha. Anything else is white.</summary>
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
