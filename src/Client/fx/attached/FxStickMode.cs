using System.Numerics;

namespace Client.Fx;

/// <summary>Where on a model an effect appears, and whether it follows the model from then on.</summary>
public sealed class FxStickMode
{
    /// <summary>
    /// 0 stays where the model is now, 4 follows it, 5 follows it without turning, and 7 is 4 above its collider. 1 is on a bone, 2 is there
    /// without turning, and 3 without a turn of its own. 6 follows for a time. 8 and 9 are 0 and 5 without the tilt of 2D maps, 12 and 13
    /// without the model's heading. 4 and 10 (on a bone) keep their size on a scaled model; 11 and 1 grow with it. 14 is refused.
    /// </summary>
    public enum TStickMode
    {
        Spawn, UserBone, UserBoneNoRotation, UserBoneFixedZeroRotation, Follow, FollowNoRotation, PartFollow, BoxColiderTop,
        SpawnNoPerspective, FollowNoRotationNoPerspective, UserBoneNoFixedLocalScale, FollowFixedLocalScale, SpawnNoRotation,
        FollowFixedRotaion, Unknown,
    }

    public TStickMode Mode = TStickMode.Unknown;
    public string BoneName = "";
    public Vector3 Offset;

    /// <param name="boneName">Only for modes on a bone; "" for others.</param>
    /// <param name="offset">From the bone or the model, along its axes if the effect turns with it.</param>
    public void Set(TStickMode mode, string boneName, Vector3 offset)
    {
        Mode = mode;
        BoneName = boneName;
        Offset = offset;
    }

    /// <summary>Copies the other's values.</summary>
    public void Clone(FxStickMode other) => Set(other.Mode, other.BoneName, other.Offset);

    /// <summary>Returns to mode 14, with which no effect can be attached.</summary>
    public void Reset() => Set(TStickMode.Unknown, "", Vector3.Zero);
}
