using Client.Core;
using EbonEngine;

namespace Client.Actor;

/// <summary>What happens to a scene object that its model no longer uses.</summary>
static class ModelObjects
{
    /// <summary>The object is destroyed at the end of the frame, but from now on it is not hit by raycasts or attached to another model.</summary>
    public static void Destroy(GameObject go)
    {
        MeshCombiner.DestroyCombinedMesh(go, MultiSkinObjectSpawn.ChangeElemetMeshName);
        go.Active = false;
        go.Transform.SetParent(null);
        EngineObject.Destroy(go);
    }

    /// <summary>Moves what was attached to an object, such as effects and the ground shadow, to the new object with the same placement.</summary>
    public static void GraftOldObjectChild(GameObject from, Transform[] builtIn, GameObject to)
    {
        foreach (var child in from.Transform.Children.ToArray())
        {
            bool isBone = child.Name.StartsWith("Bip_", StringComparison.OrdinalIgnoreCase) || CommonConst.ModelBindBone.Contains(child.Name);
            if (!isBone && !builtIn.Contains(child)) child.SetParent(to.Transform, keepWorld: false);
        }
    }
}
