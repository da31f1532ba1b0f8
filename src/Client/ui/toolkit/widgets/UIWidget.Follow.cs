using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Following a world object: either at its screen position, or as a billboard in the world that keeps a constant size on the screen.
/// </summary>
partial class UIWidget
{
    /// <summary>The height of a billboard widget, as a fraction of the screen height.</summary>
    public static float sizeofThreeDElement = 0.5f;
    /// <summary>The off-screen position of widgets whose target is behind the camera.</summary>
    internal static readonly Vector3 vecMax = new(-10000);

    static Camera? mGameCamera, mUICamera;

    internal bool threeDMode;
    bool enableFollow;
    FollowedTransform? mFollowTarget;

    /// <summary>
    /// Keeps the widget at the place of a world object, or of a model's bone. Null ends that, and so does the target's destruction; the widget
    /// then stays where it is.
    /// </summary>
    /// <param name="threeMode">
    /// False puts it at the object's position on the screen. True puts it into the world, facing the camera,
    /// <see cref="sizeofThreeDElement"/> high: that needs an HDRHelper on the main camera, and a panel for the widget alone. Afterwards, set its
    /// position, angles and scale again.
    /// </param>
    public void SetFollowTarget(Transform? t, bool threeMode)
    {
        mFollowTarget = FollowedTransform.Of(t);
        enableFollow = t != null;
        threeDMode = threeMode;
    }

    void UpdateFollowTarget()
    {
        if (mFollowTarget?.Current.OrNull() is not { } target)
        {
            enableFollow = false;
            return;
        }
        if (WorldCamera is not { } game) return;
        if (threeDMode) FollowAsBillboard(game, target.SeenPosition);
        else if (ScreenCamera is { } screen) FollowOnScreen(game, screen, target.SeenPosition);
    }

    /// <summary>The main camera, or the last one while there is none.</summary>
    static Camera? WorldCamera => mGameCamera = Camera.Main ?? mGameCamera.OrNull();
    Camera? ScreenCamera => mUICamera != null ? mUICamera : mUICamera = root?.camera;

    void FollowAsBillboard(Camera game, Vector3 target)
    {
        cachedTransform.Position = target;
        cachedTransform.Rotation = game.Viewpoint.Transform.Rotation;
        var foot = game.WorldToScreen(target);
        var head = foot with { Y = foot.Y + Screen.Height * sizeofThreeDElement };
        cachedTransform.LocalScale = new(Vector3.Distance(game.ScreenToWorld(foot), game.ScreenToWorld(head)));
        if (panel != null) panel.is3DHudFollow = true;
    }

    void FollowOnScreen(Camera game, Camera screen, Vector3 target)
    {
        var place = game.WorldToScreen(target);
        cachedTransform.Position = screen.ScreenToWorld(place.Z < 0 ? vecMax : place with { Z = 0 });
    }
}
