using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>On something that the player touches: hands drags to a camera, which moves the other way.</summary>
public sealed partial class UIDragCamera : ScriptBehaviour
{
    /// <summary>Without it, the nearest one above.</summary>
    [Stored] public UIDraggableCamera? draggableCamera;

    protected override void OnStart()
    {
        if (draggableCamera == null) draggableCamera = GameObject.GetInParents<UIDraggableCamera>();
    }

    void OnPress(bool isPressed) { if (Running && draggableCamera != null) draggableCamera.Press(isPressed); }
    void OnDrag(Vector2 delta) { if (Running && draggableCamera != null) draggableCamera.Drag(delta); }
    void OnScroll(float delta) { if (Running && draggableCamera != null) draggableCamera.Scroll(delta); }
}
