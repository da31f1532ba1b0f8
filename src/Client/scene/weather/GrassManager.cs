using System.Numerics;
using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.World;

/// <summary>Flowers that scripts place one by one and push by map cell. They outlive a scene until <see cref="ChangeNewScene"/>.</summary>
public sealed class GrassManager : Singleton<GrassManager>
{
    static GameObject? flowerRoot;

    readonly Dictionary<(int X, int Y), List<FlowersInfo>> flowers = [];
    Material? mMat;

    /// <summary>Removes all flowers. A change of scene keeps them otherwise.</summary>
    public void ChangeNewScene()
    {
        DestroyFlowers();
        EnsureRoot();
    }

    /// <summary>
    /// Puts a flower of random size near a world position, tilted for a 2D map. It belongs to the cell (x, -z), rounded half to even. The game
    /// needs the image "misc/textures/flowers.png".
    /// </summary>
    public void CreateGrass(Vector3 pos)
    {
        var mesh = FlowersInfo.CreateGrassMesh(GameRandom.Between(1.5f, 2), GameRandom.Between(1, 2.5f));
        var flower = new GameObject("zeph_flower", EnsureRoot());
        flower.Add<MeshFilter>().Mesh = mesh;
        flower.Add<MeshRenderer>().SharedMaterial = SharedMaterial();

        float aside = GameRandom.Between(-1, 1), up = GameRandom.Between(-1, 1);
        flower.Transform.Position = pos + new Vector3(aside, up, -up);
        flower.Transform.EulerAngles = new(60, 0, 0);
        flower.Transform.Rotate(Vector3.UnitY, GameRandom.Source.Next(-30, 30), Space.Own);

        var cell = ((int)MathF.Round(pos.X), (int)MathF.Round(-pos.Z));
        if (!flowers.TryGetValue(cell, out var neighbours)) flowers[cell] = neighbours = [];
        neighbours.Add(new(flower, mesh, realForces: -0.01f));
    }

    /// <summary>The flowers of a cell bend as far as the force and straighten again.</summary>
    /// <param name="force">1.2 is a breeze, 2.5 a push.</param>
    public void AddForce(int x, int y, float force)
    {
        if (!flowers.TryGetValue((x, y), out var pushed)) return;
        foreach (var flower in pushed) flower.targetForce = force;
    }

    /// <summary>The client calls this in each frame.</summary>
    public void Update()
    {
        foreach (var cell in flowers.Values)
            foreach (var flower in cell) flower.Update();
    }

    /// <summary>The client calls this at its end.</summary>
    public void OnDestroy()
    {
        DestroyFlowers();
        EngineObject.DestroyNow(flowerRoot);
    }

    void DestroyFlowers()
    {
        foreach (var cell in flowers.Values)
            foreach (var flower in cell) flower.Destroy();
        flowers.Clear();
    }

    static Transform EnsureRoot()
    {
        if (flowerRoot == null) flowerRoot = new GameObject("flower_root") { KeptAcrossScenes = true };
        return flowerRoot.Transform;
    }

    Material SharedMaterial() => mMat.OrNull() ?? (mMat = new Material(ShaderManager.Instance.FindShader("J/Scene/Flower"))
    {
        MainTexture = SyncResLoader.LoadTexture("textures/flowers.png"),
    });
}
