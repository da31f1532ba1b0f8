using EbonEngine;

namespace Client.Core;

/// <summary>
/// The game's names for the engine's layers. Scenes store layer indices, so the order must never change. Set the names before the
/// first scene loads.
/// </summary>
public static class GameLayers
{
    public static void SetNames() => Layers.SetNames(
        "Default", "", "", "", "Water", "UI", "", "",
        "UI_UP", "UI_DOWN", "UI_UP_2", "UI_DOWN_2", "Terrain", "User", "Player", "Monster",
        "NPC", "ItemObject", "Avatar", "Effect", "AttachEffect", "SceneEffect", "AirWall", "UI_3D",
        "Shadow_Only");
}
