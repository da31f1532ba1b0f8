using EbonEngine;

namespace Client.Render;

/// <summary>The model that a character shadow follows.</summary>
public interface IShadowCaster
{
    /// <summary>The object that stands on the ground: the mount's while the character rides, else its own. Null without one.</summary>
    GameObject? GetRootObj();
    /// <summary>A pooled model has another one for each entity.</summary>
    int GetId() => 0;
}
