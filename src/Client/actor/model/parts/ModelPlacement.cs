using System.Numerics;
using Client.Core;
using Client.Instances;
using EbonEngine;

namespace Client.Actor;

/// <summary>
/// A model's position, scale and heading. They outlive its scene objects; a rider moves and turns its mount. <see cref="Position"/> is where
/// the model belongs: a script or a lift has put it there. A story or another model may carry its object away from there, which only
/// <see cref="ShownPosition"/> tells, and the object returns when they let go of it.
/// </summary>
sealed class ModelPlacement(ModelData model)
{
    const float DefaultTurnSpeed = 15, NoTurn = 0.001f, Rounding = 0.01f;

    /// <param name="Place">Relative to the lift.</param>
    readonly record struct Ground(Transform Lift, Vector3 Place);

    /// <summary>Null until a script has given it one.</summary>
    Vector3? mPosition;
    /// <summary>The lift that has carried the model to its position; null when something else has set that.</summary>
    Ground? ground;
    float mDynScale = 1;
    Vector3 mOriginScale = Vector3.One;

    // Degrees: the heading, and the signed turn that is still to do.
    float mOrg, mRoAngle;

    /// <summary>What the model has done to its object's rotation.</summary>
    /// <param name="Heading">By how many degrees it has turned the object to the heading; a rider's, by how many he has turned on his mount.</param>
    /// <param name="Upright">After a dismount, the rotation as the mount was turned, with any tilt that scripts gave that; otherwise null.</param>
    readonly record struct Turns(float Heading, Quaternion? Upright);

    Turns turns;
    /// <summary>The object's rotation after them.</summary>
    (Quaternion Local, Quaternion World) turnedRotation;

    /// <summary>Nothing is left of them when a script has set the angles of the object's transform.</summary>
    Turns ObjectTurns
    {
        get
        {
            if (model.GetTransform() is not { } own) return default;
            return IsSame(own.LocalRotation, turnedRotation.Local) || IsSame(Rotation, turnedRotation.World) ? turns : default;

            // Those of bones are not exactly normalized.
            static bool IsSame(Quaternion one, Quaternion other) =>
                MathF.Abs(Quaternion.Dot(Quaternion.Normalize(one), Quaternion.Normalize(other))) > 0.999999f;
        }
        set
        {
            turns = value;
            if (model.GetTransform() is { } own) turnedRotation = (own.LocalRotation, Rotation);
        }
    }

    /// <summary>While a story has the object: the world rotation that the game gives it meanwhile.</summary>
    Quaternion? gameRotation;
    /// <summary>A story has moved or turned the object, and will return it. False once a script has taken it out.</summary>
    public bool IsLentToStory => gameRotation is not null && IsInStory;
    /// <summary>The object stands in a story that has begun, which need not have moved it.</summary>
    public bool IsInStory => ModelDressing.isInStory(model.GetTransform(), false);

    public Vector3 Position => mPosition ?? default;
    /// <summary>Where the object is, or the mount below it.</summary>
    public Vector3 ShownPosition => model.Mounts.MountBelow?.Placement.ShownPosition ?? model.GetTransform()?.SeenPosition ?? Position;
    /// <summary>Degrees per frame.</summary>
    public float TurnSpeed { get; set; } = DefaultTurnSpeed;

    bool IsTurning => MathF.Abs(mRoAngle) > NoTurn;
    /// <summary>The real object's transform; null for the stand-in.</summary>
    Transform? Own => model.GetInstanceObj()?.Transform;
    /// <summary>The placement of the object that turning rotates: a rider's mount, except in the turns of <see cref="TurnsByHimself"/>.</summary>
    public ModelPlacement TurnTarget => (model.Mounts.Mount ?? model).Placement;

    // Position and scale

    /// <summary>Scripts may set the same position in every frame: that takes nobody off a lift.</summary>
    public void SetPosition(Vector3 position) => SetPosition(position, position == Position ? ground : null);

    void SetPosition(Vector3 position, Ground? on, bool evenInStory = true)
    {
        mPosition = position;
        ground = on;
        if (model.Mounts.Mount is { } mount) mount.Placement.SetPosition(position, on, evenInStory);
        else if (evenInStory || !IsInStory) model.GetInstance().Pos = position;
        model.Accessories.HeadLight.Follow(position);
    }

    /// <summary>
    /// Call before a lift moves by this distance below the model. One that a story or another model has carried away stays there, and will
    /// return to its place on the lift.
    /// </summary>
    public void MoveWith(Transform lift, Vector3 distance)
    {
        var given = (model.Mounts.MountBelow ?? model).Placement.Position;
        if (Vector3.Distance(given, ShownPosition) < Rounding) SetPosition(given + distance, new(lift, given - lift.Position));
    }

