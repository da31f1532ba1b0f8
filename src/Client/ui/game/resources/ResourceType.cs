namespace Client.GameUI;

/// <summary>The type of a counted resource, which decides its cache time and how it is released.</summary>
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
