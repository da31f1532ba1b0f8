namespace Client.Maps;

/// <summary>Constants of map files, and the bits of a cell's zone byte.</summary>
public static class SceneConfig
{
    /// <summary>"PAMS" in ASCII.</summary>
    public const uint WINCLIENT_SCENE_FILE = 0x534D4150;
    public const uint SCENE_FILE_VERSION = 11;

    public const byte ZONE_TYPE_NONE = 0;
    /// <summary>Not walkable.</summary>
    public const byte ZONE_TYPE_BLOCK = 1;
    public const byte ZONE_TYPE_WAY = 2;
    public const byte ZONE_TYPE_SAFE = 4;
    public const byte ZONE_TYPE_SHADOW = 8;
    /// <summary>Blocks only while obstruction areas are switched on.</summary>
    public const byte ZONE_TYPE_OBSTRUCTION = 16;
    public const byte ZONE_TYPE_FLY = 32;
    public const byte ZONE_TYPE_JUMP = 64;
    /// <summary>Water.</summary>
    public const byte ZONE_TYPE_SWIM = 128;
}
