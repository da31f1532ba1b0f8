/*
 * Stores a text asset as raw bytes, without decoding them, so binary content is kept as well.
 */
namespace EbonEngine;

sealed class TextKind() : AssetKind<TextAsset>("text", anyThread: true)
{
    protected override TextAsset ReadAsset(string name, BoundedReader file, AssetBundle bundle) => new(name, file.Bytes());
    protected override void WriteAsset(TextAsset asset, BoundedWriter file, BundleWriter bundle) => file.Bytes(asset.Bytes.Span);
}
