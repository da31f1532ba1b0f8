using EbonEngine;

namespace Client.Actor;

/// <summary>Keeps the shared resources of each animation for as long as it has players.</summary>
sealed class SkelvoPlayerBehaviourManager
{
    readonly Dictionary<string, SkelvoPlayerResources> byGuid = [];

    /// <summary>Null when the texture data is damaged.</summary>
    public SkelvoPlayerResources? Register(SkelvoAnimation anim, Mesh mesh, Material mtrl, TextAsset textureRawData, SkelvoPlayerBehaviour player)
    {
        if (!byGuid.TryGetValue(anim.guid, out var resources))
        {
            if (SkelvoUtil.CreateTexture2D(textureRawData, anim) is not { } texture) return null;
            byGuid.Add(anim.guid, resources = new(anim, mesh, mtrl, texture));
        }
        resources.players.Add(player);
        return resources;
    }

    public void Unregister(SkelvoPlayerResources resources, SkelvoPlayerBehaviour player)
    {
        resources.players.RemoveAt(resources.players.IndexOf(player));
        if (resources.players.size > 0) return;
        byGuid.Remove(resources.anim.guid);
        resources.Destroy();
    }
}
