using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// A standalone sprite asset: a region of a texture. In a bundle's source it is "data NAME SpriteAsset" with these fields below it, and
/// SyncResLoader.LoadBundle gives it to scripts.
/// </summary>
public sealed partial class SpriteAsset : DataAsset
{
    [Stored] public Texture? texture;
    /// <summary>In pixels from the lower left; empty means the whole texture.</summary>
    [Stored] public Rect area;
    /// <summary>The nine-slice border in pixels: left, bottom, right and top.</summary>
    [Stored] public Vector4 border;
}
