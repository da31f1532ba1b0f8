using System.Numerics;

namespace Client.Fx;

/// <summary>Where on a model an effect appears, and whether it follows the model from then on.</summary>
public sealed class FxStickMode
{
    /// <summary>
    /// On the model: 4 follows it, 5 follows it without turning, 6 follows it for a time, 7 follows it above its collider, and 0 stays where
    /// the model is now. On a bone: 1 turns with it, 2 does not, and 3 is turned exactly as the bone is. 8 and 9 are 0 and 5 without the tilt
    /// of 2D maps, 12 and 13 are 0 and 5 without the model's heading. 1 and 11 have the scale of the model; 4 and 10, which is on a bone, have
    /// their own at first, and then grow and shrink with the model. 14 is refused.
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

    /// <summary>Returns to mode 14, with which no effect can be attached, without a bone or an offset.</summary>
    public void Reset() => Set(TStickMode.Unknown, "", Vector3.Zero);
}
