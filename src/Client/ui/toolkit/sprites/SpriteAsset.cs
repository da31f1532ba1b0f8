using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>A standalone sprite asset: a region of a texture.</summary>
public sealed partial class SpriteAsset : DataAsset
{
    [Stored] public Texture? texture;
    /// <summary>In pixels from the lower left; empty means the whole texture.</summary>
    [Stored] public Rect area;
    /// <summary>The nine-slice border in pixels: left, bottom, right and top.</summary>
    [Stored] public Vector4 border;
}
