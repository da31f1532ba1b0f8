using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>A picture that is a texture's part, as an asset of its own.</summary>
public sealed partial class Picture2D : DataAsset
{
    [Stored] public Texture? texture;
    /// <summary>In pixels from the lower left; the whole texture while it is empty.</summary>
    [Stored] public Rect area;
    /// <summary>What stays as it is when the picture is stretched, in pixels: left, bottom, right and top.</summary>
    [Stored] public Vector4 border;
}
