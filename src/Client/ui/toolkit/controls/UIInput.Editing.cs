using System.Runtime.InteropServices;
using EbonEngine;

namespace Client.Toolkit;

// Selection, editing and validation.
partial class UIInput
{
    int mSelectionStart, mSelectionEnd;

    /// <summary>The caret position, which is also the end of the selection: to select nothing, set <see cref="selectionStart"/> too.</summary>
    public int cursorPosition { get => selectionEnd; set => selectionEnd = value; }
    public int selectionStart { get => InText(mSelectionStart); set => Select(value, mSelectionEnd); }
    public int selectionEnd { get => InText(mSelectionEnd); set => Select(mSelectionStart, value); }

    int InText(int position) => isSelected ? Math.Clamp(position, 0, mValue.Length) : mValue.Length;

    /// <param name="endsLine">See <see cref="PentoText.caretEndsLine"/>.</param>
    void Select(int start, int end, bool endsLine = false)
    {
        if (!isSelected || mSelectionStart == start && mSelectionEnd == end && label?.caretEndsLine == endsLine) return;
        if (label != null) label.caretEndsLine = endsLine;
        mSelectionStart = Math.Clamp(start, 0, mValue.Length);
        mSelectionEnd = Math.Clamp(end, 0, mValue.Length);
        UpdateLabel();
    }

    /// <summary>The text before the selection, or before the caret.</summary>
    public string GetLeftText() => mValue[..Math.Min(selectionStart, selectionEnd)];
    /// <summary>The text after the selection, or after the caret.</summary>
    public string GetRightText() => mValue[Math.Max(selectionStart, selectionEnd)..];
    /// <summary>Empty without a selection.</summary>
    public string GetSelection() => mValue[Math.Min(selectionStart, selectionEnd)..Math.Max(selectionStart, selectionEnd)];

    /// <summary>Replaces the selection, subject to the character limit and validation.</summary>
    public void Insert(string text) => Replace(selectionStart, selectionEnd, text);

    void Replace(int start, int end, string text)
    {
        string right = mValue[Math.Max(start, end)..];
        var result = new Draft(mValue[..Math.Min(start, end)]);
        foreach (char c in text)
        {
            if (c == '\b')
            {
                result.RemoveLast();
                continue;
            }
            if (IsFull(result.Length + right.Length, c)) break;
            Append(result, c);
        }
        int caret = result.Length;
        foreach (char c in right) Append(result, c);

        mValue = result.ToString();
        mSelectionStart = mSelectionEnd = caret;
        ExecuteOnChange();
    }

    /// <summary>A surrogate pair needs room for both halves.</summary>
    bool IsFull(int length, char next) => characterLimit > 0 && length + (char.IsHighSurrogate(next) ? 2 : 1) > characterLimit;

    void Append(Draft result, char c)
    {
        char passed = onValidate is not null ? onValidate(result.ToString(), result.Length, c) ?? c : Validate(result, result.Length, c);
        if (passed != 0) result.Add(passed);
    }

    /// <summary>Deletes the selection, or else the character before the caret.</summary>
    public void DoBackspace() => DeleteTo(Beside(selectionEnd, -1));

    /// <summary>Deletes the selection, or else the text between the caret and this position.</summary>
    void DeleteTo(int position)
    {
        if (selectionStart != selectionEnd) Insert("");
        else if (position != selectionEnd) Replace(position, selectionEnd, "");
    }

    /// <summary>The next position to the left or right.</summary>
    int Beside(int position, int direction)
    {
        int to = Math.Clamp(position + direction, 0, mValue.Length);
        bool insideOne = to > 0 && to < mValue.Length && char.IsSurrogatePair(mValue, to - 1);
        return insideOne ? to + direction : to;
    }

    /// <summary>Where the word before a position begins. A password is a single word.</summary>
    int WordBefore(int position)
    {
        if (inputType == InputType.Password) return 0;
        while (position > 0 && !char.IsLetterOrDigit(mValue[position - 1])) position--;
        while (position > 0 && char.IsLetterOrDigit(mValue[position - 1])) position--;
        return position;
    }

