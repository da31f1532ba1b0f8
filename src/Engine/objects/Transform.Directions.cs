using System.Numerics;

namespace EbonEngine;

// Moves and turns start from the object's own place, even while it is lent another one's: see Transform.Place.cs.
partial class Transform
{
    /// <summary>Setting one of the three axes rotates the object so that the axis points in that direction.</summary>
    public Vector3 Forward { get => Vector3.Transform(Vector3.UnitZ, Rotation); set => Rotation = Angles.Looking(value); }
    /// <summary>
    /// Setting it forgets the heading. To keep that on a slope with the normal n, call
    /// <c>t:LookAt(t.Position + t.Forward - n * Vector3.Dot(t.Forward, n), n)</c>.
    /// </summary>
    public Vector3 Up { get => Vector3.Transform(Vector3.UnitY, Rotation); set => Rotation = Angles.Between(Vector3.UnitY, value); }
    public Vector3 Right { get => Vector3.Transform(Vector3.UnitX, Rotation); set => Rotation = Angles.Between(Vector3.UnitX, value); }

    /// <summary>Applies the rotation, the scale and the position.</summary>
    public Vector3 ToWorldPoint(Vector3 local) => Vector3.Transform(local, LocalToWorld);
    /// <summary>Undoes <see cref="ToWorldPoint"/>.</summary>
    public Vector3 ToLocalPoint(Vector3 world) => Vector3.Transform(world, WorldToLocal);
    /// <summary>Applies the rotation but not the scale.</summary>
    public Vector3 ToWorldDirection(Vector3 local) => Vector3.Transform(local, Rotation);
    /// <summary>Undoes <see cref="ToWorldDirection"/>.</summary>
    public Vector3 ToLocalDirection(Vector3 world) => Vector3.Transform(world, Quaternion.Conjugate(Rotation));
    /// <summary>Applies the rotation and the scale.</summary>
    public Vector3 ToWorldVector(Vector3 local) => Vector3.TransformNormal(local, LocalToWorld);
    /// <summary>Undoes <see cref="ToWorldVector"/>.</summary>
    public Vector3 ToLocalVector(Vector3 world) => Vector3.TransformNormal(world, WorldToLocal);

    /// <param name="space">The axes that it is measured along: the object's own (1, as by default) or the world's (0).</param>
    public void Translate(Vector3 distance, Space space = Space.Own) =>
        Position = OwnPosition + (space == Space.Own ? Vector3.Transform(distance, OwnRotation) : distance);

    /// <param name="degrees">Euler angles: about z, then x, then y.</param>
    /// <param name="space">The axes that it is measured along: the object's own (1, as by default) or the world's (0).</param>
    public void Rotate(Vector3 degrees, Space space = Space.Own) => Turn(Angles.FromEuler(degrees), space);
    /// <param name="axis">Of any length.</param>
    /// <param name="space">
    /// The axes that it is measured along: the object's own (1) or the world's (0). Without it, a script's axis is read as Euler angles.
    /// </param>
    public void Rotate(Vector3 axis, float degrees, Space space) => Turn(Angles.About(axis, degrees), space);

    void Turn(Quaternion turn, Space space)
    {
        if (space == Space.Own) LocalRotation = Quaternion.Normalize(localRotation * turn);
        else Rotation = Quaternion.Normalize(turn * OwnRotation);
    }

    /// <summary>
    /// Points +z at the point, in the world, with +y as far up as possible. Below a stretched or mirrored parent, what is drawn points
    /// elsewhere.
    /// </summary>
    public void LookAt(Vector3 point) => LookAt(point, Vector3.UnitY);
    /// <param name="up">The direction for +y, in place of the world's.</param>
    public void LookAt(Vector3 point, Vector3 up)
    {
        var position = OwnPosition;
        if (point != position) Rotation = Angles.Looking(point - position, up);
    }
}
