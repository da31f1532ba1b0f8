namespace Client.Res;

/// <summary>One of the places where the game's files lie. It knows which version it has of a file, and how that is read.</summary>
abstract class ResourcePlace
{
    public abstract LocalResourceStatus Status { get; }

    /// <summary>By the file's normalised path; 0 when this place has none.</summary>
    public abstract int VersionOf(string path);
    /// <summary>Whether the file is there to be read. Its version may be known and the file be gone.</summary>
    public virtual bool Holds(string path) => VersionOf(path) > 0;

    /// <summary>Bytes of a database come as they are stored, perhaps enciphered.</summary>
    public abstract byte[]? Read(string path);
    /// <summary>For ordinary file access. None where files have no path of their own.</summary>
    public virtual string? FileOf(string path) => null;
    /// <summary>For opening a bundle.</summary>
    public virtual string? BundleFileOf(string path) => null;
}
