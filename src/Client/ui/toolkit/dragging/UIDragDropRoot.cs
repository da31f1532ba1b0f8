using EbonEngine;

namespace Client.Toolkit;

/// <summary>The parent of items while they are dragged, in front of everything else. Without one, items get a panel above all windows.</summary>
public sealed partial class UIDragDropRoot : ScriptBehaviour
{
    const string DefaultName = "Dragged Items";

    static Transform? root;

    /// <summary>The default panel stays for later drags. No window covers or clips it.</summary>
    internal static Transform? For(Transform item)
    {
        if (root.OrNull() is { } own) return own;
        if (UIPanel.Find(item)?.Outermost() is not { } ui) return null;
        var panel = ui.Transform.Find(DefaultName)?.Get<UIPanel>() ?? UIPanel.Create(ui.GameObject);
        panel.Name = DefaultName;
        panel.depth = UIPanel.CoverDepth;
        panel.GameObject.Active = true;   // a script may have hidden all that the UI root has
        return panel.Transform;
    }

    protected override void OnEnabled() => root = Transform;
    protected override void OnDisabled() { if (root == Transform) root = null; }
}