    /// <summary>Puts the object where the model belongs, after something has carried it; an actor and his mount when their story ends.</summary>
    public void ReturnToPosition() =>
        SetPosition(ground is { Lift: var lift, Place: var place } && lift != null ? lift.Position + place : Position, ground,
            evenInStory: !IsLentToStory && !TurnTarget.IsLentToStory);

    /// <summary>
    /// Places and turns an object that has arrived, which no story has yet. It stays out of sight until the model has been given a position.
    /// </summary>
    public void PlaceNewObject()
    {
        gameRotation = null;
        bool rides = model.Mounts.Mount is not null;
        ObjectTurns = rides ? turns : default;
        if (!rides) TurnObject(this, mOrg);
        ApplyPosition();
    }

    /// <summary>The position of a model on another one is that one's, which may have gone on.</summary>
    void ApplyPosition()
    {
        if (model.Mounts.Mount is { } mount) mount.Placement.ApplyPosition();
        else if (mPosition is not null && !model.Mounts.HasHost) ReturnToPosition();
    }

    public void SetLocalPosition(Vector3 position)
    {
        if (Own is { Parent: not null } own) own.LocalPosition = position;
    }

    public void SetScale(float scale)
    {
        if (!(scale > 0))
        {
            JLog.LogWarning("SetScale:Scale can't be negative");
            return;
        }
        mDynScale = scale;
        RefreshFinalScale();
    }

    public void SetOriginalScale(Vector3 scale)
    {
        mOriginScale = scale;
        RefreshFinalScale();
    }

    public void RefreshFinalScale() => model.GetInstance().Scale = mOriginScale * mDynScale * model.Mounts.SeatScale;

    // Heading

    public void TurnTo(Vector3 direction)
    {
        if (HeadingOf(direction) is { } heading) TurnTo(heading);
    }

    /// <summary>The smooth turns of a rider on a flying mount are his own. Only when he turns at once, the mount does it.</summary>
    bool TurnsByHimself => model.Mounts.Mount is { Mounts.Flies: true };

    /// <summary>Starts a turn the short way round.</summary>
    public void TurnTo(float heading)
    {
        if (model.Mounts.Mount is { Placement: var mount })
        {
            // It may have turned by itself, or be doing so.
            if (!TurnsByHimself) mount.mRoAngle = 0;
            mOrg = mount.mOrg + ObjectTurns.Heading;
        }
        mRoAngle = heading - mOrg;
        mRoAngle -= 360 * MathF.Floor((mRoAngle + 180) / 360);
        if (float.IsNaN(mRoAngle)) mRoAngle = 0;
    }

    public void TurnAtOnce(Vector3 direction)
    {
        if (Own is null || HeadingOf(direction) is not { } heading) return;
        TurnTo(heading);
        TurnBy(mRoAngle, TurnTarget);
    }

    /// <summary>Converts a script's direction to a heading, which differs by 90 degrees. Null if the direction has no horizontal component.</summary>
    static float? HeadingOf(Vector3 direction)
    {
        var wanted = new Vector3(direction.Z, 0, -direction.X);
        return wanted.LengthSquared() > 1e-10f ? Angles.Looking(wanted).ToEuler().Y : null;
    }

    /// <summary>Advances the turn by one frame.</summary>
    public void Turn()
    {
        if (!IsTurning) return;
        float step = MathF.Abs(mRoAngle) <= TurnSpeed ? mRoAngle : MathF.CopySign(TurnSpeed, mRoAngle);
        TurnBy(step, TurnsByHimself ? this : TurnTarget);
    }

    void TurnBy(float step, ModelPlacement turned)
    {
        mOrg = (mOrg + step) % 360;
        mRoAngle -= step;
        if (turned != this) turned.mOrg = (turned.mOrg + step) % 360;
        TurnObject(turned, step);
    }

    /// <summary>
    /// Call it after a script has set the object's angles to ones without a heading, such as <c>Vector3.zero</c>: the model then looks along
    /// its own heading again. Otherwise <see cref="ModelData.SmoothDir(float)"/> ends at a wrong one.
    /// </summary>
    public void RefreshDir()
    {
        var turned = TurnTarget;
        if (turned != this) turned.mOrg = mOrg - ObjectTurns.Heading;
        TurnObject(turned, turned.mOrg - turned.ObjectTurns.Heading);
    }

    static void TurnObject(ModelPlacement turned, float angle)
    {
        turned.RotateObject(Vector3.UnitY, angle);
        turned.ObjectTurns = turned.ObjectTurns with { Heading = turned.ObjectTurns.Heading + angle };
    }

    /// <summary>For a mount: it looks where its new rider does, and ends a turn of its own.</summary>
    public void LookLike(ModelPlacement rider)
    {
        if (IsLentToStory) gameRotation = rider.Rotation;
        else model.GetInstance().Rotate = rider.Rotation;
        mOrg = rider.mOrg;
        mRoAngle = 0;
        ObjectTurns = rider.ObjectTurns;
        rider.ObjectTurns = default;
    }

