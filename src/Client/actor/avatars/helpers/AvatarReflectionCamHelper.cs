using EbonEngine;

namespace Client.Actor;

/// <summary>Inverts face culling while its mirror camera renders. If the render fails in between, the engine restores the state.</summary>
public sealed partial class AvatarReflectionCamHelper : ScriptBehaviour
{
    bool oldCulling;

    protected override void OnBeforeRender()
    {
        oldCulling = Drawing.InvertCulling;
        Drawing.InvertCulling = !oldCulling;
    }

    protected override void OnAfterRender() => Drawing.InvertCulling = oldCulling;
}
