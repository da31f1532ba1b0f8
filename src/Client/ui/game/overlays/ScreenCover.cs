using Client.Core;
using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

/// <summary>A full-screen texture widget above all windows.</summary>
static class ScreenCover
{
    /// <summary>The caller must destroy the widget's panel, which is a child of the UI root.</summary>
    public static UITexture Create(string name)
    {
        var panel = UIPanel.Create(GameUIManager.instance!.GameObject);
        panel.Name = name;
        panel.depth = UIPanel.CoverDepth;
        panel.GameObject.Layer = CommonConst.UIUpLayer;
        var texture = UITexture.Create(panel.GameObject);
        texture.SetAnchor(panel.Transform);
        texture.updateAnchors = UIRect.AnchorUpdate.OnUpdate;
        return texture;
    }
}
