namespace Client.GameUI;

/// <summary>The type of a counted resource, which decides its cache time and how it is released.</summary>
enum ResourceType
{
    Type_Atlas,
    /// <summary>An icon bundle.</summary>
    Type_Icon,
    /// <summary>One decoded icon.</summary>
    Type_Texture,
    /// <summary>An atlas with the frames of an effect.</summary>
    Type_Frame,
    /// <summary>A bundle of icons that are packed into an atlas at run time.</summary>
    Type_DynamicAtlas,
}
