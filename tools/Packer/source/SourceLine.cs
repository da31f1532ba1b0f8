using System.Globalization;
using System.Text;

namespace Packer;

/// <summary>
/// One line of a source file and the lines indented below it. Words are separated by spaces, text with spaces goes in double quotes,
/// and two dashes begin a comment.
/// </summary>
sealed class SourceLine(string file, int number, int indent, string[] words)
{
    public const char ByteOrderMark = '\uFEFF';

    readonly List<SourceLine> children = [];
    bool isAskedForChildren;

    public string File => file;
    public int Number => number;
    public string Key => words[0];
    public ReadOnlySpan<string> Values => words.AsSpan(1);
    /// <summary>Ask only for lines that are then read: <see cref="CheckRead"/> reports the others.</summary>
    public IReadOnlyList<SourceLine> Children
    {
        get
        {
            isAskedForChildren = true;
            return children;
        }
    }
    /// <summary>The same lines, for a search that does not read them all.</summary>
    public IReadOnlyList<SourceLine> SearchedChildren => children;

    public SourceError Error(string cause) => new(file, number, cause);
    public SourceError ErrorOfFile(string cause) => new(file, 0, cause);

    /// <summary>A generated line at this line's position, so that errors in it are reported with this line's number.</summary>
    public SourceLine WithWords(params string[] words) => new(file, number, indent, words);

    /// <summary>Reports a line at any depth that nothing has read. Call it when all that uses this line is built.</summary>
    public void CheckRead()
    {
        if (!isAskedForChildren && children is [var first, ..]) throw first.Error($"'{first.Key}' has no effect here: is it indented too far?");
        foreach (var child in children) child.CheckRead();
    }

    public SourceLine Add(SourceLine child)
    {
        children.Add(child);
        return child;
    }

    public SourceLine GetOrAdd(string key) => children.Find(child => child.Key == key) ?? Add(WithWords(key));

    /// <summary>Sets the values of the child line with this key.</summary>
    public void Set(string key, params string[] values) => Replace(WithWords([key, .. values]));

    /// <summary>Adds a child line, replacing any with the same key.</summary>
    public void Replace(SourceLine child)
    {
        children.RemoveAll(other => other.Key == child.Key);
        Add(child);
    }

    /// <summary>Returns the top-level lines of a file.</summary>
    public static IReadOnlyList<SourceLine> Parse(string text, string file)
    {
        var root = new SourceLine(file, 0, -1, [""]);
        var open = new Stack<SourceLine>([root]);
        int number = 0;
        foreach (var line in text.AsSpan().TrimStart(ByteOrderMark).EnumerateLines())
        {
            number++;
            string[] words = SplitWords(line, file, number);
            if (words.Length == 0) continue;
            if (words[0].Length == 0) throw new SourceError(file, number, "a line begins with a word, not with an empty text");
            int indent = line.Length - line.TrimStart(' ').Length;
            if (line[indent] == '\t') throw new SourceError(file, number, "lines are indented with blanks, not tabs");
            while (open.Peek().Indent >= indent) open.Pop();
            var parent = open.Peek();
            if (parent.children.Count > 0 && parent.children[^1].Indent != indent)
                throw new SourceError(file, number,
                    $"the indentation fits no line above; line {parent.children[^1].Number} has {parent.children[^1].Indent} blanks");
            var parsed = new SourceLine(file, number, indent, words);
            parent.children.Add(parsed);
            open.Push(parsed);
        }
        return root.children;
    }

    int Indent => indent;

    static string[] SplitWords(ReadOnlySpan<char> line, string file, int number)
    {
        var words = new List<string>();
        var word = new StringBuilder();
        for (int i = 0; i < line.Length; i++)
        {
            if (line[i] is ' ' or '\t') continue;
            if (line[i..].StartsWith("--")) break;
            word.Clear();
            if (line[i] == '"')
            {
                for (i++; ; i++)
                {
                    if (i >= line.Length) throw new SourceError(file, number, "the text has no closing quote");
                    if (line[i] == '"') break;
                    if (line[i] == '\\' && i + 1 < line.Length) word.Append(line[++i] == 'n' ? '\n' : line[i]);
                    else word.Append(line[i]);
                }
                if (i + 1 < line.Length && line[i + 1] is not (' ' or '\t')) throw new SourceError(file, number, "a blank must follow the closing quote");
            }
            else
            {
                for (; i < line.Length && line[i] is not (' ' or '\t'); i++) word.Append(line[i]);
            }
            words.Add(word.ToString());
        }
        return [.. words];
    }
}
