using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Fits a camera's viewport between two corner objects that another camera sees, such as a frame in the UI.</summary>
[Requires<Camera>]
public sealed partial class UIViewport : ScriptBehaviour
{
    /// <summary>The camera that sees the corners; defaults to the main camera.</summary>
    [Stored] public Camera? sourceCamera;
    [Stored] public Transform? topLeft, bottomRight;
    /// <summary>The orthographic size at full screen height.</summary>
    [Stored] public float fullSize = 1;

    Camera? mCam;
    /// <summary>The viewport that the camera got last.</summary>
    Vector4 given;

    protected override void OnStart()
    {
        mCam = GameObject.Get<Camera>();
        if (sourceCamera == null) sourceCamera = Camera.Main;
    }

    protected override void OnLateUpdate()
    {
        if (mCam == null) return;
        if (topLeft is not null && topLeft == null)
        {
            // The window has been destroyed. Its picture goes too, unless the camera shows something else by now.
            if (mCam.Viewport == given) mCam.Enabled = false;
            topLeft = null;
        }
        if (sourceCamera == null || topLeft == null || bottomRight == null) return;
        if (!topLeft.GameObject.ActiveInHierarchy)
        {
            mCam.Enabled = false;
            return;
        }
        var upper = sourceCamera.WorldToScreen(topLeft.Position);
        var lower = sourceCamera.WorldToScreen(bottomRight.Position);
        float width = (upper.X - lower.X) / -Screen.Width, height = (upper.Y - lower.Y) / Screen.Height;
        given = mCam.Viewport = new(upper.X / Screen.Width, lower.Y / Screen.Height, width, height);
        if (mCam.Orthographic) mCam.OrthographicSize = fullSize * height;
        mCam.Enabled = width > 0 && height > 0;
    }
}
