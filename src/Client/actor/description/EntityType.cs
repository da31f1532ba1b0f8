namespace Client.Actor;

/// <summary>
/// The kind of entity that a model stands for. It chooses the model's bundle folder, cache times and layer: 13 for the main role, 14 for
/// other roles, pets, wings and sprites, 15 for monsters and mounts, 16 for NPCs, 17 for items and weapons, otherwise 0.
/// </summary>
public enum EntityType
{
    Invalid = -1,
    MainRole,
    OtherRole,
    NPC,
    Monster,
    AnimItem,
    Item,
    FX,
    Weapon,
    Mount,
    Pet,
    Wing,
    Sprite,
    Soldier,
    Unknown,
}
