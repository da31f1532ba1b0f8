using System.Numerics;
using EbonEngine;

namespace Client.Actor;

// What other native code asks about the entity and its spawn.
partial class ModelData
{
    /// <param name="isRealRaw">Copies the template, so the copy has nothing attached to it and none of the changes made to the model.</param>
    [HideFromLua]
    public GameObject? GetRawGameObjectCopy(out bool isRealRaw)
    {
        isRealRaw = ObjectSpawn is { HasOwnLook: false } && IsInstanceObjValid();
        return isRealRaw ? ObjectSpawn!.mTemplateFactory!.Produce() : GetCurrentGameObjectCopy();
    }

    internal GameObject? GetCurrentGameObjectCopy()
    {
        if (GetInstanceObj()?.Clone() is not { } copy) return null;
        copy.Transform.Rotation = Quaternion.Identity;
        ModelAccessories.RemoveFrom(copy);
        return copy;
    }

    internal bool IsMainRole() => who.EntityType == EntityType.MainRole;
    internal bool IsOtherRole() => who.EntityType == EntityType.OtherRole;
    internal bool IsPlayer() => IsMainRole() || IsOtherRole();
    internal bool IsNpc() => who.EntityType == EntityType.NPC;
    internal bool IsMonster() => who.EntityType == EntityType.Monster;
    internal bool IsAnimItem() => who.EntityType == EntityType.AnimItem;
    internal bool IsItem() => who.EntityType == EntityType.Item;
    internal bool IsWeapon() => who.EntityType == EntityType.Weapon;
    internal bool IsMount() => who.EntityType == EntityType.Mount;
    internal bool IsPet() => who.EntityType == EntityType.Pet;
    internal bool IsWing() => who.EntityType == EntityType.Wing;
    internal bool IsSprite() => who.EntityType == EntityType.Sprite;
}
