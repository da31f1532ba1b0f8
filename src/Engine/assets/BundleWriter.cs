namespace EbonEngine;

/// <summary>
/// Collects the assets of one bundle, the main one first, and writes them. What they refer to must be among them or
/// have been loaded from another bundle that is still open.
/// </summary>
public sealed class BundleWriter(string name)
{
    readonly List<(string Name, AssetKind Kind, EngineObject Asset)> assets = [];
    readonly List<AssetAddress> links = [];
    /// <summary>What the asset that is being written refers to in this bundle.</summary>
    readonly List<AssetAddress> needed = [];

    /// <summary>Several assets may have one name when their kinds differ.</summary>
    public void Add(string assetName, EngineObject asset)
    {
        var kind = AssetKind.Of(asset);
        if (assets.Exists(other => other.Name == assetName && other.Kind == kind))
            throw new ArgumentException($"{name} already has a {kind.Name} called {assetName}.");
        assets.Add((assetName, kind, asset));
    }

    /// <summary>Throws <see cref="InvalidDataException"/> for assets that no reader could load.</summary>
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

    /// <summary>The number of assets that are loaded one for the other, this one included.</summary>
    /// <param name="before">Those that lead here.</param>
    int ChainFrom(AssetAddress asset, Dictionary<AssetAddress, AssetAddress[]> needs, Dictionary<AssetAddress, int> lengths, List<AssetAddress> before)
    {
        if (before.Contains(asset))
            throw new InvalidDataException($"{name} has assets that need each other: {string.Join(", ", before.Select(static one => one.Name))}, {asset.Name}.");
        if (before.Count + lengths.GetValueOrDefault(asset, 1) > AssetBundle.DeepestLink)
            throw new InvalidDataException($"{name} has more than {AssetBundle.DeepestLink} assets that need one another in a row, from {before[0].Name} on.");
        if (lengths.TryGetValue(asset, out int length)) return length;
        before.Add(asset);
        foreach (var next in needs[asset]) length = Math.Max(length, ChainFrom(next, needs, lengths, before));
        before.RemoveAt(before.Count - 1);
        return lengths[asset] = length + 1;
    }

    /// <summary>The number by which an asset's bytes stand for another asset: 0 for none.</summary>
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

    /// <summary>True when other assets may refer to it.</summary>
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
