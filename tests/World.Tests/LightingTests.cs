/*
 * Covers what scene lighting and rendering components leave behind: shader globals, the shared
 * lightmap list, serialized model records, sorting orders, a billboard's facing and the points of
 * a curve. The light test drives scripts in a played Meadow and reads the outcome through Expect,
 * while the lightmap and component tests build a Stage by hand. Shader.Globals and
 * RenderSettings.LightMaps are static, so later steps of a test build on what earlier ones wrote
 * and their order matters.
 */
using System.Numerics;
using Client.World;
using EbonEngine;

namespace World.Tests;

public class LightingTests
{
    /// <summary>
    /// Compares by distance, as directions turned by Euler angles carry rounding errors.
    /// </summary>
    static void Expect(string global, Vector4 value) =>
        Assert.True(Vector4.Distance(value, Shader.Globals.GetVector(global)) < 0.001f, $"{global} is {Shader.Globals.GetVector(global)}");

    [Fact]
    public void Scripts_set_the_lights_of_a_scene() => Meadow.Play(static game =>
    {
        game.Run("""
            lights = require("meadow").lights
            lights:SetMainLight(Vector3.New(90, 0, 0), Color.New(1, 0.5, 0, 1), 2)
            lights:SetBackLight(Vector3.zero, Color.New(0, 0, 1, 1), 0.5)
            """);
        // Directions point against the light's forward axis: turned 90 degrees about x it shines
        // down, giving (0, 1, 0). Colours are multiplied by the intensity, which also fills w: (1,
        // 0.5, 0) times 2 gives (2, 1, 0, 2).
        Expect("_JSceneLightDir", new(0, 1, 0, 0));
        Expect("_JSceneLightColor", new(2, 1, 0, 2));
        Expect("_JSceneBackLightDir", new(0, 0, -1, 0));
        Expect("_JShadowColor", new(0.1f, 0.1f, 0.1f, 0.5f));

        // The meadow's back light stands opposite its main light.
        game.Run("lights:SetMainLight(Vector3.New(0, 90, 0), lights.color, 1) lights.shadowHeight, lights.shadowFalloff = 4, 0.3");
        game.Run("lights.shadowLightEulerAngles = Vector3.New(90, 0, 0) lights:Reset()");
        Expect("_JSceneShadowLightDir", new(0, 1, 0, 0));
        Expect("_JSceneBackLightDir", new(1, 0, 0, 0));
        Expect("_JSceneBackLightColor", new(0, 0, 0.5f, 0.5f));
        Expect("_JShadowHeight", new(4, 0, 0, 0));
        Expect("_JShadowFalloff", new(0.3f, 0, 0, 0));

        game.Run("""
            lamp = EbonEngine.GameObject.Create('lamp', nil)
            lamp.Transform.Position, lamp.Transform.EulerAngles = Vector3.New(1, 2, 3), Vector3.New(0, 90, 0)
            custom = lamp:Add 'SceneModelLightExt'
            custom.sceneModelContrast, custom.lightIntensity, custom.lightCol = 3, 2, Color.New(0, 1, 0, 1)
            custom.sceneModelSaturation, custom.projCol = 0.5, Color.red
            custom:Init() custom:OnEnable() custom:Update() custom:OnRenderObject()
            point = lamp:Add 'SceneModelPointLight'
            """);
        Expect("_Point", new(1, 2, 3, 0));
        Expect("_Normal", new(0, 1, 0, 0));
        // Unlike the scene lights, this is the lamp's forward axis unreversed, and the colour
        // below is not multiplied by its intensity.
        Expect("_CustomLightDir", new(1, 0, 0, 0));
        Expect("_ProjDir", new(0, -1, 0, 0));
        Expect("_SceneModelContrast", new(3, 0, 0, 0));
        Expect("_CustomLightIntensity", new(2, 0, 0, 0));
        Expect("_CustomLightColor", new(0, 1, 0, 1));
        Expect("_SceneModelSaturation", new(0.5f, 0, 0, 0));
        Expect("_ProjColor", new(1, 0, 0, 1));

        // The curve runs straight from 1 at time 0 to 3 at time 1, since both slopes are 2; after
        // the 15 steps it must stand halfway, at 2.
        game.Eval<SceneModelPointLight>("point").pointLightIntensity = new(new(0, 1, 2, 2), new(1, 3, 2, 2));
        game.Run("point:AllReset()");
        Expect("_JPointLightColor", new(1, 0, 0, 1));
        game.Step(15);
        Expect("_JPointLightColor", new(2, 0, 0, 2));
        // Despite the names, x, y and z hold a position: the lamp's own here, and one 2 units
        // higher for the shadow.
        Expect("_JPointLightDir", new(1, 2, 3, 5));
        Expect("_JPointShadowLightDir", new(1, 4, 3, 5));
        game.Run("point:SetMainLight(Vector3.New(90, 0, 0), Color.blue, 3)");
        Expect("_JSceneLightDir", new(0, 1, 0, 0));
        Expect("_JSceneLightColor", new(0, 0, 3, 3));
    });

