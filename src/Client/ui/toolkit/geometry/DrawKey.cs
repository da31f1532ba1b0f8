using EbonEngine;

namespace Client.Toolkit;

/// <summary>What a widget is drawn with. Neighbours with the same key share a draw call.</summary>
/// <param name="SoleWidget">A widget that shares its draw call with no other; else null.</param>
readonly record struct DrawKey(Material? Material, Texture? Texture, Shader? Shader, UIWidget? SoleWidget)
{
    public DrawKey(UIWidget widget)
        : this(widget.material.OrNull(), widget.mainTexture.OrNull(), widget.shader.OrNull(), widget.needsOwnDrawCall ? widget : null) { }

    /// <summary>Nothing can be drawn with it.</summary>
    public bool IsEmpty => Material is null && Texture is null;

    /// <summary>Text that is drawn from distances to the outlines of its letters.</summary>
    public bool IsSdf => Shader?.Name.Contains("sdf", StringComparison.OrdinalIgnoreCase) == true;
}
