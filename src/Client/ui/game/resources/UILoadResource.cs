namespace Client.GameUI;

/// <summary>A bundle whose content the service has taken over.</summary>
/// <param name="mPath">The bundle's path, from "/assetbundle/" on.</param>
/// <param name="mName">The name by which the content is requested.</param>
sealed record ResourceInfo(string mPath, string mName);

/// <summary>The loaded atlas and icon bundles, found by full path or by the path below the platform folder.</summary>
sealed class UILoadResource
{
    /// <summary>By the path after "/assetbundle/" and the platform's name.</summary>
    readonly Dictionary<string, ResourceInfo> byShortPath = [];
    readonly Dictionary<string, ResourceInfo> mReourceList = [];

    public int Count() => mReourceList.Count;

    public ResourceInfo AddResourceInfo(string path, string name)
    {
        if (mReourceList.TryGetValue(path, out var known)) return known;
        var added = new ResourceInfo(path, name);
        mReourceList.Add(path, added);
        byShortPath[ShortPath(path)] = added;
        return added;
    }

    /// <summary>By the full path only.</summary>
    public ResourceInfo? GetResourceInfo(string path) => mReourceList.GetValueOrDefault(path);

    public bool Contains(string path) => mReourceList.ContainsKey(path) || byShortPath.ContainsKey(path);

    public void Remove(ResourceInfo info)
    {
        mReourceList.Remove(info.mPath);
        byShortPath.Remove(ShortPath(info.mPath));
    }

    static string ShortPath(string path)
    {
        int platform = path.IndexOf('/', 1) + 1, rest = path.IndexOf('/', platform);
        return platform > 0 && rest > 0 ? path[rest..] : path;
    }
}
