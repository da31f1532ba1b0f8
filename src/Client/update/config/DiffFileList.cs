using Client.Net;

namespace Client.Update;

/// <summary>Files to download: the list in the configuration reply, and the content of the resume file.</summary>
public class DiffFileList
{
    public Dictionary<string, DataInfo> list = [];
    /// <summary>Bytes of all files.</summary>
    public long size;
    public FileType file_type;

    public DiffFileList() { }

    public DiffFileList(DiffFileList other)
    {
        list = new(other.list);
        size = other.size;
        file_type = other.file_type;
    }

    /// <summary>Recomputes <see cref="size"/>, since the server's sum is not trusted. False for a malformed list.</summary>
    internal bool Measure()
    {
        if (list is null || !list.Values.All(static file => file is { size: >= 0 })) return false;
        size = list.Values.Sum(static file => (long)file.size);
        return true;
    }

    /// <summary>False when it is listed already.</summary>
    public bool Add(string name, DataInfo file)
    {
        if (!list.TryAdd(name, file)) return false;
        size += file.size;
        return true;
    }

    public void Remove(string name)
    {
        if (list.Remove(name, out var file)) size -= file.size;
    }
}
