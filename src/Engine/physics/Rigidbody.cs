namespace EbonEngine;

[Flags]
public enum RigidbodyConstraints
{
    None = 0, PositionX = 2, PositionY = 4, PositionZ = 8, RotationX = 16, RotationY = 32, RotationZ = 64,
}

/// <summary>Only stores settings for scripts: the engine simulates no dynamics.</summary>
public sealed partial class Rigidbody : Component
{
    [Stored] public bool IsKinematic, UseGravity = true;
    [Stored] public RigidbodyConstraints Constraints;
}
