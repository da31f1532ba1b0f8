namespace EbonEngine;

/// <summary>Which bundles of one folder refer to which: whoever opens one opens those first.</summary>
public sealed partial class BundleManifest : DataAsset
{
    [Stored] string[] names = [];
    [Stored] Entry[] entries = [];

    /// <summary>The bundles that one refers to itself.</summary>
    partial class Entry
    {
        [Stored] public string[] Direct = [];
    }

    public BundleManifest() { }

    /// <param name="direct">The bundles that each bundle refers to itself, by their paths below the folder.</param>
    public BundleManifest(IReadOnlyDictionary<string, string[]> direct)
    {
        names = [.. direct.Keys.Order(StringComparer.Ordinal)];
        entries = [.. names.Select(name => new Entry { Direct = direct[name] })];
    }

    public IReadOnlyList<string> Names => names;

    /// <summary>Everything that a bundle needs, by whatever way, each after what it needs itself. Empty for an unknown name.</summary>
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
