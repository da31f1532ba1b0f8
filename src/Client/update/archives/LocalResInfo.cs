namespace Client.Update;

/// <summary>One local resource, as the records of installed packs describe it.</summary>
public class LocalResInfo
{
    public uint md5;
    public int version;
    /// <summary>In bytes.</summary>
    public int size;
}
