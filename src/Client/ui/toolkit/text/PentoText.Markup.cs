using System.Globalization;
using EbonEngine;

namespace Client.Toolkit;

// Markup: codes in square brackets that style the text after them.
public partial struct PentoText
{
    static readonly Color mInvisible = Color.Clear;

    /// <summary>The current markup state.</summary>
    internal struct Markup
    {
        public bool Bold, Italic, Underline, Strike;
        /// <summary>After [c]: colours are not multiplied by the label's tint.</summary>
        public bool IgnoresColor;
        /// <summary>1 for subscript, 2 for superscript.</summary>
        public int Sub;
        public bool InLink;
        /// <summary>The alpha of the last alpha code; null before the first one.</summary>
        public float? Alpha;
    }

    // An SDF font has a single style, so its font style is applied like a code.
    internal readonly bool IsBold(in Markup markup) => markup.Bold || (fontStyle & FontStyle.Bold) != 0 && IsSdf;
    internal readonly bool IsItalic(in Markup markup) => markup.Italic || (fontStyle & FontStyle.Italic) != 0 && IsSdf;

    /// <summary>Skips a code at this index.</summary>
    public static bool ParseSymbol(string text, ref int index)
    {
        var markup = default(Markup);
        return ParseSymbol(text, ref index, null, false, ref markup);
    }

    public static bool ParseSymbol(string text, ref int index, BetterList<Color>? colors, bool premultiply,
        ref int sub, ref bool bold, ref bool italic, ref bool underline, ref bool strike, ref bool ignoreColor)
    {
        var markup = new Markup { Sub = sub, Bold = bold, Italic = italic, Underline = underline, Strike = strike, IgnoresColor = ignoreColor };
        bool found = ParseSymbol(text, ref index, colors, premultiply, ref markup);
        sub = markup.Sub;
        bold = markup.Bold;
        italic = markup.Italic;
        underline = markup.Underline;
        strike = markup.Strike;
        ignoreColor = markup.IgnoresColor;
        return found;
    }

    /// <summary>Applies and skips one code. False, with nothing changed, when there is none at this index.</summary>
    internal static bool ParseSymbol(string text, ref int index, BetterList<Color>? colors, bool premultiply, ref Markup markup)
    {
        if (index + 3 > text.Length || text[index] != '[') return false;
        var rest = text.AsSpan(index + 1);
        if (rest.StartsWith("url="))
        {
            int end = rest.IndexOf(']');
            index = end < 0 ? text.Length : index + end + 2;
            markup.InLink = true;
            return true;
        }
        // The longest code has eight characters, which limits the search for its closing bracket.
        int length = rest[..Math.Min(rest.Length, 9)].IndexOf(']');
        if (length < 1 || !Apply(rest[..length], colors, premultiply, ref markup)) return false;
        index += length + 2;
        return true;
    }

    static bool Apply(ReadOnlySpan<char> code, BetterList<Color>? colors, bool premultiply, ref Markup markup)
    {
        switch (code)
        {
            case "-":
                if (colors is { size: > 1 }) colors.RemoveAt(colors.size - 1);
                return true;
            case "b" or "/b": markup.Bold = code[0] == 'b'; return true;
            case "i" or "/i": markup.Italic = code[0] == 'i'; return true;
            case "u" or "/u": markup.Underline = code[0] == 'u'; return true;
            case "s" or "/s": markup.Strike = code[0] == 's'; return true;
            case "c" or "/c": markup.IgnoresColor = code[0] == 'c'; return true;
            case "sub": markup.Sub = 1; return true;
            case "sup": markup.Sub = 2; return true;
            case "/sub" or "/sup": markup.Sub = 0; return true;
            case "/url": markup.InLink = false; return true;
        }
        if (code.Length is not (2 or 6 or 8) || !IsHex(code)) return false;
        uint value = uint.Parse(code, NumberStyles.HexNumber, CultureInfo.InvariantCulture);
        if (code.Length == 2) markup.Alpha = value / 255f;
        else if (colors is not null)
        {
            var color = code.Length == 8 ? ParseColor32(code) : ParseColor24(code) with { A = colors.size > 0 ? colors[colors.size - 1].A : 1 };
            colors.Add(premultiply && color.A != 1 ? Color.Lerp(mInvisible, color, color.A) : color);
        }
        return true;
    }

