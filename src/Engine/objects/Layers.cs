namespace EbonEngine;

/// <summary>
/// Names of the 32 layers that scene objects lie on. A scene stores numbers, so who makes a scene and who runs it must
/// agree: the project's names stand here, for both.
/// </summary>
public static class Layers
{
    /// <summary>Unnamed layers are empty.</summary>
    public static IReadOnlyList<string> Names { get; } =
    [
        "Default", "TransparentFX", "Ignore Raycast", "", "Water", "UI", "", "",
        "UI_UP", "UI_DOWN", "UI_UP_2", "UI_DOWN_2", "Terrain", "User", "Player", "Monster",
        "NPC", "ItemObject", "Avatar", "Effect", "AttachEffect", "SceneEffect", "AirWall", "UI_3D",
        "Shadow_Only", "", "", "", "", "", "", "",
    ];

    /// <summary>The layer of that name, or -1.</summary>
    public static int Find(string name)
    {
        for (int i = 0; i < Names.Count; i++)
            if (name.Length > 0 && Names[i] == name) return i;
        return -1;
    }
}
