using EbonEngine;

namespace Client.Toolkit;

// Creates the UI root, camera and panel on demand.
public static partial class PentoTools
{
    /// <summary>The panel of the game's interface.</summary>
    /// <param name="advanced3D">True makes a camera with perspective, if there is none yet.</param>
    public static UIPanel CreateUI(bool advanced3D) => CreateUI(advanced3D, -1);

    /// <summary>Returns the UI panel on this layer, creating root, camera and panel where they are missing.</summary>
    /// <param name="advanced3D">True for a camera with perspective.</param>
    /// <param name="layer">-1 for the UI layer.</param>
    public static UIPanel CreateUI(bool advanced3D, int layer)
    {
        if (layer == -1) layer = Layers.Find("UI") is >= 0 and var ui ? ui : Math.Max(Layers.Find("2D UI"), 0);

        var root = UIRoot.list.Find(root => root.GameObject.Layer == layer);
        if (root is null)
            foreach (var panel in GameObject.FindAll<UIPanel>())
                if (panel.GameObject.Layer == layer) return panel;

        bool otherKind = root?.GameObject.GetInChildren<UICamera>()?.cachedCamera is { } camera && camera.Orthographic == advanced3D;
        if (root is null || otherKind) root = MakeRoot(advanced3D, layer);
        if (root.GameObject.GetInChildren<UIPanel>() is { } present) return present;

        MakeCamera(root.GameObject, advanced3D, layer);
        return root.GameObject.Add<UIPanel>();
    }

    static UIRoot MakeRoot(bool advanced3D, int layer)
    {
        var root = new GameObject(advanced3D ? "UI Root (3D)" : "UI Root") { Layer = layer }.Add<UIRoot>();
        root.scalingStyle = advanced3D ? UIRoot.Scaling.Constrained : UIRoot.Scaling.ConstrainedOnMobiles;
        if (!advanced3D)
        {
            root.manualWidth = 960;
            root.manualHeight = 640;
            root.fitHeight = true;
            root.fitWidth = false;
        }
        return root;
    }

    /// <summary>The new camera renders last, and its layer is removed from all other cameras' masks.</summary>
    static void MakeCamera(GameObject root, bool advanced3D, int layer)
    {
        float highest = -1;
        bool someoneClears = false;
        foreach (var other in Camera.All)
        {
            highest = Math.Max(highest, other.Depth);
            someoneClears |= other.Clear == ClearMode.Color;
            other.LayerMask &= ~(1 << layer);
        }

        var camera = AddChild<Camera>(root);
        camera.GameObject.Add<UICamera>();
        camera.Clear = someoneClears ? ClearMode.Depth : ClearMode.Color;
        camera.Background = Color.Gray;
        camera.LayerMask = 1 << layer;
        camera.Depth = highest + 1;
        if (advanced3D)
        {
            (camera.Near, camera.Far) = (0.1f, 4);
            camera.Transform.LocalPosition = new(0, 0, -700);   // about 2 in the world: the root is scaled down
        }
        else
        {
            camera.Orthographic = true;
            camera.OrthographicSize = 1;
            camera.Near = -10;
            camera.Far = 10;
        }
    }
}
