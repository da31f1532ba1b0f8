using System.ComponentModel;
using System.Numerics;

namespace EbonEngine;

/// <summary>
/// A camera can show another one's view for a while. Only while pictures and sounds are made and rays are cast are its place in the
/// world and the settings below read as those of the shot (<see cref="CameraList.ShowShots"/>). At all other times scripts read what
/// they have written, which counts again after the shot.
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
            Engine.Current.Cameras.SetViewer(this, value is not null);
            Engine.Current.Sounds.Cut();
            Refresh();
        }
    }

    /// <summary>The camera from which the player sees: the shot's, or this one. For what follows his view before the picture is made.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    public Camera Viewpoint => Shot ?? this;

    internal void GoToShot(bool goes) => Transform.Lender = goes ? Shot?.Transform : null;

    private protected override bool KeptRunning => Shot is not null;

    /// <summary>What the player sees, at any time.</summary>
    ViewSettings Shown => Shot is { } shot ? shot.own.ShownBy(atCut) : own;
    ViewSettings Present => Engine.Current.Cameras.ShowsShots ? Shown : own;
    /// <summary>A shot's own background also covers what a sky's camera has drawn.</summary>
    internal ClearMode ShownClear => Shot is { } shot && shot.own.Background != default ? ClearMode.Color : Clear;

    public float Near { get => Present.Near; set => own.Near = value; }
    public float Far { get => Present.Far; set => own.Far = value; }
    /// <summary>The vertical angle in degrees, for a perspective camera.</summary>
    public float FieldOfView { get => Present.FieldOfView; set => own.FieldOfView = value; }
    public bool Orthographic { get => Present.Orthographic; set => own.Orthographic = value; }
    /// <summary>Half the height of what an orthographic camera sees, in units.</summary>
    public float OrthographicSize { get => Present.OrthographicSize; set => own.OrthographicSize = value; }
    /// <summary>The colour to clear with.</summary>
    public Color Background { get => Present.Background; set => own.Background = value; }
    /// <summary>The part of the target that it draws into: left, bottom, width and height, each from 0 to 1.</summary>
    public Vector4 Viewport { get => Present.Viewport; set => own.Viewport = value; }

    /// <summary>
    /// The layers that are rendered: bit n stands for layer n, and -1 for all. Always read as this camera's own, since scripts
    /// switch single layers on and off.
    /// </summary>
    public int LayerMask { get => own.LayerMask; set => own.LayerMask = value; }
    internal int ShownLayers => Shown.LayerMask;

    /// <summary>Width divided by height. It follows the viewport unless it has been set; setting 0 restores that.</summary>
    public float Aspect { get => AspectOf(Present); set => own.ownAspect = value; }

    float AspectOf(in ViewSettings view)
    {
        if (view.ownAspect > 0) return view.ownAspect;
        var area = AreaIn((viewer ?? this).Target.OrNull(), view.Viewport);
        return area.Height > 0 ? area.Width / area.Height : 1;
    }

    internal override void NotifyDestroyed()
    {
        Shot = null;
        viewer?.Shot = null;
        base.NotifyDestroyed();
    }
}
