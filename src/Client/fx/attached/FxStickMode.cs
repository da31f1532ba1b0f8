using System.Numerics;

namespace Client.Fx;

/// <summary>Where on a model an effect appears, and whether it follows the model from then on.</summary>
public sealed class FxStickMode
{
    public enum TStickMode
    {
        Spawn, UserBone, UserBoneNoRotation, UserBoneFixedZeroRotation, Follow, FollowNoRotation, PartFollow, BoxColiderTop,
        SpawnNoPerspective, FollowNoRotationNoPerspective, UserBoneNoFixedLocalScale, FollowFixedLocalScale, SpawnNoRotation,
        FollowFixedRotaion, Unknown,
    }

    public TStickMode Mode = TStickMode.Unknown;
    public string BoneName = "";
    public Vector3 Offset;

    public void Set(TStickMode mode, string boneName, Vector3 offset)
    {
        Mode = mode;
        BoneName = boneName;
        Offset = offset;
    }

    /// <summary>Copies the other's values.</summary>
    public void Clone(FxStickMode other) => Set(other.Mode, other.BoneName, other.Offset);

    public void Reset() => Set(TStickMode.Unknown, "", Vector3.Zero);
}
