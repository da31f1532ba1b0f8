using System.Numerics;
using EbonEngine;

namespace Client.World;

/// <summary>
/// Keeps its object turned towards the main camera, about the vertical axis only. Its z axis points to the camera, but quads, cards and texts
/// face -z: turn them by 180 degrees on a child of the object.
/// </summary>
public sealed partial class CameraFacingBillboard : ScriptBehaviour
{
    /// <summary>The main camera from the first frame on. A script may set another afterwards.</summary>
    public Camera? cameraToLookAt;
    /// <summary>From the last update: the camera's height above the object, and the point that the object looked at.</summary>
    public Vector3 pos, rotate_pos;

    protected override void OnStart() => cameraToLookAt = Camera.Main;

    protected override void OnUpdate()
    {
        if (cameraToLookAt == null)
        {
            cameraToLookAt = Camera.Main;
            return;
        }
        var camera = cameraToLookAt.Viewpoint.Transform.Position;
        float height = Transform.Position.Y;
        pos = new(0, camera.Y - height, 0);
        rotate_pos = camera with { Y = height };
        Transform.LookAt(rotate_pos);
    }
}
