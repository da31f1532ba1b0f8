namespace Client.Actor;

/// <summary>The kind of entity that a model stands for. It chooses the model's bundle folder, layer and cache times.</summary>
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
