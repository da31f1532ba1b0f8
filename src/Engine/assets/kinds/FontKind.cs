/*
 * Stores a font as the bytes of its file, from which reading builds it again.
 */
namespace EbonEngine;

sealed class FontKind() : AssetKind<Font>("font")
{
    protected override Font ReadAsset(string name, BoundedReader file, AssetBundle bundle) => new(name, file.Bytes().Span);
    protected override void WriteAsset(Font asset, BoundedWriter file, BundleWriter bundle) => file.Bytes(asset.File);
}
