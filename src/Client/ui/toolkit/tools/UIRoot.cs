using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// The root of a UI hierarchy. It scales its children so that one unit is one virtual pixel and the screen is <see cref="activeHeight"/> of
/// them high, whatever its resolution.
/// </summary>
public partial class UIRoot : ScriptBehaviour
{
    /// <summary>
    /// Constrained gives the screen the manual size in units, whatever its resolution; ConstrainedOnMobiles does the same here. Flexible
    /// makes a unit one pixel, within the minimum and maximum height.
    /// </summary>
    public enum Scaling { Flexible, Constrained, ConstrainedOnMobiles }
    public enum Constraint { Fit, Fill, FitWidth, FitHeight }

    /// <summary>The enabled roots, in the order in which they were enabled.</summary>
    public static readonly List<UIRoot> list = [];

    Camera? mCamera;
    [Stored] public Scaling scalingStyle;
    [Stored] public int manualWidth = 1136;
    [Stored] public int manualHeight = 640;
    [Stored] public int minimumHeight = 320;
    [Stored] public int maximumHeight = 1536;
    [Stored] public bool fitWidth;
    [Stored] public bool fitHeight = true;
    [Stored] public bool adjustByDPI;
    [Stored] public bool shrinkPortraitUI;
    Transform? mTrans;

    /// <summary>The first active root.</summary>
    public static UIRoot? ActiveMainRoot
    {
        get
        {
            foreach (var root in list)
                if (root.Running) return root;
            return null;
        }
    }

    public Camera? camera => mCamera == null ? mCamera = GameObject.GetInChildren<UICamera>(includeInactive: true)?.Get<Camera>() : mCamera;

    public Constraint constraint => (fitWidth, fitHeight) switch
    {
        (true, true) => Constraint.Fit,
        (true, false) => Constraint.FitWidth,
        (false, true) => Constraint.FitHeight,
        _ => Constraint.Fill,
    };

    public Scaling activeScaling => scalingStyle == Scaling.ConstrainedOnMobiles ? Scaling.Constrained : scalingStyle;

    /// <summary>The height of the screen in virtual pixels.</summary>
    public int activeHeight
    {
        get
        {
            var screen = PentoTools.screenSize;
            return activeScaling == Scaling.Flexible ? FlexibleHeight(screen) : ConstrainedHeight(screen.X / screen.Y);
        }
    }

    int FlexibleHeight(Vector2 screen)
    {
        float aspect = screen.X / screen.Y;
        // Not Math.Clamp, which throws when a script sets a minimum above the maximum.
        float height = screen.Y < minimumHeight ? minimumHeight : Math.Min(screen.Y, maximumHeight), width = aspect * height;
        int rounded = (int)MathF.Round(shrinkPortraitUI && height > width ? height / aspect : height);
        return adjustByDPI ? PentoMath.AdjustByDPI(rounded) : rounded;
    }

    int ConstrainedHeight(float aspect)
    {
        float design = (float)manualWidth / manualHeight;
        bool byWidth = constraint switch
        {
            Constraint.FitWidth => true,
            Constraint.FitHeight => false,
            Constraint.Fit => design > aspect,
            _ => aspect > design,
        };
        return byWidth ? (int)MathF.Round(manualWidth / aspect) : manualHeight;
    }

    /// <summary>Virtual pixels per screen pixel.</summary>
    public float pixelSizeAdjustment => (int)MathF.Round(PentoTools.screenSize.Y) is not -1 and var height ? GetPixelSizeAdjustment(height) : 1;

    /// <summary>Virtual pixels per pixel on a screen of this height.</summary>
    /// <param name="height">In screen pixels.</param>
    public float GetPixelSizeAdjustment(int height)
    {
        height = Math.Max(2, height);
        if (activeScaling == Scaling.Constrained) return (float)activeHeight / height;
        if (height < minimumHeight) return (float)minimumHeight / height;
        return height > maximumHeight ? (float)maximumHeight / height : 1;
    }

    /// <summary>Virtual pixels per screen pixel; 1 for an object that is not under a root.</summary>
    public static float GetPixelSizeAdjustment(GameObject? go) => go.OrNull()?.GetInParents<UIRoot>()?.pixelSizeAdjustment ?? 1;

    protected override void OnCreated() => mTrans = Transform;
    protected override void OnEnabled() => list.Add(this);
    protected override void OnDisabled() => list.Remove(this);

    protected override void OnStart()
    {
        if (GameObject.GetInChildren<UIOrthoCamera>() is not { } older)
        {
            UpdateScale(false);
            return;
        }
        // It would scale the camera while the root scales the content.
        JLog.LogMistake("UIRoot should not be active at the same time as UIOrthoCamera. Disabling UIOrthoCamera.");
        older.Enabled = false;
        if (older.Get<Camera>() is { } view) view.OrthographicSize = 1;
    }

    protected override void OnUpdate() => UpdateScale();

    /// <summary>Applies changed settings now instead of in the next frame.</summary>
    /// <param name="updateAnchors">True by default.</param>
    public void UpdateScale(bool updateAnchors = true)
    {
        int height = activeHeight;
        if (mTrans == null || height <= 0) return;
        var scale = new Vector3(2f / height);
        if (mTrans.LocalScale == scale) return;
        mTrans.LocalScale = scale;
        if (updateAnchors) GameObject.Broadcast("UpdateAnchors");
    }

    /// <summary>Calls a method of all components below every UI root that have it.</summary>
    /// <param name="funcName">The method's name, such as "UpdateAnchors". Lua functions are not called.</param>
    public static void Broadcast(string funcName)
    {
        foreach (var root in list.ToArray()) root.OrNull()?.GameObject.Broadcast(funcName);
    }

    /// <inheritdoc cref="Broadcast(string)"/>
    public static void Broadcast(string funcName, object? param)
    {
        if (param is null)
        {
            JLog.LogMistake("SendMessage is bugged when you try to pass 'null' in the parameter field. It behaves as if no parameter was specified.");
            return;
        }
        foreach (var root in list.ToArray()) root.OrNull()?.GameObject.Broadcast(funcName, param);
    }
}
