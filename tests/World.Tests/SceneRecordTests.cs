/*
 * Checks how scene records become objects, bundle names and attached scripts. Where records are
 * placed, a test fills ScenePrefabInfoDic, Enter makes the scene current and registers its
 * records, WalkTo moves the one watcher, and Placed waits for loading and names what root then
 * holds. xUnit creates the class anew for each test, so the constructor starts with a fresh Aoi
 * and Dispose destroys the shared instances again.
 */
using System.Numerics;
using Client.PathFinding;
using Client.World;
using EbonEngine;

namespace World.Tests;

[TestClass(DisableParallelization = true)]
public sealed class SceneRecordTests : IDisposable
{
    readonly PackedGame game = new();
    readonly ScenePrefabLoadManager records = new();
    readonly Transform root = new GameObject("scene").Transform;
    readonly int watcher;

    public SceneRecordTests()
    {
        Aoi.DestroyInstance();
        Aoi.Instance.SetEnable(true);
        watcher = Aoi.Instance.AddEntity(true, (int)AoiType.MainRole, 1, 500, 500);
        ActiveScene.RootTransform = root;
        game.PackAssets("map/model/gear/door", GameObject.NewTemplate("Door"));
        game.PackAssets("map/model/plant/tree", GameObject.NewTemplate("tree"));
        records.ScenePrefabInfoDic["wood"] = [new() { prefabName = "tree", prefabType = "plant", hashkey = 7, prefabPosition_x = 100, prefabPosition_z = 3 }];
    }

    public void Dispose()
    {
        Aoi.DestroyInstance();
        MapInstance.DestroyInstance();
        game.Dispose();
    }

    void Enter(string scene)
    {
        records.SetCurrentScenePreabInfo(scene);
        records.RegistScenePrefab(scene);
    }

    /// <summary>
    /// Runs the area pass at once, so a leave has taken its object away before this returns; an
    /// object that enters still needs frames to load.
    /// </summary>
    void WalkTo(float x, float y)
    {
        Aoi.Instance.EntityUpdate(watcher, x, y);
        Aoi.Instance.OnUpdate();
    }

    string[] Placed()
    {
        // With no loaders the condition holds at once. The four further frames still pass, which
        // gives an unwanted object time to appear.
        game.StepUntil(() => Client.Res.BatchManager.instance.Loaders.All(static loader => loader.isDone));
        game.Step(4);
        return [.. root.Children.Select(static child => child.Name)];
    }

    [Fact]
    public void A_marker_record_has_its_object_between_an_enter_and_a_leave()
    {
        Enter("wood");
        // The record has x = 100 and z = 3, and its marker is met at 6,200 but not at 200,6. That
        // fits area coordinates with z first and both values doubled.
        WalkTo(200, 6);
        Assert.Empty(Placed());
        WalkTo(6, 200);
        Assert.Equal(["tree"], Placed());
        Assert.Equal(new(100, 0, 3), root.Children[0].Position);
        WalkTo(500, 500);
        Assert.Empty(root.Children);

        // The watcher leaves again, or the scene changes, before the bundle is delivered.
        WalkTo(6, 200);
        WalkTo(500, 500);
        Assert.Empty(Placed());
        // The desert tree stands at x = 900, out of the watcher's reach, so an object found after
        // the change could only be the late tree of the wood.
        records.ScenePrefabInfoDic["desert"] = [new() { prefabName = "tree", prefabType = "plant", hashkey = 8, prefabPosition_x = 900 }];
        WalkTo(6, 200);
        Enter("desert");
        Assert.Empty(Placed());

        // The marker is a new one, so it enters again.
        Enter("wood");
        Aoi.Instance.OnUpdate();
        Assert.Equal(["tree"], Placed());
    }

