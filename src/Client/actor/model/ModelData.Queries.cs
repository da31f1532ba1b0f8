using EbonEngine;

namespace Client.Actor;

// What other native code asks about the entity and its spawn.
partial class ModelData
{
    /// <summary>The spawn's current object, which may be the stand-in.</summary>
    internal GameObject? GetInstanceObjNoCheck() => ObjectSpawn?.GetObject();
    internal GameObject? GetCurrentGameObjectCopy() => ObjectSpawn?.GetCurrentGameObjectCopy();

    /// <param name="isRealRaw">Copies the template, so nothing is attached to it.</param>
    [HideFromLua]
    public GameObject? GetRawGameObjectCopy(out bool isRealRaw)
    {
        isRealRaw = false;
        return ObjectSpawn?.GetRawGameObjectCopy(out isRealRaw);
    }

    internal bool IsMainRole() => mEntityType == EntityType.MainRole;
    internal bool IsOtherRole() => mEntityType == EntityType.OtherRole;
    internal bool IsPlayer() => IsMainRole() || IsOtherRole();
    internal bool IsNpc() => mEntityType == EntityType.NPC;
    internal bool IsMonster() => mEntityType == EntityType.Monster;
    internal bool IsAnimItem() => mEntityType == EntityType.AnimItem;
    internal bool IsItem() => mEntityType == EntityType.Item;
    internal bool IsWeapon() => mEntityType == EntityType.Weapon;
    internal bool IsMount() => mEntityType == EntityType.Mount;
    internal bool IsPet() => mEntityType == EntityType.Pet;
    internal bool IsWing() => mEntityType == EntityType.Wing;
    internal bool IsSprite() => mEntityType == EntityType.Sprite;
}