    [Fact(DisableParallelization = true)]
    public void Each_instance_appends_its_lightmaps_and_releases_them()
    {
        using var stage = new Stage();
        Texture[] maps = [.. Enumerable.Range(0, 5).Select(static _ => new Texture(1, 1))];
        RenderSettings.LightMaps = maps;
        var house = new GameObject("house");
        // Index 3 occurs twice and must share one appended slot; -1 must survive unchanged.
        foreach (int index in (int[])[3, -1, 4, 3]) new GameObject("wall", house.Transform).Add<MeshRenderer>().LightMapIndex = index;
        house.Add<PrefabLightmapData>();
        Assert.Equal(maps, RenderSettings.LightMaps);
        PrefabLightmapData.GenerateLightmapInfo();

        RenderSettings.LightMaps = maps[..3];
        var (first, second) = (house.Clone(), house.Clone());
        Assert.Equal([.. maps, maps[3], maps[4]], RenderSettings.LightMaps);
        // The second clone's maps start at slot 5, after three scene maps and two from the first
        // clone, so 3 becomes 5 and 4 becomes 6.
        Assert.Equal([5, -1, 6, 5], second.GetAllInChildren<Renderer>().Select(static renderer => renderer.LightMapIndex));
        EngineObject.DestroyNow(first);
        // Freed slots turn null instead of closing up, because the second clone's renderers still
        // index 5 and 6.
        Assert.Equal([.. maps[..3], null, null, maps[3], maps[4]], RenderSettings.LightMaps);
        EngineObject.DestroyNow(second);
        Assert.Equal(maps[..3], RenderSettings.LightMaps);

        // An instance of the old scene is destroyed after the new scene has installed its list.
        var old = house.Clone();
        RenderSettings.LightMaps = maps[..3];
        house.Clone();
        EngineObject.DestroyNow(old);
        // Both clones were given slots 3 and 4, but in different lists, so destroying the old one
        // must not clear the new one's maps.
        Assert.Equal(maps, RenderSettings.LightMaps);
    }

