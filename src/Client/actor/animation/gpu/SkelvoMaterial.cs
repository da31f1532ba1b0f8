using EbonEngine;

namespace Client.Actor;

/// <summary>The material that all players of an animation draw with in one of their states.</summary>
public sealed class SkelvoMaterial
{
    public Material? material;
    internal readonly SkelvoExecuteOncePerFrame executeOncePerFrame = new();

    public void Destroy()
    {
        EngineObject.Destroy(material);
        material = null;
    }
}
