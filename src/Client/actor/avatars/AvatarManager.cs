using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Actor;

/// <summary>
/// Owns the UI avatars, and gives each of them one of ten slots: world positions far from the playing area. Avatars outlive their windows
/// and a change of scene: scripts destroy them.
/// </summary>
public sealed class AvatarManager : Singleton<AvatarManager>
{
    const int SlotCount = 10;

    readonly List<MyAvatar> mAvatarList = [];
    static Vector3 firstPos => new(CommonConst.AvatarStartXPos, CommonConst.AvatarStartYPos, 0);
    static Vector3 deltaPos => new(CommonConst.AvatarDeltaPos, 0, 0);
    /// <summary>The slot at which the next search starts.</summary>
    int curIndex;

    /// <summary>
    /// Moves the model to a slot, which an eleventh avatar shares with another, and starts rendering it. <see cref="MyAvatar.SetUiSprite"/> and
    /// <see cref="MyAvatar.CreateAvatarPreview"/> then show it. The model faces the camera when its world angles are 0, 0, 0. Null while the
    /// model's real object has not arrived.
    /// </summary>
    /// <param name="width">The sprite's width in UI units; the height likewise.</param>
    /// <param name="orsize">
    /// 0.5 shows a height of 3 units, and 1 shows 6. With a 3D camera it is a third of the field of view in degrees, such as 10. The lower half
    /// of the picture is below the model's feet, until <see cref="MyAvatar.SetCameraPosition"/> raises the camera.
    /// </param>
    /// <param name="use3DCamera">Shows the model in perspective.</param>
    /// <param name="useHDR">Only stored, for <see cref="MyAvatar.IsUseHDR"/>.</param>
    /// <param name="scale">Scales the resolution of the render texture; 1 by default.</param>
    public MyAvatar? CreateAvatar(ModelData? entity, int width, int height, float orsize, bool use3DCamera, bool useHDR = false, float scale = 1)
    {
        if (!SystemInfo.SupportsRendering(TextureFormat.Rgba32))
        {
            JLog.LogWarningOrError("AvatarManager : RenderTextureFormat.ARGB32 is not supported on this platform! Not support Create Avatar.");
            return null;
        }
        if (entity?.GetInstanceObj() is null) return null;
        var avatar = new MyAvatar(entity, GetCreatePos(), width, height, orsize, use3DCamera, useHDR, scale) { positionIndex = curIndex };
        mAvatarList.Add(avatar);
        return avatar;
    }

    /// <summary>The model stays with the script. Does nothing for an avatar that is not in the list.</summary>
    public void DestroyAvatar(MyAvatar? avatar)
    {
        if (avatar is not null && mAvatarList.Remove(avatar)) avatar.Destroy(needRemoveFromList: false);
    }

    /// <summary>Destroys all avatars. The models stay with the scripts.</summary>
    public void Clear()
    {
        foreach (var avatar in mAvatarList.ToArray()) DestroyAvatar(avatar);
    }

    internal void OnLateUpdate()
    {
        foreach (var avatar in mAvatarList) avatar.OnLateUpdate();
    }

    internal void RemoveFromList(MyAvatar avatar) => mAvatarList.Remove(avatar);

    /// <summary>Moves <see cref="curIndex"/> to the next free slot. When all are taken, the slot is shared.</summary>
    Vector3 GetCreatePos()
    {
        int tried = 0;
        for (; tried < SlotCount && IsTaken(curIndex); tried++) curIndex = (curIndex + 1) % SlotCount;
        if (tried == SlotCount) JLog.LogError("avatar count > 10,please check avatar leak!!!");
        return firstPos + deltaPos * curIndex;
    }

    bool IsTaken(int slot) => mAvatarList.Exists(avatar => avatar.positionIndex == slot);
}
