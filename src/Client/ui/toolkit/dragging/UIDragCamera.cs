using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Forwards presses, drags and scrolling on this object to a <see cref="UIDraggableCamera"/>.</summary>
public sealed partial class UIDragCamera : ScriptBehaviour
{
    /// <summary>Defaults to the nearest one among the parents.</summary>
    [Stored] public UIDraggableCamera? draggableCamera;

    protected override void OnStart()
    {
        if (draggableCamera == null) draggableCamera = GameObject.GetInParents<UIDraggableCamera>();
    }

    void OnPress(bool isPressed) { if (Running && draggableCamera != null) draggableCamera.Press(isPressed); }
    void OnDrag(Vector2 delta) { if (Running && draggableCamera != null) draggableCamera.Drag(delta); }
    void OnScroll(float delta) { if (Running && draggableCamera != null) draggableCamera.Scroll(delta); }
}
