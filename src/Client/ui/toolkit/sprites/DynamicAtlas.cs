using EbonEngine;

namespace Client.Toolkit;

/// <summary>What texture widgets need of an atlas that the game packs at run time.</summary>
public abstract partial class DynamicAtlas : ScriptBehaviour
{
    /// <summary>The UV rectangle of the widget's icon. False while the icon is not packed.</summary>
    [Scripting.Markers.HideFromLua]
    public abstract bool GetouterAndInner(UITexture uiTexture, out Rect outer, out Rect inner);
    /// <summary>Drops the widget's reference to its icon.</summary>
    public abstract void ReduceUITextureRef(UITexture uiTexture);
}
