using EbonEngine;

namespace Client.Toolkit;

/// <summary>A widget's batching key: widgets that are adjacent in depth order and have equal keys share a draw call.</summary>
/// <param name="SoleWidget">The widget, if it needs a draw call of its own; otherwise null.</param>
readonly record struct DrawKey(Material? Material, Texture? Texture, Shader? Shader, UIWidget? SoleWidget)
{
    public DrawKey(UIWidget widget)
        : this(widget.material.OrNull(), widget.mainTexture.OrNull(), widget.shader.OrNull(), widget.needsOwnDrawCall ? widget : null) { }

    /// <summary>There is nothing to draw with.</summary>
    public bool IsEmpty => Material is null && Texture is null;

    /// <summary>Signed distance field text.</summary>
    public bool IsSdf => Shader?.Name.Contains("sdf", StringComparison.OrdinalIgnoreCase) == true;
}