    /// <summary>Where the next word begins.</summary>
    int WordAfter(int position)
    {
        if (inputType == InputType.Password) return mValue.Length;
        while (position < mValue.Length && char.IsLetterOrDigit(mValue[position])) position++;
        while (position < mValue.Length && !char.IsLetterOrDigit(mValue[position])) position++;
        return position;
    }

    /// <summary>Applies the limit and validation to a whole text.</summary>
    public string Validate(string text)
    {
        var result = new Draft("");
        foreach (char c in text)
        {
            if (IsFull(result.Length, c)) break;
            Append(result, c);
        }
        return result.ToString();
    }

    /// <summary>Returns the character to insert at this position, or 0 to reject it.</summary>
    protected char Validate(string text, int pos, char ch) => Validate(new Draft(text), pos, ch);

    char Validate(Draft text, int pos, char ch)
    {
        if (validation == Validation.None || !Enabled) return ch;
        bool passes = validation switch
        {
            Validation.Integer => char.IsAsciiDigit(ch) || IsSign(),
            Validation.Float => char.IsAsciiDigit(ch) || IsSign() || ch == '.' && !text.Contains('.'),
            Validation.Alphanumeric => char.IsAsciiLetterOrDigit(ch),
            Validation.Username => char.IsAsciiLetterOrDigit(ch),
            Validation.Filename => !"\t\n\"*/:;<>\\^`|".Contains(ch),
            _ => true,
        };
        if (!passes) return '\0';
        return validation switch
        {
            Validation.Username => char.ToLowerInvariant(ch),
            Validation.Name => AsInName(text, pos, ch),
            _ => ch,
        };

        bool IsSign() => ch == '-' && pos == 0 && !text.Contains('-');
    }

    /// <summary>Capitalises each word. One apostrophe is allowed, and the letter after it may be a capital.</summary>
    static char AsInName(Draft text, int pos, char ch)
    {
        // Typed characters are appended, so both are the last one of the text.
        char last = text.Length > 0 ? text[Math.Clamp(pos, 0, text.Length - 1)] : ' ';
        char next = text.Length > 0 ? text[Math.Clamp(pos + 1, 0, text.Length - 1)] : '\n';
        return ch switch
        {
            >= 'a' and <= 'z' => last == ' ' ? char.ToUpperInvariant(ch) : ch,
            >= 'A' and <= 'Z' => last is ' ' or '\'' ? ch : char.ToLowerInvariant(ch),
            '\'' => last is not (' ' or '\'') && next != '\'' && !text.Contains('\'') ? ch : '\0',
            ' ' => last is not (' ' or '\'') && next is not (' ' or '\'') ? ch : '\0',
            _ => '\0',
        };
    }

    /// <summary>A text buffer with character counts, so that validating each appended character needs no copy or search.</summary>
    sealed class Draft
    {
        readonly List<char> characters = [];
        readonly int[] asciiCounts = new int[128];

        public Draft(string start)
        {
            foreach (char c in start) Add(c);
        }

        public int Length => characters.Count;
        public char this[int index] => characters[index];
        public bool Contains(char ascii) => asciiCounts[ascii] > 0;

        public void Add(char c)
        {
            characters.Add(c);
            if (char.IsAscii(c)) asciiCounts[c]++;
        }

        /// <summary>Removes both halves of a surrogate pair.</summary>
        public void RemoveLast()
        {
            if (characters is not [.., var last]) return;
            bool isPair = characters is [.., var high, _] && char.IsSurrogatePair(high, last);
            characters.RemoveAt(Length - 1);
            if (isPair) characters.RemoveAt(Length - 1);
            if (char.IsAscii(last)) asciiCounts[last]--;
        }

        public override string ToString() => new(CollectionsMarshal.AsSpan(characters));
    }
}
