using EbonEngine;

namespace Client.Toolkit;

/// <summary>Sizes an orthographic camera to one unit per screen pixel, for a UI without a scaling root.</summary>
[Requires<Camera>]
public sealed partial class UIOrthoCamera : ScriptBehaviour
{
    Camera? mCam;

    protected override void OnStart()
    {
        mCam = GameObject.Get<Camera>()!;
        mCam.Orthographic = true;
    }

    protected override void OnUpdate()
    {
        float size = Screen.Height * mCam!.Viewport.W / 2 * Transform.LossyScale.Y;
        if (mCam.OrthographicSize != size) mCam.OrthographicSize = size;
    }
}
