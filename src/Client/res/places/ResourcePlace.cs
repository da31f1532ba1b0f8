namespace Client.Res;

/// <summary>A storage location for the game's files. It knows its version of each file and how to read it.</summary>
abstract class ResourcePlace
{
    public abstract LocalResourceStatus Status { get; }

    /// <summary>Takes a normalised path; 0 if this location does not have the file.</summary>
    public abstract int VersionOf(string path);
    /// <summary>Whether the file exists. A version may be recorded for a file that has been deleted.</summary>
    public virtual bool Holds(string path) => VersionOf(path) > 0;

    /// <summary>Bytes from a database are returned as stored, possibly encrypted.</summary>
    public abstract byte[]? Read(string path);
    /// <summary>The path for ordinary file access; null if this location has no separate files.</summary>
    public virtual string? FileOf(string path) => null;
    /// <summary>For opening a bundle.</summary>
    public virtual string? BundleFileOf(string path) => null;
}
