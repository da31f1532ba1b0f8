namespace Client.Update;

/// <summary>One local resource, as the records of installed packs describe it. Nothing here uses it: it is kept for older games.</summary>
public class LocalResInfo
{
    public uint md5;
    public int version;
    /// <summary>In bytes.</summary>
    public int size;
}
