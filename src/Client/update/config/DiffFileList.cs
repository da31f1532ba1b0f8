using Client.Net;

namespace Client.Update;

/// <summary>Files to fetch: what a configuration server lists, and what an interrupted update still lacks.</summary>
public class DiffFileList
{
    public Dictionary<string, DataInfo> list = [];
    /// <summary>Bytes of all files.</summary>
    public long size;
    public FileType file_type;

    public DiffFileList() { }

    public DiffFileList(DiffFileList other) => (list, size, file_type) = (new(other.list), other.size, other.file_type);

    /// <summary>Counts the bytes anew: a sum from outside is not believed. False for a damaged list.</summary>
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
