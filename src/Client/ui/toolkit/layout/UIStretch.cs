using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Resizes a widget, a panel's clip region or any other object to match a widget, a panel or the screen.</summary>
public sealed partial class UIStretch : ScriptBehaviour
{
    /// <summary>
    /// BasedOnHeight takes both sides from the container's height. The last two keep the ratio of <see cref="initialSize"/>: the first covers
    /// the container, the second fits into it.
    /// </summary>
    public enum Style { None, Horizontal, Vertical, Both, BasedOnHeight, FillKeepingRatio, FitInternalKeepingRatio }

    /// <summary>Defaults to the camera that renders the object's layer.</summary>
    [Stored] public Camera? uiCamera;
    /// <summary>Defaults to the screen.</summary>
    [Stored] public GameObject? container;
    [Stored] public Style style;
    /// <summary>
    /// Stretches only at the start and when the screen is resized, not in every frame. On by default: after a change of the other settings,
    /// set Enabled = true. Do so too for an object that was hidden during a resize, when its window has opened.
    /// </summary>
    [Stored] public bool runOnlyOnce = true;
    /// <summary>As a fraction of the container's size.</summary>
    [Stored] public Vector2 relativeSize = Vector2.One;
    /// <summary>Gives the aspect ratio for the styles that keep it.</summary>
    [Stored] public Vector2 initialSize = Vector2.One;
    /// <summary>Subtracted from the resulting size.</summary>
    [Stored] public Vector2 borderPadding;
    /// <summary>A legacy field of older layouts.</summary>
    [Stored] public UIWidget? widgetContainer;

    UIRoot? mRoot;

    protected override void OnStart()
    {
        if (container == null && widgetContainer != null) container = widgetContainer.GameObject;
        widgetContainer = null;
        if (uiCamera == null) uiCamera = UICamera.FindCameraForLayer(GameObject.Layer)?.cachedCamera;
        mRoot = GameObject.GetInParents<UIRoot>();
        UICamera.ScreenResized += ScreenSizeChanged;
        Stretch();
    }

    protected override void OnDestroyed() => UICamera.ScreenResized -= ScreenSizeChanged;

    void ScreenSizeChanged() { if (runOnlyOnce && GameObject.ActiveInHierarchy) Stretch(); }

    protected override void OnUpdate()
    {
        Stretch();
        if (runOnlyOnce) Enabled = false;
    }

    void Stretch()
    {
        if (style == Style.None || Surroundings.Of(container, uiCamera) is not { } around) return;
        var space = around.Area.Size;
        // Without a container the area is in screen pixels.
        if (around.Space == null && mRoot != null) space *= mRoot.activeHeight / MathF.Max(2, Screen.Height);

        if (GameObject.Get<UIWidget>() is { } widget)
        {
            var size = Fit(widget.localSize, space);
            widget.SetDimensions((int)MathF.Round(size.X), (int)MathF.Round(size.Y));
        }
        else if (GameObject.Get<UIPanel>() is { } panel)
        {
            var window = panel.baseClipRegion;
            var size = Fit(new(window.Z, window.W), space);
            panel.baseClipRegion = new(window.X, window.Y, size.X, size.Y);
        }
        else
        {
            var scale = Transform.LocalScale;
            Transform.LocalScale = new(Fit(scale.AsVector2(), space), scale.Z);
        }
    }

    Vector2 Fit(Vector2 size, Vector2 space)
    {
        var fitted = style switch
        {
            Style.BasedOnHeight => relativeSize * space.Y,
            Style.FillKeepingRatio => initialSize * MathF.Max(space.X / initialSize.X, space.Y / initialSize.Y),
            Style.FitInternalKeepingRatio => initialSize * MathF.Min(space.X / initialSize.X, space.Y / initialSize.Y),
            _ => relativeSize * space,
        };
        fitted -= borderPadding;
        return style switch
        {
            Style.Horizontal => size with { X = fitted.X },
            Style.Vertical => size with { Y = fitted.Y },
            _ => fitted,
        };
    }
}
