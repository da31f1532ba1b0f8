namespace EbonEngine;

/// <summary>Serializes stored fields: their total length, then the name, kind and elements of each.</summary>
/// <param name="number">Returns the number that is stored for a referenced object; 0 is null.</param>
sealed class FieldWriter(BoundedWriter file, Func<EngineObject, int> number) : FieldVisitor
{
    /// <summary>The flag in the kind byte of an array or list, which is followed by an element count.</summary>
    internal const byte Several = 128;

    public void Write(IStored source)
    {
        int start = file.BeginLength();
        source.VisitFields(this);
        file.EndLength(start);
    }

    protected override bool Enter(string name, FieldKind kind, Type type, int size)
    {
        Begin(name, (byte)kind, size);
        return true;
    }
    protected override bool Enter(string name, FieldKind kind, Type type, int size, ref int count)
    {
        Begin(name, (byte)((byte)kind | Several), size);
        file.Int(count);
        return true;
    }

    void Begin(string name, byte kind, int size)
    {
        file.Text(name);
        file.Value(kind);
        if (size > 0) file.Int(size);
    }

    protected override void Values(Span<byte> elements) => file.Raw(elements);
    protected override string? Text(string? element)
    {
        file.Text(element);
        return element;
    }
    protected override EngineObject? Reference(EngineObject? element)
    {
        file.Int(element == null ? 0 : number(element));
        return element;
    }
    protected override void Record(IStored element) => Write(element);
}
