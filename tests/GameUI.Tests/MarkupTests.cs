/*
 * Checks how MiniHtmlParser splits a text into segments, each with the elements that enclose it.
 * Read turns the result into one line, such as "font.b[x] font[y]", which the tests compare with
 * fixed examples and with the output of BacktrackingParser. That reference parser is simple and
 * slow, and defines the right answer for random short texts. Another test feeds the real parser
 * very long texts under a time limit.
 */
using System.Text;
using Client.GameUI;

namespace GameUI.Tests;

public sealed class MarkupTests
{
    /// <summary>The segments of a text, each with the names of its enclosing elements.</summary>
    static string Read(string text) => string.Join(" ", new MiniHtmlParser().Parse(text).Select(static piece =>
        piece.atom_list.size == 0 ? $"[{piece.data}]" : $"{string.Join('.', piece.atom_list.Select(static atom => atom.atom_name))}[{piece.data}]"));

    /// <summary>
    /// An element counts only if its tag is well formed and a closing tag follows, which may have
    /// any name. Otherwise its opening tag stays text, while complete elements inside it still
    /// count: "&lt;b&gt;x&lt;i&gt;y&lt;/i&gt;" gives "[&lt;b&gt;x] i[y]". An empty pair of tags
    /// gives no segment, but a self-closing tag gives an empty one.
    /// </summary>
    [Theory]
    [InlineData("", "")]
    [InlineData("plain", "[plain]")]
    [InlineData("a<font color=\"#ff0000\">b</font>c", "[a] font[b] [c]")]
    [InlineData("<font><b>x</b>y</font>", "font.b[x] font[y]")]
    [InlineData("<b>closed by any name</i  >", "b[closed by any name]")]
    [InlineData("<b></b><i/><sprite atlas='a'sprite=\"b\" />", "i[] sprite[]")]
    [InlineData("<b><b>x", "[<b><b>x]")]
    [InlineData("<b>x<i>y</i>", "[<b>x] i[y]")]
    [InlineData("</b>stray<b>x</b></b>", "[</b>stray] b[x] [</b>]")]
    [InlineData("1 < 2 <3> <a b=c>x</a> <a b>x</a> <a/ >x</a> <a b='", "[1 < 2 <3> <a b=c>x</a> <a b>x</a> <a/ >x</a> <a b=']")]
    [InlineData("<b\nc='d'>line breaks are no blanks</b>", "[<b\nc='d'>line breaks are no blanks</b>]")]
    [InlineData("<b>a\\</b>b</b>", "b[a\\</b>b]")]
    [InlineData("<b>a</ 1>b</b>", "[<b>a</ 1>b</b>]")]
    [InlineData("<b a='<i>x</i>'>y", "[<b a='] i[x] ['>y]")]
    public void Complete_elements_are_parsed_and_everything_else_is_text(string text, string pieces) => Assert.Equal(pieces, Read(text));

    [Fact]
    public void Attributes_keep_their_order_and_their_backslashes()
    {
        // Attribute a occurs twice and both are kept. The backslash prevents the quote after it
        // from ending the value, and stays in the value.
        var piece = new MiniHtmlParser().Parse("""<sprite a="" b = 'it"s' a="1\"2"/>""")[0];
        Assert.Equal([new("a", ""), new("b", "it\"s"), new("a", "1\\\"2")], piece.atom_list[0].attr_list.ToArray());
    }

    /// <summary>A backtracking parser takes quadratic or exponential time on each of these.</summary>
    [Theory(Timeout = 20_000)]
    [InlineData("<b>", "")]
    [InlineData("<b><i>x</i>", "")]
    [InlineData("<b><i/>", "</b>")]
    [InlineData("<a b='<a c=\"", "")]
    [InlineData("<b>", "</")]
    [InlineData("<b>", "x", "</")]
    public async Task A_long_text_is_parsed_quickly_whatever_it_contains(string start, string end, string middle = "")
    {
        // The third argument is put between the repeated parts. The last case is thus 200,000
        // opening tags, one "</" and 200,000 letters, a closing name that never ends and that each
        // open tag could scan again.
        const int times = 200_000;
        var text = new StringBuilder().Insert(0, start, times).Append(middle);
        for (int i = 0; i < times; i++) text.Append(end);
        // The parse never yields, so it runs on another thread, where the time limit can still
        // fail the test.
        var pieces = await Task.Run(() => new MiniHtmlParser().Parse(text.ToString()), TestContext.Current.CancellationToken);
        // The third case nests 200,000 complete elements, yet a segment may list at most 64 of
        // them.
        Assert.True(pieces.All(static piece => piece.atom_list.size <= 64));
    }

