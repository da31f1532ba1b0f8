/*
 * Gives each skinned mesh found at start a box collider if it lacks one, then, while mouse button
 * 0 is held, casts a ray through the pointer every frame and turns the object it hits, or that
 * object's parent if it has one.
 */
using System.Numerics;
using EbonEngine;

namespace Client.Diag;

/// <summary>For test scenes: dragging across a model turns it, one degree per pixel.</summary>
sealed partial class DragModelUIEventListener : ScriptBehaviour
{
    Vector2 oldMousePos;
    bool isPressed;

    protected override void OnStart()
    {
        foreach (var skin in GameObject.FindAll<SkinnedMeshRenderer>())
        {
            if (skin.Get<BoxCollider>() != null) continue;
            var box = skin.GameObject.Add<BoxCollider>();
            box.FitToRenderer();
            box.Size *= new Vector3(1, 2, 1);
        }
    }

    protected override void OnUpdate()
    {
        // The frame of the press only records the position, so a turn measures one frame's
        // movement: from x 100 to 110 gives -10 degrees.
        if (Input.GetMouseButtonUp(0)) isPressed = false;
        else if (Input.GetMouseButtonDown(0)) isPressed = true;
        else if (isPressed) Turn(oldMousePos.X - Input.MousePosition.X);
        oldMousePos = Input.MousePosition;
    }

    static void Turn(float degrees)
    {
        if (Camera.Main is not { } camera || !Physics.Raycast(camera.ScreenToRay(new(Input.MousePosition, 0)), out var hit)) return;
        var touched = hit.GameObject.Transform;
        (touched.Parent ?? touched).Rotate(Vector3.UnitY, degrees, Space.World);
    }
}
