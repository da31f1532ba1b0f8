using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Following an object of the game's world: flat, at its place on the screen, or as a thing in the world that faces the
/// game's camera and keeps its height on the screen.
/// </summary>
partial class UIWidget
{
    /// <summary>The height of a widget in the world, as a part of the screen's.</summary>
    public static float sizeofThreeDElement = 0.5f;
    /// <summary>Where widgets wait whose target is behind the camera.</summary>
    internal static readonly Vector3 vecMax = new(-10000);

    static Camera? mGameCamera, mUICamera;

    internal bool threeDMode;
    bool enableFollow;
    Transform? mFollowTarget;

    public void SetFollowTarget(Transform? t, bool threeMode)
    {
        mFollowTarget = t;
        enableFollow = t != null;
        threeDMode = threeMode;
    }

    void UpdateFollowTarget()
    {
        if (mFollowTarget == null)
        {
            enableFollow = false;
            return;
        }
        if (WorldCamera is not { } game) return;
        if (threeDMode) StandInWorld(game, mFollowTarget.Position);
        else if (ScreenCamera is { } screen) StandOnScreen(game, screen, mFollowTarget.Position);
    }

    static Camera? WorldCamera => mGameCamera != null ? mGameCamera : mGameCamera = Camera.Main;
    Camera? ScreenCamera => mUICamera != null ? mUICamera : mUICamera = root?.camera;

    void StandInWorld(Camera game, Vector3 target)
    {
        cachedTransform.Position = target;
        cachedTransform.Rotation = game.Transform.Rotation;
        var foot = game.WorldToScreen(target);
        var head = foot with { Y = foot.Y + Screen.Height * sizeofThreeDElement };
        cachedTransform.LocalScale = new(Vector3.Distance(game.ScreenToWorld(foot), game.ScreenToWorld(head)));
        if (panel != null) panel.is3DHudFollow = true;
    }

    void StandOnScreen(Camera game, Camera screen, Vector3 target)
    {
        var place = game.WorldToScreen(target);
        cachedTransform.Position = screen.ScreenToWorld(place.Z < 0 ? vecMax : place with { Z = 0 });
    }
}
