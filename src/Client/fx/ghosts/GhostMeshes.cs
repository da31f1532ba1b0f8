using EbonEngine;

namespace Client.Fx;

/// <summary>
/// The meshes that afterimages share with their models. A model that changes clothes destroys its mesh here, and that takes effect when
/// the last afterimage in the old clothes has gone.
/// </summary>
static class GhostMeshes
{
    /// <summary>The number of renderers of afterimages for each mesh.</summary>
    static readonly Dictionary<Mesh, int> users = [];
    /// <summary>Those that their models no longer need.</summary>
    static readonly HashSet<Mesh> abandoned = [];

    public static void Share(Mesh mesh) => users[mesh] = users.GetValueOrDefault(mesh) + 1;

    public static void Return(Mesh mesh)
    {
        if (--users[mesh] > 0) return;
        users.Remove(mesh);
        if (abandoned.Remove(mesh)) EngineObject.Destroy(mesh);
    }

    public static void Destroy(Mesh mesh)
    {
        if (users.ContainsKey(mesh)) abandoned.Add(mesh);
        else EngineObject.Destroy(mesh);
    }
}
