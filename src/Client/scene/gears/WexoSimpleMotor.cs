using System.Numerics;
using EbonEngine;

namespace Client.World;

/// <summary>Moves its object at a constant speed, to a target or else along its own axes, and turns it.</summary>
public sealed partial class WexoSimpleMotor : ScriptBehaviour
{
    public delegate void MoveEndCallBack();

    /// <summary>Units per second.</summary>
    [Stored] public float speed = 1;
    /// <summary>Degrees per second about the object's own axes.</summary>
    [Stored] public float rotationSpeedx, rotationSpeedy, rotationSpeedz;
    [Stored] public Vector3 directionToMove;
    [Stored] public bool isRotating, isMove;

    public Vector3 targetToMoveTo { get; private set; }
    public bool isMovingToTarget { get; private set; }
    /// <summary>Called once when the target is reached.</summary>
    public MoveEndCallBack? onMoveEnd;
    /// <summary>Called before each step towards the target with the distance that it covers.</summary>
    internal Action<Vector3>? onStep;

    /// <summary>Fixed when the target is set; a free movement started meanwhile does not change it.</summary>
    Vector3 directionToTarget;

    public void SetSpeed(float speed) => this.speed = speed;

    public void SetMoveTarget(Vector3 target)
    {
        targetToMoveTo = target;
        isMovingToTarget = true;
        directionToMove = directionToTarget = Normalized(target - Transform.Position);
    }

    public void SetMoveSpeed(Vector3 direction)
    {
        directionToMove = Normalized(direction);
        isMove = true;
    }

    public void SetRotateSpeed(float x, float y, float z)
    {
        (rotationSpeedx, rotationSpeedy, rotationSpeedz) = (x, y, z);
        isRotating = true;
    }

    public void StopMoveTo() => isMovingToTarget = false;
    public void StopMove() => isMove = false;
    public void StopRotate() => isRotating = false;

    protected override void OnUpdate()
    {
        float step = speed * Time.Delta;
        if (isMovingToTarget) StepToTarget(step);
        else if (isMove) Transform.Translate(directionToMove * step);
        if (isRotating) Transform.Rotate(new Vector3(rotationSpeedx, rotationSpeedy, rotationSpeedz) * Time.Delta);
    }

    void StepToTarget(float step)
    {
        var before = Transform.Position;
        // Measured along the direction of travel: an object that rounding has moved off the line must not overshoot its target.
        bool arrives = Vector3.Dot(targetToMoveTo - before, directionToTarget) <= step;
        var next = arrives ? targetToMoveTo : before + directionToTarget * step;
        isMovingToTarget = !arrives;
        onStep?.Invoke(next - before);
        Transform.Position = next;
        if (arrives) onMoveEnd?.Invoke();
    }

    static Vector3 Normalized(Vector3 vector) => vector.LengthSquared() > 0 ? Vector3.Normalize(vector) : Vector3.Zero;
}
