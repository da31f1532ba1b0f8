namespace EbonEngine;

/// <summary>
/// Collects the assets of one bundle, the main one first, and writes them. What they refer to must be among them or
/// have been loaded from another bundle that is still open.
/// </summary>
public sealed class BundleWriter(string name)
{
    readonly List<(string Name, AssetKind Kind, EngineObject Asset)> assets = [];
    readonly List<AssetAddress> links = [];

    /// <summary>Several assets may have one name when their kinds differ.</summary>
    public void Add(string assetName, EngineObject asset)
    {
        var kind = AssetKind.Of(asset);
        if (assets.Exists(other => other.Name == assetName && other.Kind == kind))
            throw new ArgumentException($"{name} already has a {kind.Name} called {assetName}.");
        assets.Add((assetName, kind, asset));
    }

    public byte[] ToArray()
    {
        links.Clear();
        var written = new List<(string, string, byte[])>();
        foreach (var (assetName, kind, asset) in assets)
        {
            var file = new BoundedWriter();
            kind.Write(asset, file, this);
            written.Add((assetName, kind.Name, file.ToArray()));
        }
        return BundleFile.Write(name, links, written);
    }

    /// <summary>The number by which an asset's bytes stand for another asset: 0 for none.</summary>
    internal int LinkTo(EngineObject? asset)
    {
        if (asset == null) return 0;
        var address = Find(asset) ?? throw new InvalidOperationException($"{name} refers to {asset}, which is in no bundle.");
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
