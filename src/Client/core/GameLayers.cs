using EbonEngine;

namespace Client.Core;

/// <summary>
/// The game's names for the engine's layers. Scenes store numbers, so the order never changes. Whoever makes an engine
/// for the game names them before the first scene.
/// </summary>
public static class GameLayers
{
    public static void SetNames() => Layers.SetNames(
        "Default", "", "", "", "Water", "UI", "", "",
        "UI_UP", "UI_DOWN", "UI_UP_2", "UI_DOWN_2", "Terrain", "User", "Player", "Monster",
        "NPC", "ItemObject", "Avatar", "Effect", "AttachEffect", "SceneEffect", "AirWall", "UI_3D",
        "Shadow_Only");
}
