namespace EbonEngine;

/// <summary>Writes stored fields: the length of all of them, then each with its name, kind and elements.</summary>
/// <param name="number">What stands for a referenced object; 0 is none.</param>
sealed class FieldWriter(BoundedWriter file, Func<EngineObject, int> number) : FieldVisitor
{
    /// <summary>Marks the kind of an array or a list, which has a number of elements.</summary>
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
