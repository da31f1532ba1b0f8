namespace EbonEngine;

/// <summary>The dependency graph of the bundles in one folder. A bundle's dependencies must be opened before it.</summary>
public sealed partial class BundleManifest : DataAsset
{
    [Stored] string[] names = [];
    [Stored] Entry[] entries = [];

    /// <summary>The direct dependencies of one bundle.</summary>
    partial class Entry
    {
        [Stored] public string[] Direct = [];
    }

    public BundleManifest() { }

    /// <param name="direct">The direct dependencies of each bundle, as paths relative to the folder.</param>
    public BundleManifest(IReadOnlyDictionary<string, string[]> direct)
    {
        names = [.. direct.Keys.Order(StringComparer.Ordinal)];
        entries = [.. names.Select(name => new Entry { Direct = direct[name] })];
    }

    public IReadOnlyList<string> Names => names;

    /// <summary>All transitive dependencies, in load order. Empty for an unknown name.</summary>
    public string[] GetDependencies(string name)
    {
        var found = new List<string>();
        var seen = new HashSet<string> { name };
        var open = new Stack<(string Bundle, int Next)>([(name, 0)]);
        while (open.TryPop(out var at))
        {
            string[] direct = DirectOf(at.Bundle);
            if (at.Next == direct.Length)
            {
                found.Add(at.Bundle);
                continue;
            }
            open.Push((at.Bundle, at.Next + 1));
            if (seen.Add(direct[at.Next])) open.Push((direct[at.Next], 0));
        }
        return [.. found.SkipLast(1)];   // the bundle itself comes last
    }

    string[] DirectOf(string name) => Array.IndexOf(names, name) is >= 0 and var at && at < entries.Length ? entries[at].Direct : [];
}