    public void Rotate(Vector3 axis, float angle, Space space)
    {
        if (Own is not null) TurnTarget.RotateObject(axis, angle, space);
    }

    public void SetEulerAngles(Vector3 angles)
    {
        if (Own is not null) TurnTarget.SetObjectAngles(angles);
    }

    public void SetLocalEulerAngles(Vector3 angles)
    {
        if (Own is not { } own) return;
        own.LocalEulerAngles = angles;
        // The object will return to the model root. That is not turned, so local angles are world angles there.
        if (gameRotation is not null) gameRotation = Angles.FromEuler(angles);
        ObjectTurns = default;
    }

    /// <summary>Hangs the object elsewhere, where it looks as before.</summary>
    public void SetParent(Transform parent)
    {
        var kept = ObjectTurns;
        model.GetTransform()?.SetParent(parent);
        ObjectTurns = kept;
    }

    /// <summary>For a rider on his mount's bone, where he stays turned as he was.</summary>
    public void SitDown(Vector3 angles) => SetLocalRotation(Angles.FromEuler(angles) * Angles.About(Vector3.UnitY, ObjectTurns.Heading));

    /// <summary>For an object that has been turned to the heading already.</summary>
    public void SetLocalRotation(Quaternion rotation)
    {
        var kept = ObjectTurns;
        model.GetTransform()?.LocalRotation = rotation;
        ObjectTurns = kept;
    }

    /// <summary>For one who has dismounted: in the model's heading, with the tilt of the 2D view.</summary>
    public void StandUp(ModelPlacement mount)
    {
        var seen = mount.UprightRotation * Angles.About(Vector3.UnitY, ObjectTurns.Heading);
        SetObjectAngles(Vector3.Zero);
        TurnObject(this, mOrg);
        RotateObject(Vector3.UnitX, ModelData.AdjustAngleFor2D, Space.World);
        ObjectTurns = ObjectTurns with { Upright = seen };
    }

    /// <summary>How the object is turned in a portrait, in which nobody leans because he has dismounted.</summary>
    public Quaternion UprightRotation => ObjectTurns.Upright ?? Rotation;

    public void StandUpright()
    {
        var kept = ObjectTurns;
        if (kept.Upright is not { } upright) return;
        SetObjectAngles(upright.ToEuler());
        ObjectTurns = kept with { Upright = null };
    }

    void RotateObject(Vector3 axis, float angle, Space space = Space.Own)
    {
        if (model.GetTransform() is not { } own) return;
        var kept = ObjectTurns;
        var turn = Angles.About(axis, angle);
        own.Rotate(axis, angle, space);
        if (gameRotation is { } wanted) gameRotation = Turned(wanted);
        // A script that tilts one who has dismounted corrects his tilt itself.
        bool tilts = axis is not { X: 0, Z: 0 };
        ObjectTurns = kept with { Upright = kept.Upright is { } upright && !tilts ? Turned(upright) : null };

        Quaternion Turned(Quaternion rotation) => Quaternion.Normalize(space == Space.Own ? rotation * turn : turn * rotation);
    }

    void SetObjectAngles(Vector3 angles)
    {
        if (model.GetTransform() is not { } own) return;
        own.EulerAngles = angles;
        if (gameRotation is not null) gameRotation = own.Rotation;
        ObjectTurns = default;
    }

    /// <summary>The object's, without what a story has turned.</summary>
    public Quaternion Rotation => gameRotation ?? model.GetInstance().Rotate;

    /// <summary>Call before a story moves or turns the object.</summary>
    public void LendToStory()
    {
        var kept = ObjectTurns;
        gameRotation = Rotation;
        ObjectTurns = kept;
    }

    /// <summary>Puts the object where the game wants it by now, below the model root or on another model's bone.</summary>
    public void ReturnFromStory()
    {
        ModelHierarchyManager.Instance.AddToInstanceRoot(model.GetInstance().InstanceObject);
        model.GetInstance().Rotate = Rotation;
        gameRotation = null;
        RefreshFinalScale();
        ApplyPosition();
        model.Mounts.ReattachToHost();
    }

    public Vector3 Forward => Own?.Forward ?? default;
    public Vector3 Up => Own?.Up ?? default;
    public Vector3 Right => Own?.Right ?? default;

    /// <summary>The world angles of the model's own object once the turn is done, without the tilt about the world's x axis.</summary>
    public Vector3 WantedEulerAngles(float lessTilt)
    {
        if (Own is not { } own) return default;
        var rotation = IsTurning ? own.Rotation * Angles.About(Vector3.UnitY, mRoAngle) : own.Rotation;
        return (Angles.About(Vector3.UnitX, -lessTilt) * rotation).ToEuler();
    }
}
