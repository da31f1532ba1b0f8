namespace EbonEngine;

[Flags]
public enum RigidbodyConstraints
{
    None = 0, PositionX = 2, PositionY = 4, PositionZ = 8, RotationX = 16, RotationY = 32, RotationZ = 64,
}

/// <summary>What an object's body would do. Nothing moves by itself here: scripts place all objects.</summary>
public sealed partial class Rigidbody : Component
{
    [Stored] public bool IsKinematic, UseGravity = true;
    [Stored] public RigidbodyConstraints Constraints;
}
