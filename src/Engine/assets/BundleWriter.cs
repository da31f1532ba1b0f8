namespace EbonEngine;

/// <summary>
/// Collects the assets of one bundle, the main asset first, and serializes them. Every referenced asset must be in this bundle or
/// come from another bundle that is still open.
/// </summary>
public sealed class BundleWriter(string name)
{
    readonly List<(string Name, AssetKind Kind, EngineObject Asset)> assets = [];
    readonly List<AssetAddress> links = [];
    /// <summary>The references into this bundle made by the asset that is being written.</summary>
    readonly List<AssetAddress> needed = [];

    /// <summary>Several assets may have one name when their kinds differ.</summary>
    public void Add(string assetName, EngineObject asset)
    {
        var kind = AssetKind.Of(asset);
        if (assets.Exists(other => other.Name == assetName && other.Kind == kind))
            throw new ArgumentException($"{name} already has a {kind.Name} called {assetName}.");
        assets.Add((assetName, kind, asset));
    }

    /// <summary>Throws <see cref="InvalidDataException"/> for assets that could not be loaded again, such as a reference cycle.</summary>
    public byte[] ToArray()
    {
        links.Clear();
        var needs = new Dictionary<AssetAddress, AssetAddress[]>();
        var written = new List<(string, string, byte[])>();
        foreach (var (assetName, kind, asset) in assets)
        {
            var file = new BoundedWriter();
            needed.Clear();
            kind.Write(asset, file, this);
            needs.Add(new AssetAddress(null, assetName, kind.Name), [.. needed]);
            written.Add((assetName, kind.Name, file.ToArray()));
        }
        var lengths = new Dictionary<AssetAddress, int>();
        foreach (var asset in needs.Keys) ChainFrom(asset, needs, lengths, []);
        return BundleFile.Write(name, links, written);
    }

    /// <summary>The length of the longest reference chain from this asset on, including it. Throws for a cycle or too long a chain.</summary>
    /// <param name="before">The chain that leads to this asset.</param>
    int ChainFrom(AssetAddress asset, Dictionary<AssetAddress, AssetAddress[]> needs, Dictionary<AssetAddress, int> lengths, List<AssetAddress> before)
    {
        if (before.Contains(asset))
            throw new InvalidDataException(
                $"{name} has assets that need each other: {string.Join(", ", before.Select(static one => one.Name))}, {asset.Name}.");
        if (before.Count + lengths.GetValueOrDefault(asset, 1) > AssetBundle.MaxLinkDepth)
            throw new InvalidDataException($"{name} has more than {AssetBundle.MaxLinkDepth} assets that need one another in a row, from {before[0].Name} on.");
        if (lengths.TryGetValue(asset, out int length)) return length;
        before.Add(asset);
        foreach (var next in needs[asset]) length = Math.Max(length, ChainFrom(next, needs, lengths, before));
        before.RemoveAt(before.Count - 1);
        return lengths[asset] = length + 1;
    }

    /// <summary>The number that is stored for a reference to an asset; 0 for null.</summary>
    internal int LinkTo(EngineObject? asset)
    {
        if (asset == null) return 0;
        var address = Find(asset) ?? throw new InvalidOperationException($"{name} refers to {asset}, which is in no bundle.");
        if (address.Bundle is null) needed.Add(address);
        int at = links.IndexOf(address);
        if (at >= 0) return at + 1;
        links.Add(address);
        return links.Count;
    }

    /// <summary>Whether the asset is in this bundle or another open one, so that it can be referenced.</summary>
    internal bool Knows(EngineObject asset) => Find(asset) is not null;

    internal void Link(BoundedWriter file, EngineObject? asset) => file.Count(LinkTo(asset));

    AssetAddress? Find(EngineObject asset)
    {
        foreach (var (assetName, kind, own) in assets)
            if (ReferenceEquals(own, asset)) return new AssetAddress(null, assetName, kind.Name);
        foreach (var bundle in Engine.Current.Bundles)
            if (bundle.AddressOf(asset) is { } address) return address;
        return null;
    }
}