    [Fact(DisableParallelization = true)]
    public void Model_records_match_their_wire_format()
    {
        // Each number has the value of its field's key. The child leaves out what it does not have.
        var model = new SceneModelInfoProto
        {
            name = "a", type = "b", px = 3, py = 4, pz = 5, rw = 6, rx = 7, ry = 8, rz = 9, sx = 10, sy = 11, sz = 12, mat = "c",
            lmindex = -1, loffsetx = 15, loffsety = 16, loffsetz = 17, loffsetw = 18, layer = 4, sceneModelInfoList = [new() { mat = "m" }],
        };
        // Protobuf encoding: 6A is key 13 with a length-delimited value, -1 takes ten varint
        // bytes, and keys from 16 up need two bytes, as 9A01 for key 19.
        string modelBytes = "0A0161" + "120162" + Floats(3, 12) + "6A0163" + "70FFFFFFFFFFFFFFFFFF01" + Floats(15, 18) + "9A01036A016D" + "A00104";
        Assert.Equal(modelBytes, Convert.ToHexString(model.ToBytes()));
        // Key 31 as a varint of value 7: parsing must skip it, and writing leaves it out.
        const string UnknownField = "F80107";
        Assert.Equal(modelBytes, Convert.ToHexString(SceneModelInfoProto.Parse(Convert.FromHexString(UnknownField + modelBytes)).ToBytes()));
        Assert.ThrowsAny<IOException>(static () => SceneModelInfoProto.Parse([0x0A, 0x05, 0x61]));

        var flat = new SceneModelInfo
        {
            modelName = "a", modelPosition_x = 2, modelPosition_y = 3, modelPosition_z = 4, modelRotation_w = 5, modelRotation_x = 6, modelRotation_y = 7,
            modelRotation_z = 8, modelScale_x = 9, modelScale_y = 10, modelScale_z = 11, modelDependType = ["x", "y"],
        };
        string flatBytes = "0A0161" + Floats(2, 11) + "620178" + "620179";
        Assert.Equal(flatBytes, Convert.ToHexString(flat.ToBytes()));
        Assert.Equal(flatBytes, Convert.ToHexString(SceneModelInfo.Parse(flat.ToBytes()).ToBytes()));

        // Wire type 5 is a four-byte value. Key 3 gives 1D and key 16 gives 8501; the fixed second
        // byte limits this helper to keys up to 31.
        static string Floats(int first, int last) => string.Concat(Enumerable.Range(first, last - first + 1).Select(static key =>
            (key < 16 ? $"{key << 3 | 5:X2}" : $"{key << 3 & 0x7f | 0x85:X2}01") + Convert.ToHexString(BitConverter.GetBytes((float)key))));
    }

    [Fact(DisableParallelization = true)]
    public void The_sorting_order_billboard_and_Bezier_components_work()
    {
        using var stage = new Stage();
        var template = GameObject.NewTemplate("sign");
        template.Add<SceneSortingOrder>().order = 7;
        template.Add<CameraFacingBillboard>();
        template.Add<MeshRenderer>();
        new GameObject("shown", new GameObject("part", template.Transform).Transform).Add<MeshRenderer>();
        new GameObject("hidden", template.Transform) { Active = false }.Add<MeshRenderer>();
        var sign = template.Clone();
        // The order reaches the sign and a renderer two levels down, but the inactive child keeps
        // 0.
        Assert.Equal([7, 7, 0], sign.GetAllInChildren<Renderer>(includeInactive: true).Select(static renderer => renderer.SortingOrder));

        // No camera exists yet, so the billboard has to get through a step without one.
        stage.Step();
        sign.Transform.Position = Vector3.UnitY * 2;
        var camera = new GameObject("camera") { Tag = "MainCamera" }.Add<Camera>().Transform;
        foreach (var direction in (Vector3[])[Vector3.UnitX, -Vector3.UnitZ])
        {
            // The camera is 50 up, yet the expected forward is level, so height must be ignored.
            camera.Position = direction * 3 + Vector3.UnitY * 50;
            stage.Step(2);
            Assert.True(Vector3.Distance(direction, sign.Transform.Forward) < 0.001f);
        }

        var path = sign.Add<Bezier>();
        sign.Transform.Position = new(0.1f, 0.7f, 3.3f);
        path.startTangent = new(0, 4, 0);
        path.endTangent = new(0, 0, 4);
        path.CalculatePath();
        Assert.Equal(51, path.pathPoints.Length);
        // Point 10 of 50 is t = 0.2, where the cubic weights of the tangents are 0.384 and 0.096:
        // y = 0.7 + 4 * 0.384 and z = 3.3 + 4 * 0.096. The sign's position is added, its rotation
        // is not.
        Assert.True(Vector3.Distance(new(-2.42f, 2.236f, 3.684f), path.pathPoints[10]) < 0.001f);
        path.startPoint = path.endPoint = path.endTangent = path.startTangent;
        path.CalculatePath();
        // All four control points coincide, so the path collapses to one point.
        Assert.Single(path.pathPoints);
    }
}
