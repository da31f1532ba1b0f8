namespace EbonEngine;

/// <summary>
/// Deserializes the stored fields written by <see cref="FieldWriter"/>. Fields are matched by name, kind and size, so a class may add
/// or remove fields without breaking old bundles. One that changes from an int to a float would get the old bits.
/// </summary>
/// <param name="find">Resolves a reference number; never called with 0.</param>
sealed class FieldReader(BoundedReader file, Func<int, EngineObject?> find) : FieldVisitor
{
    const int MaxRecordDepth = 32, MaxValueSize = 4096;
    int start, end, depth;

    public void Read(IStored target)
    {
        if (++depth > MaxRecordDepth) throw file.Damaged("records are nested too deeply");
        var outer = (start, end);
        (start, end) = Block();
        target.VisitFields(this);
        file.Position = end;
        (start, end) = outer;
        depth--;
    }

    public void Skip() => file.Position = Block().End;

    (int Start, int End) Block()
    {
        int length = file.Value<int>();
        if (length < 0 || length > file.Left) throw file.Damaged("the fields are longer than the file");
        return (file.Position, file.Position + length);
    }

    protected override bool Enter(string name, FieldKind kind, Type type, int size) => Find(name, kind, size, several: false);
    /// <summary>A null list or text in the file keeps the field's initial value, which the class may rely on. A null reference does not.</summary>
    protected override bool Enter(string name, FieldKind kind, Type type, int size, ref int count)
    {
        if (!Find(name, kind, size, several: true) || ElementCount(size) is var found && found < 0) return false;
        count = found;
        return true;
    }

    protected override void Values(Span<byte> elements) => file.Fill(elements);
    protected override string? Text(string? element) => file.OptionalText() ?? element;
    protected override EngineObject? Reference(EngineObject? element) => file.Int() is not 0 and var number ? find(number) : null;
    protected override void Record(IStored element) => Read(element);

    /// <summary>
    /// Searches from the end of the previous field, which matches at once unless the class has changed, and wraps around once.
    /// </summary>
    bool Find(string name, FieldKind kind, int size, bool several)
    {
        int from = file.Position;
        for (bool again = false; ;)
        {
            if (file.Position >= end)
            {
                if (again) break;
                again = true;
                file.Position = start;
            }
            if (again && file.Position >= from) break;

            bool named = file.Text() == name;
            byte mark = file.Value<byte>();
            var foundKind = (FieldKind)(mark & ~FieldWriter.Several);
            int foundSize = foundKind == FieldKind.Value ? file.Int(1, MaxValueSize) : 0;
            bool foundSeveral = (mark & FieldWriter.Several) != 0;
            if (named && (foundKind, foundSize, foundSeveral) == (kind, size, several)) return true;
            SkipElements(foundKind, foundSize, foundSeveral ? ElementCount(foundSize) : 1);
        }
        file.Position = from;
        return false;
    }

    int ElementCount(int size)
    {
        int count = file.Int(-1, file.Left);
        return (long)count * Math.Max(size, 1) <= file.Left ? count : throw file.Damaged("a list is longer than the file");
    }

    void SkipElements(FieldKind kind, int size, int count)
    {
        if (kind == FieldKind.Value) file.Position += Math.Max(count, 0) * size;
        else
            for (; count > 0; count--)
                if (kind == FieldKind.Text) file.OptionalText();
                else if (kind == FieldKind.Reference) file.Int();
                else if (kind == FieldKind.Record) Skip();
                else throw file.Damaged($"there is no field kind {(int)kind}");
    }
}
