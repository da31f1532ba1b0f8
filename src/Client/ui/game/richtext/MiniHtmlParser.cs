using System.Buffers;
using Client.Toolkit;

namespace Client.GameUI;

/// <summary>
/// Parses markup such as <c>&lt;font color="#ff0000"&gt;red&lt;/font&gt;</c> into segments, each with its enclosing elements. No input is
/// an error, since players type it: a tag that is not part of a complete element is plain text.
/// </summary>
/// <remarks>Runs in linear time for any input.</remarks>
sealed class MiniHtmlParser
{
    /// <param name="attr_list">In source order.</param>
    public readonly record struct Atom(string atom_name, BetterList<Attr> attr_list);
    public readonly record struct Attr(string key, string value);
    /// <summary>A segment and its enclosing elements, outermost first. The text is empty for a self-closing element.</summary>
    public readonly record struct Data(string data, BetterList<Atom> atom_list);

    /// <summary>Look-ahead for one position in the text.</summary>
    struct Lookahead
    {
        /// <summary>The index after the element that starts here; 0 when none does.</summary>
        public int ElementEnd;
        /// <summary>The index of the next closing tag that no element in between consumes; -1 for none.</summary>
        public int ClosingTag;
        /// <summary>The index after that tag; 0 when it is incomplete or missing.</summary>
        public int ClosingTagEnd;
        /// <summary>The deepest nesting before that tag.</summary>
        public int Depth;
    }

    /// <summary>An element with deeper nesting is plain text.</summary>
    const int DeepestNesting = 64;
    /// <summary>Makes a closing tag or quote after it plain text, and stays in the text itself. An opening tag cannot be escaped.</summary>
    const char Escape = '\\';

    readonly BetterList<Atom> m_atom_stack = new();
    readonly BetterList<Data> m_data_list = new();
    string mTxt = "";
    Lookahead[] lookahead = [];

    /// <summary>The returned list is reused by the next call.</summary>
    public BetterList<Data> Parse(string txt)
    {
        mTxt = txt;
        m_atom_stack.Clear();
        m_data_list.Clear();
        lookahead = ArrayPool<Lookahead>.Shared.Rent(txt.Length + 1);
        int elements = FindElements();
        m_data_list.AllocateMoreWithSize(elements * 2 + 1);
        AddContent(0, txt.Length);
        ArrayPool<Lookahead>.Shared.Return(lookahead);
        lookahead = [];
        return m_data_list;
    }

    /// <summary>Drops the references to the last text.</summary>
    public void Clear()
    {
        mTxt = "";
        m_data_list.Used.Clear();
        m_data_list.Clear();
    }

    /// <summary>
    /// Scans backwards, so that the look-ahead of each tag is already known. A forward scan would be quadratic: every unclosed tag would
    /// rescan the rest of the text.
    /// </summary>
    int FindElements()
    {
        int count = 0;
        var next = lookahead[mTxt.Length] = new Lookahead { ClosingTag = -1 };
        for (int i = mTxt.Length - 1; i >= 0; i--)
        {
            next.ElementEnd = 0;
            if (mTxt[i] == '<')
            {
                if (BeginWith(i, "</") && !IsEscaped(i)) next = new Lookahead { ClosingTag = i, ClosingTagEnd = EndOfClosingTag(i) };
                else if (EndOfElement(i, out int depth) is > 0 and var end)
                {
                    next = lookahead[end] with { ElementEnd = end, Depth = Math.Max(depth, lookahead[end].Depth) };
                    count++;
                }
            }
            lookahead[i] = next;
        }
        return count;
    }

    /// <summary>0 when no complete element starts here.</summary>
    int EndOfElement(int start, out int depth)
    {
        depth = 1;
        if (!ReadTag(start, null, out _, out int end, out bool closesItself)) return 0;
        if (closesItself) return end;
        var content = lookahead[end];
        depth += content.Depth;
        return depth > DeepestNesting ? 0 : content.ClosingTagEnd;
    }

    /// <summary>The tag's name is ignored and may be empty. 0 when the tag is incomplete.</summary>
    int EndOfClosingTag(int start)
    {
        int at = start + "</".Length;
        Str(ref at);
        Eat(ref at);
        return BeginWith(at, ">") ? at + 1 : 0;
    }

    void AddContent(int start, int end)
    {
        int text = start;
        for (int i = start; i < end;)
        {
            int after = lookahead[i].ElementEnd;
            if (after == 0)
            {
                i++;
                continue;
            }
            AddText(text, i);
            AddElement(i);
            text = i = after;
        }
        AddText(text, end);
    }

    void AddElement(int start)
    {
        var attributes = new BetterList<Attr> { step = 4 };
        ReadTag(start, attributes, out var name, out int end, out bool closesItself);
        m_atom_stack.Add(new(mTxt[name], attributes));
        if (closesItself) AddDataSegment("");
        else AddContent(end, lookahead[end].ClosingTag);
        m_atom_stack.Pop();
    }

    void AddText(int start, int end)
    {
        if (end > start) AddDataSegment(mTxt[start..end]);
    }

    void AddDataSegment(string text) => m_data_list.Add(new(text, new BetterList<Atom>(m_atom_stack)));

    /// <summary>Reads an opening tag. False when it is incomplete.</summary>
    /// <param name="attributes">Filled if given.</param>
    bool ReadTag(int start, BetterList<Attr>? attributes, out Range name, out int end, out bool closesItself)
    {
        end = start + 1;
        closesItself = false;
        name = Str(ref end);
        if (IsEmpty(name)) return false;
        while (true)
        {
            Eat(ref end);
            if (BeginWith(end, ">"))
            {
                end++;
                return true;
            }
            if (BeginWith(end, "/>"))
            {
                end += 2;
                return closesItself = true;
            }
            if (!ReadAttribute(ref end, attributes)) return false;
        }
    }

    bool ReadAttribute(ref int at, BetterList<Attr>? attributes)
    {
        var key = Str(ref at);
        Eat(ref at);
        if (IsEmpty(key) || !BeginWith(at, "=")) return false;
        at++;
        Eat(ref at);
        if (!BeginWith(at, "\"") && !BeginWith(at, "'")) return false;
        char quote = mTxt[at];
        int start = ++at;
        while (at < mTxt.Length && (mTxt[at] != quote || at > start && IsEscaped(at))) at++;
        if (at == mTxt.Length) return false;
        attributes?.Add(new(mTxt[key], mTxt[start..at]));
        at++;
        return true;
    }

    /// <summary>Reads a name.</summary>
    Range Str(ref int at)
    {
        int start = at;
        while (at < mTxt.Length && (char.IsAsciiLetter(mTxt[at]) || mTxt[at] == '_')) at++;
        return start..at;
    }

    static bool IsEmpty(Range range) => range.Start.Value == range.End.Value;

    /// <summary>Skips spaces and tabs, but not line breaks.</summary>
    void Eat(ref int at)
    {
        while (at < mTxt.Length && mTxt[at] is ' ' or '\t') at++;
    }

    bool IsEscaped(int at) => at > 0 && mTxt[at - 1] == Escape;
    bool BeginWith(int at, string part) => string.CompareOrdinal(mTxt, at, part, 0, part.Length) == 0;
}
