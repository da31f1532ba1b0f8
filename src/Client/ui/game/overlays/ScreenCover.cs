using Client.Core;
using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

/// <summary>One texture over the whole screen, above all windows.</summary>
static class ScreenCover
{
    const int Depth = 600000;

    /// <summary>Its panel, which lies below the root of the user interface, is the caller's to destroy.</summary>
    public static UITexture Create(string name)
    {
        var panel = UIPanel.Create(GameUIManager.instance!.GameObject);
        (panel.Name, panel.depth, panel.GameObject.Layer) = (name, Depth, CommonConst.UIUpLayer);
        var texture = UITexture.Create(panel.GameObject);
        texture.SetAnchor(panel.Transform);
        texture.updateAnchors = UIRect.AnchorUpdate.OnUpdate;
        return texture;
    }
}
