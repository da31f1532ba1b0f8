using System.Numerics;
using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.World;

/// <summary>One instance of a 2D map: its root object, with the tiles below "res", mask pieces below "mask" and components.</summary>
sealed class MapRoot(GameObject root)
{
    readonly Transform? masks = root.Transform.Find("mask");
    /// <summary>Filled as tiles are asked for, so that their names are built once.</summary>
    readonly Dictionary<(int Column, int Row), TerrainTile> tiles = [];

    public GameObject Object => root;
    public string Scene { get; } = root.Name;
    public Transform? Tiles { get => field.OrNull(); } = root.Transform.Find("res");
    public Transform? Components => root == null ? null : root.Transform.Find("component");

    /// <summary>A newer root is current, perhaps one of the same map.</summary>
    public bool IsReplaced { get; set; }

    /// <summary>False once a switch to another scene has begun, although the root still exists.</summary>
    public bool IsOfActiveScene => root != null && !IsReplaced && Scene == ActiveScene.Name;

    /// <summary>
    /// Requests a part once more when its bundle has been downloaded. While the player is in another scene, it waits until he is back on this
    /// map. False when it will not come.
    /// </summary>
    public bool TryRequestLater(object part, string bundle, Action request) => SceneBundles.TryRequestLater(part, bundle, () =>
    {
        if (IsOfActiveScene) request();
        else TryRequestLater(part, bundle, request);
    }, () => root != null && !IsReplaced);

    /// <summary>Names a fresh instance after its scene and moves it to the position of 2D maps.</summary>
    public static void Place(GameObject instance, string sceneName)
    {
        instance.Name = sceneName;
        instance.KeptAcrossScenes = true;
        instance.Transform.Position = Vector3.Zero;
        if (instance.Transform.Find("res") is { } res) res.Position = res.Position with { Y = CommonConst.TerrainHeight };
    }

    public TerrainTile? FindTile(int i, int j)
    {
        if (tiles.TryGetValue((i, j), out var known) && known.Renderer != null) return known;
        string name = TerrainTile.NameOf(i, j);
        if (Tiles?.Find(name)?.GameObject.Get<MeshRenderer>() is not { } renderer) return null;
        return tiles[(i, j)] = new TerrainTile(this, name, renderer, MaskPiecesOf(name));
    }

    MeshRenderer[] MaskPiecesOf(string tile)
    {
        var pieces = new List<MeshRenderer>();
        for (int number = 1; masks.OrNull()?.Find(number == 1 ? tile : $"{tile}_{number}") is { } piece; number++)
            if (piece.GameObject.Get<MeshRenderer>() is { } renderer) pieces.Add(renderer);
        return [.. pieces];
    }

    /// <summary>Each component goes to this root and to no later one, however late its bundle arrives.</summary>
    public void RequestComponents(List<PrefabTransformInfoProto> records)
    {
        foreach (var record in records) RequestComponent(record);
    }

    void RequestComponent(PrefabTransformInfoProto record)
    {
        string bundle = SceneBundles.Component(record.name);
        SceneBundles.Request("SceneComponent", bundle, AssetPRI.DownloadPRI_Superlative, loader =>
        {
            bool comesLater = loader is null && TryRequestLater(record, bundle, () => RequestComponent(record));
            if (!comesLater) LoadSceneComponentComplete(loader, record);
        }, immediate: true);
    }

    void LoadSceneComponentComplete(WWWLoader? loader, PrefabTransformInfoProto record)
    {
        if (Components is { } parent)
        {
            int layer = Math.Max(CommonConst.WaterLayer, 0);   // -1 in a game without that layer
            parent.GameObject.Layer = layer;
            if (loader?.Instantiate() is { } instance)
            {
                instance.Name = record.name;
                instance.Layer = layer;
                instance.Transform.Position = new(record.px, record.py, record.pz);
                instance.Transform.Rotation = RotationOf(record);
                instance.Transform.LocalScale = new(record.sx, record.sy, record.sz);
                instance.Transform.SetParent(parent);
            }
            else JLog.LogError("The component {0} of scene {1} cannot be loaded.", record.name, Scene);
        }
        JLog.Log("[key-path] [ChangeScene]load scene component async end");
    }

    /// <summary>A record without a rotation reads as four zeros, which is not a valid quaternion.</summary>
    static Quaternion RotationOf(PrefabTransformInfoProto record) =>
        new Quaternion(record.rx, record.ry, record.rz, record.rw) is var rotation && rotation.LengthSquared() > 0 ? rotation : Quaternion.Identity;
}
