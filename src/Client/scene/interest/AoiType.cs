namespace Client.World;

/// <summary>The kinds of entities in the area of interest. Scripts use the same numbers.</summary>
public enum AoiType
{
    MainRole = 1,
    NPC = 2,
    Door = 3,
    SceneEffect = 4,
    ScenePrefab = 5,
    AoiCount = 6,
    JumpPointEffect = 7,
    JiGuanMen = 8,
    UVScrollGrass = 9,
}
