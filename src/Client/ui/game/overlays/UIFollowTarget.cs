using System.Numerics;
using Client.Core;
using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

/// <summary>Keeps a UI object at the screen position of a world object, and destroys it after that object is gone.</summary>
public partial class UIFollowTarget : ScriptBehaviour
{
    /// <summary>Its Z while the target is behind the camera.</summary>
    const float OutOfSight = -100000;

    /// <summary>From the game camera's world space to the UI camera's; computed once per frame for followers with the same cameras.</summary>
    static Matrix4x4 mx;
    static (int Frame, Camera? Game, Camera? Screen) computedFor;

    /// <summary>A component that starts without one disables itself: set Enabled to true after the target.</summary>
    public Transform? target { get => followed?.Current; set => followed = FollowedTransform.Of(value); }
    /// <summary>Defaults to the scene's main camera.</summary>
    public Camera? gameCamera;
    /// <summary>Defaults to the window manager's camera.</summary>
    public Camera? uiCamera;
    /// <summary>For how many seconds it outlives its target.</summary>
    public float delayTime;

    /// <summary>Scripts may set it; it has no effect.</summary>
    public bool disableIfInvisible = true;
    /// <summary>Scripts may set it; it has no effect.</summary>
    public string hudResname = "";

    FollowedTransform? followed;
    /// <summary>When the target was first missing.</summary>
    float deleteTime = -1;

    /// <summary>
    /// Keeps a UI object at the place of a world object on the screen. For a widget this is <see cref="UIWidget.SetFollowTarget"/>; any
    /// other object gets this component.
    /// </summary>
    /// <param name="src">The UI object.</param>
    /// <param name="tar">The world object. Null changes nothing, unlike with <see cref="UIWidget.SetFollowTarget"/>.</param>
    public static void Create(Transform? src, Transform? tar)
    {
        if (src == null || tar == null) return;
        if (src.Get<UIWidget>() is { } widget) widget.SetFollowTarget(tar, false);
        else
        {
            var follower = src.GameObject.GetOrAdd<UIFollowTarget>();
            follower.target = tar;
            // One that has started without a target is disabled.
            follower.Enabled = true;
        }
    }

    /// <inheritdoc cref="Create(Transform, Transform)"/>
    /// <param name="threeDMode">As with <see cref="UIWidget.SetFollowTarget"/>; only for widgets.</param>
    public static void Create(Transform? src, Transform? tar, bool threeDMode)
    {
        Create(src, tar);
        if (src != null && tar != null && src.Get<UIWidget>() is { } widget) widget.threeDMode = threeDMode;
    }

    public void SetGameCamera(Camera? camera) => gameCamera = camera;
    /// <summary>Ends the following, and destroys the UI object after <see cref="delayTime"/>.</summary>
    public void clearTarget() => target = null;

    protected override void OnStart()
    {
        // A destroyed target is not an error: the follower expires after its usual delay.
        if (followed is null)
        {
            JLog.LogError("Expected to have 'target' set to a valid transform");
            Enabled = false;
            return;
        }
        if (gameCamera == null) gameCamera = Camera.Main;
        OnUpdate();
        computedFor = default; // the cameras have not moved yet in this frame
    }

    protected override void OnUpdate()
    {
        if (target.OrNull() is not { } place)
        {
            OutliveTarget();
            return;
        }
        deleteTime = -1;
        if (uiCamera == null && GameUIManager.instance.OrNull()?.camera is { } ofWindows)
        {
            uiCamera = ofWindows;
            PentoTools.SetLayer(GameObject, uiCamera.GameObject.Layer);
        }
        if (gameCamera == null) gameCamera = Camera.Main;
        else if (uiCamera != null) Follow(gameCamera, uiCamera, place.SeenPosition);
    }

    void OutliveTarget()
    {
        if (deleteTime <= 0) deleteTime = Time.RealNow;
        else if (Time.RealNow - deleteTime > delayTime) Destroy(GameObject);
    }

    void Follow(Camera game, Camera screen, Vector3 place)
    {
        if (computedFor != (Time.Frame, game, screen))
        {
            computedFor = (Time.Frame, game, screen);
            Matrix4x4.Invert(screen.View * screen.Projection, out var fromScreen);
            mx = game.View * game.Projection * fromScreen;
        }
        var seen = Vector4.Transform(place, mx);
        var eye = game.Viewpoint;
        // An orthographic camera with a negative near plane also sees what is behind it.
        bool isBehind = Vector3.Dot(place - eye.Transform.Position, eye.Transform.Forward) < Math.Min(0, eye.Near);
        var pos = new Vector3(seen.X / seen.W, seen.Y / seen.W, isBehind ? OutOfSight : 0);
        // A point in the camera's own plane has no projection.
        if (!float.IsFinite(pos.X + pos.Y)) pos = new(0, 0, OutOfSight);
        if (Vector3.DistanceSquared(Transform.Position, pos) > 0.000001f) Transform.Position = pos;
    }
}