    [Fact]
    public void A_backtracking_parser_finds_the_same_segments()
    {
        string[] parts = ["<b>", "<i ", "</b>", "</", ">", "/>", "<", "x", " ", "\\", "a='", "'", "\"", "=", "c=\"1\"", "<s/>"];
        // The fixed seed gives the same texts on each run, so a failure can be repeated. A text
        // has at most 13 parts and cannot reach the nesting limit of 64, which the reference
        // parser lacks.
        var random = new Random(7);
        for (int i = 0; i < 20_000; i++)
        {
            string text = string.Concat(Enumerable.Range(0, random.Next(1, 14)).Select(_ => parts[random.Next(parts.Length)]));
            Assert.Equal(new BacktrackingParser(text).Read(), Read(text));
        }
    }

    /// <summary>The reference parser: tries each tag as an element, and on failure backtracks to the character after its start.</summary>
    sealed class BacktrackingParser(string text)
    {
        /// <summary>
        /// The stack open holds the names of the elements being tried, and Piece puts them before
        /// each segment.
        /// </summary>
        readonly List<string> pieces = [], open = [];

        public string Read()
        {
            Content(0, nested: false);
            return string.Join(" ", pieces);
        }

        /// <summary>Returns the index of the closing tag, or the end of the text.</summary>
        int Content(int at, bool nested)
        {
            int start = at;
            // A "</" after a backslash does not close the element. Nested content begins after a
            // ">", so there is a character before it to look at.
            while (at < text.Length && !(nested && Is(at, "</") && text[at - 1] != '\\'))
            {
                int before = pieces.Count;
                if (text[at] == '<' && Element(at) is > 0 and var end)
                {
                    // Element has already added its own segments by now, so the text in front of
                    // it is inserted before them. On failure it has removed them, and the "<"
                    // becomes part of the text.
                    if (at > start) pieces.Insert(before, Piece(text[start..at]));
                    start = at = end;
                    continue;
                }
                at++;
            }
            if (at > start) pieces.Add(Piece(text[start..at]));
            return at;
        }

        /// <summary>
        /// Returns the index after the element, or 0 if there is none. Zero cannot be a real end,
        /// as an element has at least one character.
        /// </summary>
        int Element(int at)
        {
            int before = pieces.Count, name = ++at;
            while (IsName(at)) at++;
            if (at == name) return 0;
            open.Add(text[name..at]);
            int end = Rest(at);
            open.RemoveAt(open.Count - 1);
            if (end == 0) pieces.RemoveRange(before, pieces.Count - before);
            return end;
        }

        /// <summary>
        /// Reads attributes, content and closing tag with the element's name already on the stack.
        /// Blanks between attributes are optional, as a closing quote ends the value.
        /// </summary>
        int Rest(int at)
        {
            while (true)
            {
                while (IsBlank(at)) at++;
                if (Is(at, "/>"))
                {
                    pieces.Add(Piece(""));
                    return at + 2;
                }
                if (Is(at, ">")) break;
                int key = at;
                while (IsName(at)) at++;
                if (at == key) return 0;
                while (IsBlank(at)) at++;
                if (!Is(at++, "=")) return 0;
                while (IsBlank(at)) at++;
                if (!Is(at, "'") && !Is(at, "\"")) return 0;
                char quote = text[at++];
                // A quote of the same kind ends the value unless a backslash precedes it. If the
                // text ends first, the tag is no element.
                for (int value = at; at < text.Length && (text[at] != quote || at > value && text[at - 1] == '\\');) at++;
                if (at++ == text.Length) return 0;
            }
            at = Content(at + 1, nested: true);
            if (!Is(at, "</")) return 0;
            at += 2;
            while (IsName(at)) at++;
            while (IsBlank(at)) at++;
            // The name may be missing or differ from the opening one. Anything else before the ">"
            // fails the whole element, and no later closing tag is tried.
            return Is(at, ">") ? at + 1 : 0;
        }

        string Piece(string data) => open.Count == 0 ? $"[{data}]" : $"{string.Join('.', open)}[{data}]";
        /// <summary>
        /// The index may equal the length of the text, where nothing matches, but must not exceed
        /// it, or CompareOrdinal throws.
        /// </summary>
        bool Is(int at, string part) => string.CompareOrdinal(text, at, part, 0, part.Length) == 0;
        bool IsName(int at) => at < text.Length && (char.IsAsciiLetter(text[at]) || text[at] == '_');
        bool IsBlank(int at) => at < text.Length && text[at] is ' ' or '\t';
    }
}