    /// <summary>Appends the codes that undo whatever markup is still in effect at the end of the text.</summary>
    internal static string CloseMarkup(string text)
    {
        if (string.IsNullOrEmpty(text) || !text.Contains('[')) return text;
        var colors = new BetterList<Color>();
        colors.Add(Color.White);
        var markup = default(Markup);
        bool endsInsideCode = false;
        for (int i = 0; i < text.Length;)
        {
            if (ParseSymbol(text, ref i, colors, false, ref markup)) endsInsideCode = text[i - 1] != ']';
            else i++;
        }

        var closed = new System.Text.StringBuilder(text);
        if (endsInsideCode) closed.Append(']');
        if (markup.InLink) closed.Append("[/url]");
        if (markup.Bold) closed.Append("[/b]");
        if (markup.Italic) closed.Append("[/i]");
        if (markup.Underline) closed.Append("[/u]");
        if (markup.Strike) closed.Append("[/s]");
        if (markup.IgnoresColor) closed.Append("[/c]");
        if (markup.Sub != 0) closed.Append("[/sub]");
        if (markup.Alpha is not (null or 1)) closed.Append("[FF]");
        return closed.Insert(closed.Length, "[-]", colors.size - 1).ToString();
    }

    /// <summary>The text without its codes in square brackets.</summary>
    public static string StripSymbols(string text)
    {
        if (string.IsNullOrEmpty(text) || !text.Contains('[')) return text;
        var kept = new System.Text.StringBuilder(text.Length);
        for (int i = 0; i < text.Length;)
            if (!ParseSymbol(text, ref i)) kept.Append(text[i++]);
        return kept.ToString();
    }

    public static bool IsHex(char ch) => char.IsAsciiHexDigit(ch);
    static bool IsHex(ReadOnlySpan<char> digits)
    {
        foreach (char ch in digits)
            if (!IsHex(ch)) return false;
        return true;
    }

    /// <summary>The colour that six hex digits give; white for anything else.</summary>
    /// <param name="offset">Where they begin in the text; 0 is its first character.</param>
    public static Color ParseColor(string text, int offset) => ParseColor24(text, offset);
    public static Color ParseColor24(string text, int offset) => Digits(text, offset, 6) is { Length: 6 } digits ? ParseColor24(digits) : Color.White;
    /// <summary>The eight hex digits at an offset, the alpha last; white for anything else.</summary>
    public static Color ParseColor32(string text, int offset) => Digits(text, offset, 8) is { Length: 8 } digits ? ParseColor32(digits) : Color.White;
    /// <summary>The two hex digits at an offset, as 0 to 1; 1 for anything else.</summary>
    public static float ParseAlpha(string text, int offset) => Digits(text, offset, 2) is { Length: 2 } digits ? Channel(digits, 0) : 1;

    static ReadOnlySpan<char> Digits(string text, int offset, int count) =>
        offset >= 0 && offset + count <= text.Length && IsHex(text.AsSpan(offset, count)) ? text.AsSpan(offset, count) : default;

    static Color ParseColor24(ReadOnlySpan<char> digits) => new(Channel(digits, 0), Channel(digits, 2), Channel(digits, 4));
    static Color ParseColor32(ReadOnlySpan<char> digits) => ParseColor24(digits) with { A = Channel(digits, 6) };
    static float Channel(ReadOnlySpan<char> digits, int at) => byte.Parse(digits.Slice(at, 2), NumberStyles.HexNumber, CultureInfo.InvariantCulture) / 255f;

    /// <summary>The colour as six hex digits, such as "FF0000". A colour code has square brackets around them.</summary>
    public static string EncodeColor(Color c) => EncodeColor24(c);
    public static string EncodeColor24(Color c)
    {
        Color32 bytes = c;
        return $"{bytes.R:X2}{bytes.G:X2}{bytes.B:X2}";
    }

    public static string EncodeColor32(Color c) => $"{EncodeColor24(c)}{EncodeAlpha(c.A)}";
    public static string EncodeAlpha(float a) => $"{((Color32)new Color(0, 0, 0, a)).A:X2}";
    /// <summary>Wraps the text in markup for a colour that ignores the label's tint.</summary>
    public static string EncodeColor(string text, Color c) => $"[c][{EncodeColor24(c)}]{text}[-][/c]";
}
