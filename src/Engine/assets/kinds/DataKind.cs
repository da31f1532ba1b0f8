/*
 * Stores a data asset as its class name and its fields; the name must come first, because reading
 * needs an instance to fill.
 */
namespace EbonEngine;

sealed class DataKind() : AssetKind<DataAsset>("data")
{
    protected override DataAsset ReadAsset(string name, BoundedReader file, AssetBundle bundle)
    {
        string type = file.Text();
        var asset = ObjectTypes.Create<DataAsset>(type) ?? throw file.Damaged($"no data asset class is called {type}");
        asset.Name = name;
        new FieldReader(file, bundle.Linked).Read(asset);
        return asset;
    }

    protected override void WriteAsset(DataAsset asset, BoundedWriter file, BundleWriter bundle)
    {
        // The name has no namespace, so equally named classes write the same text.
        file.Text(asset.GetType().Name);
        new FieldWriter(file, bundle.LinkTo).Write(asset);
    }
}
