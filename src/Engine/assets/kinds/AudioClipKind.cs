/*
 * Stores a sound as its encoded file, so that reading a bundle does not decode the samples.
 */
namespace EbonEngine;

sealed class AudioClipKind() : AssetKind<AudioClip>("audio clip", anyThread: true)
{
    protected override AudioClip ReadAsset(string name, BoundedReader file, AssetBundle bundle) => new(name, file.Bytes());
    protected override void WriteAsset(AudioClip asset, BoundedWriter file, BundleWriter bundle) => file.Bytes(asset.File.Span);
}
