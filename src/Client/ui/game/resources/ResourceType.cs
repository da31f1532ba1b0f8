namespace Client.GameUI;

/// <summary>What a counted resource is. Each is kept for a time of its own when nothing shows it.</summary>
enum ResourceType
{
    Type_Atlas,
    /// <summary>A bundle of icons.</summary>
    Type_Icon,
    /// <summary>One icon out of such a bundle.</summary>
    Type_Texture,
    /// <summary>An atlas with the frames of an effect.</summary>
    Type_Frame,
    /// <summary>A bundle of icons that are packed into one texture while the game runs.</summary>
    Type_DynamicAtlas,
}
