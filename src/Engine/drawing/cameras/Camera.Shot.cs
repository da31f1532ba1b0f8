using System.ComponentModel;
using System.Numerics;

namespace EbonEngine;

/// <summary>
/// A camera can show another one's view for a while. Its place in the world and the settings below are then read as those of the
/// shot. What is written to them meanwhile is kept, and counts afterwards.
/// </summary>
partial class Camera
{
    [Stored, Inline] ViewSettings own = new();
    /// <summary>This camera's own settings when the shot began.</summary>
    ViewSettings atCut;
    /// <summary>The camera that shows this one's view.</summary>
    Camera? viewer;

    /// <summary>
    /// The camera whose view this one shows, followed by the effects on that camera's object. Meanwhile this one renders even if it is
    /// disabled, and what its viewport leaves free is black.
    /// </summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    public Camera? Shot
    {
        get;
        set
        {
            if (ReferenceEquals(field, value)) return;
            field?.viewer = null;
            field = value;
            value?.viewer?.Shot = null;
            value?.viewer = this;
            atCut = own;
            Transform.Lender = value?.Transform;
            Refresh();
        }
    }

    private protected override bool KeptRunning => Shot is not null;

    ViewSettings Shown => Shot is { } shot ? shot.own.ShownBy(atCut) : own;
    /// <summary>A shot's own background also covers what a sky's camera has drawn.</summary>
    internal ClearMode ShownClear => Shot is { } shot && shot.own.Background != default ? ClearMode.Color : Clear;

    public float Near { get => Shown.Near; set => own.Near = value; }
    public float Far { get => Shown.Far; set => own.Far = value; }
    public float FieldOfView { get => Shown.FieldOfView; set => own.FieldOfView = value; }
    public bool Orthographic { get => Shown.Orthographic; set => own.Orthographic = value; }
    public float OrthographicSize { get => Shown.OrthographicSize; set => own.OrthographicSize = value; }
    public Color Background { get => Shown.Background; set => own.Background = value; }
    public Vector4 Viewport { get => Shown.Viewport; set => own.Viewport = value; }

    /// <summary>The layers that are rendered. Always read as this camera's own, since scripts switch single layers on and off.</summary>
    public int LayerMask { get => own.LayerMask; set => own.LayerMask = value; }
    internal int ShownLayers => Shown.LayerMask;

    /// <summary>Width divided by height. It follows the viewport unless it has been set; setting 0 restores that.</summary>
    public float Aspect
    {
        get => Shown.ownAspect is > 0 and var set ? set : PixelArea is { Height: > 0 } area ? area.Width / area.Height : 1;
        set => own.ownAspect = value;
    }

    internal override void NotifyDestroyed()
    {
        Shot = null;
        viewer?.Shot = null;
        base.NotifyDestroyed();
    }
}