    [Fact]
    public void A_door_still_slides_when_the_rest_of_its_scene_is_combined()
    {
        var template = GameObject.NewTemplate("yard_prefab");
        var cube = Mesh.CreateCube();
        var stone = new Material(Shader.Find("Lit"));
        // The three parts share one mesh and one material, so apart from its name just the
        // SlidingDoor sets the door off from the rest.
        foreach (string name in (string[])["wall", "tower", "door"])
        {
            var part = new GameObject(name, template.Transform);
            part.Add<MeshFilter>().Mesh = cube;
            part.Add<MeshRenderer>().SharedMaterial = stone;
            if (name == "door") part.Add<SlidingDoor>().target = new(2, 0, 0);
        }
        game.PackAssets("map/scene/yard_prefab", template, cube, stone);
        new GameObject("Camera").Add<Camera>().Transform.Position = new(0, 0, -10);
        SceneChange.Begin("yard").LoadExtra("test:", "yard", StaticParts.Combine);
        game.StepUntil(static () => GameObject.FindAll<SlidingDoor>().Count > 0);
        game.Step(1);
        // No draw may use the plain cube, not even the door's, so the slide below is that of a
        // combined part.
        Assert.All(game.Client.Stage.Draws, static draw => Assert.EndsWith("(Combined)", draw.Call.Mesh.Name));

        var door = Assert.Single(GameObject.FindAll<SlidingDoor>());
        door.MoveOpen();
        game.Step(40);
        Assert.Equal(2, door.Get<Renderer>()!.Bounds.Center.X);
    }

    [Fact]
    public void A_scene_names_each_bundle_of_its_records_once()
    {
        // Filled through Instance instead of records, because TerrainHelper reads the shared
        // manager. The test destroys that manager itself, as Dispose does not.
        ScenePrefabLoadManager.Instance.ScenePrefabInfoDic["mine"] =
            [new() { prefabName = "lift" }, new() { prefabName = "door" }, new() { prefabName = "lift" }];
        Assert.Equal(["map/model/gear/lift.ebon3d", "map/model/gear/door.ebon3d"], TerrainHelper.Instance.GetSceneGearFileBundle("mine"));
        Assert.Empty(TerrainHelper.Instance.GetSceneGearFileBundle("field"));
        ScenePrefabLoadManager.DestroyInstance();
    }

    [Fact]
    public void A_gear_record_is_loaded_at_once_and_only_gears_can_be_attached()
    {
        // Two of the four entries end in a log line: a path without an object, and Camera, which
        // is no gear. The check for a single GearParent shows that AutoGateDoor is not attached
        // either.
        var scripts = new Dictionary<string, AttachedScriptInfo>
        {
            ["lost"] = new("SlidingDoorGear") { GameObjectPathName = "Door/nowhere" },
            ["door"] = new("SlidingDoor") { GameObjectPathName = "Door", vector3Prop = { ["target"] = new(1, 2, 3) } },
            ["foreign"] = new("Camera") { GameObjectPathName = "Door" },
            ["skipped"] = new("AutoGateDoor") { GameObjectPathName = "Door" },
        };
        // The watcher is still at 500,500, so a gear does not wait for it to come near. Just the y
        // scale is set; the other two axes come out as 1.
        records.ScenePrefabInfoDic["town"] = [new() { prefabName = "door", prefabType = "gear", prefabScale_y = 2, attachedScript = scripts }];
        Enter("town");
        Assert.Equal(["Door"], Placed());

        var door = root.Children[0].GameObject;
        Assert.Equal(new(1, 2, 1), door.Transform.LocalScale);
        Assert.Equal(new Vector3(1, 2, 3), Assert.IsType<SlidingDoor>(Assert.Single(door.GetAll<GearParent>())).target);
        Assert.Null(door.Get<Camera>());
        Assert.Contains(game.Client.LogLines, static line => line.Contains("GameObject need attach script not found, gameobject path = Door/nowhere !"));
        Assert.Contains(game.Client.LogLines, static line => line.Contains("Attach script exception") && line.Contains("Camera"));
        Enter("wood");
        Assert.Empty(root.Children);
    }
}
