namespace EbonEngine;

/// <summary>
/// Replaces a file atomically: the content goes to a temporary file, which <see cref="Commit"/> renames. Readers, and the next
/// run after a crash, find either the old content or all of the new. Of several writers the last to commit wins.
/// </summary>
public sealed class ReplacingFile : IDisposable
{
    /// <summary>The temporary files that are being written: writers of the same file get one each.</summary>
    static readonly HashSet<string> inUse = [];

    readonly string path, written;
    bool committed;

    public FileStream Stream { get; }

    public ReplacingFile(string path)
    {
        this.path = path;
        written = Reserve(Path.GetFullPath(path) + ".part");
        try { Stream = new FileStream(written, FileMode.Create, FileAccess.Write, FileShare.Read, bufferSize: 0); }
        catch
        {
            Release();
            throw;
        }
    }

    static string Reserve(string file)
    {
        lock (inUse)
        {
            string free = file;
            for (int number = 2; !inUse.Add(free); number++) free = file + number;
            return free;
        }
    }

    void Release()
    {
        lock (inUse) inUse.Remove(written);
    }

    /// <param name="flushToDisk">Waits until the content is on the disk, so that a power loss cannot leave an empty file in place.</param>
    public void Commit(bool flushToDisk = false)
    {
        if (flushToDisk) Stream.Flush(flushToDisk: true);
        Stream.Dispose();
        File.Move(written, path, overwrite: true);
        committed = true;
    }

    public void Dispose()
    {
        Stream.Dispose();
        if (!committed) File.Delete(written);
        Release();
    }

    public static void Write(string path, ReadOnlySpan<byte> content)
    {
        using var file = new ReplacingFile(path);
        file.Stream.Write(content);
        file.Commit();
    }
}
