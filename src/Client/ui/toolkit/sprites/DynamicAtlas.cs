using EbonEngine;

namespace Client.Toolkit;

/// <summary>A texture into which the game packs small pictures while it runs, as far as the widgets that show them need to know it.</summary>
public abstract partial class DynamicAtlas : ScriptBehaviour
{
    /// <summary>Where the widget's picture lies, in texture coordinates. False while it has a texture of its own.</summary>
    [Scripting.Markers.HideFromLua]
    public abstract bool GetouterAndInner(UITexture uiTexture, out Rect outer, out Rect inner);
    /// <summary>The widget shows its picture no longer.</summary>
    public abstract void ReduceUITextureRef(UITexture uiTexture);
}
