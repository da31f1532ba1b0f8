using System.Numerics;

namespace EbonEngine;

/// <summary>What a camera sees from its place, and where on its target.</summary>
partial struct ViewSettings()
{
    [Stored] public float Near = 0.3f, Far = 1000, FieldOfView = 60, OrthographicSize = 5;
    [Stored] public bool Orthographic;
    [Stored] public int LayerMask = -1;
    [Stored] public Color Background;
    [Stored] public Vector4 Viewport = new(0, 0, 1, 1);
    [Stored] public float ownAspect;

    /// <summary>Without a mask or a background of its own, a shot has those of the camera that shows it.</summary>
    public readonly ViewSettings ShownBy(in ViewSettings viewer) => this with
    {
        LayerMask = LayerMask == -1 ? viewer.LayerMask : LayerMask,
        Background = Background == default ? viewer.Background : Background,
    };
}
