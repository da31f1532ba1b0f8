namespace EbonEngine;

/// <summary>Reads a bundle's bytes; whatever does not fit is one error that names the file.</summary>
sealed class BoundedReader
{
    public string Text() => throw new NotImplementedException();
    public int Int(int min, int max) => throw new NotImplementedException();
    public bool Bool() => throw new NotImplementedException();
    public int Count() => throw new NotImplementedException();
    public T Value<T>() where T : unmanaged => throw new NotImplementedException();
    public bool Find(string? field) => throw new NotImplementedException();
    public void BeginFields() => throw new NotImplementedException();
    public void EndFields() => throw new NotImplementedException();
}
