using EbonEngine;

namespace Client.Fx;

/// <summary>Where the effects of a cutscene actor find its skins.</summary>
static class ActorSkins
{
    /// <summary>The children that hold an actor's skins, unless one child is named like the actor.</summary>
    static readonly string[] partNames = ["b", "s", "t"];

    /// <summary>The renderers' own copies of their materials.</summary>
    public static Material?[] CopyMaterials(Transform actor)
    {
        var skins = actor.Find(actor.Name) is { } whole ? [whole] : Array.ConvertAll(partNames, name => actor.Find(name));
        return [.. skins.SelectMany(static skin => skin?.Get<SkinnedMeshRenderer>()?.Materials ?? [])];
    }
}
