using EbonEngine;

namespace Client.Fx;

/// <summary>What a blink needs of the model that it brightens.</summary>
public interface IBlinkModel
{
    bool MaterialHasProperty(int propertyId);
    /// <summary>The model's per-renderer shader values.</summary>
    PropertySet GetRenderPropertyBlock();
    /// <summary>Applies them to its renderer.</summary>
    void SetRenderPropertyBlock();
}
