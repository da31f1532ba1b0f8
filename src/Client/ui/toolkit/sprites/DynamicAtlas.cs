using EbonEngine;

namespace Client.Toolkit;

/// <summary>An atlas that the game packs at run time.</summary>
public abstract partial class DynamicAtlas : ScriptBehaviour
{
    /// <summary>Empties the widget if it shows an icon of this atlas.</summary>
    public void ReduceUITextureRef(UITexture uiTexture)
    {
        if (uiTexture.dynamicAtlas == this) uiTexture.mainTexture = null;
    }
}
