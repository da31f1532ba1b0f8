/*
 * Builds a terrace with two travellers and opens one shadow or mirror effect on it. Each scene
 * starts with AddTerrace, which calls Prepare first so that shaders and the fall-off texture are
 * in place before an effect looks for them. The effects select what they work on through the bit
 * of CastingLayer, which the right traveller's parts carry. The mirror scenes then turn the ground
 * into a polished floor and put the effect component on it.
 */
using System.Numerics;
using Client.Core;
using Client.Render;
using Client.Res;
using Client.Toolkit;
using EbonEngine;
using static Pictures.Props;

namespace Pictures;

/// <summary>
/// Character shadows and reflections: two travellers on a terrace. Only the one on the right is on the layer that casts
/// shadows and is reflected, so each scene shows the effect off and on.
/// </summary>
public static class GroundGallery
{
    /// <summary>
    /// Used as a layer number on objects and as the bit 1 &lt;&lt; 14 = 16384 in masks; the two
    /// must agree.
    /// </summary>
    public const int CastingLayer = 14;
    public static readonly Vector3 Left = new(-1.7f, 0, 0), Right = new(1.3f, 0, 0);
    public static readonly Vector4 SunDirection = new(0.7f, -1, -0.55f, 0);
    public static readonly Color ShadowColor = new(0.05f, 0.06f, 0.16f, 0.5f);

    static readonly Color sky = new(0.66f, 0.78f, 0.90f), sand = new(0.86f, 0.80f, 0.68f), slate = new(0.20f, 0.26f, 0.34f);
    /// <summary>
    /// The names that Prepare lets into the shader registry. An effect that asks the registry for
    /// another shader needs its name added here.
    /// </summary>
    static readonly string[] shaders =
    [
        "J/ModelEffect/ScenePlaneShadow", "J/ModelEffect/ProjectorMultiply", "J/Model/MirrorTexture", "J/ModelEffect/ReflectionModelWorldPos",
        "J/ScreenEffect/ScreenWave", "J/ScreenEffect/FastBloom",
    ];

    public static readonly IReadOnlyDictionary<string, Action> Scenes = new Dictionary<string, Action>
    {
        ["plane-shadow"] = static () => OpenPlaneShadow(AddTerrace()),
        ["projector-shadow"] = ProjectorShadow,
        ["mirror"] = static () => AddMirrorTerrace<JReflection>(static mirror =>
        {
            mirror.m_TextureSize = 1024;
            mirror.m_ClipPlaneOffset = 0.005f;
            mirror.m_ReflectLayers = 1 << CastingLayer;
            // The component sits on the ground object, so this reaches the floor's material.
            mirror.Get<Renderer>()!.SharedMaterial!.Keywords.Add("_REFLECT");
        }),
        ["fading-mirror"] = static () => AddMirrorTerrace<FadeOutPlanarReflection>(static mirror =>
        {
            mirror.reflectionMask = 1 << CastingLayer;
            mirror.clipPlaneOffset = 0.005f;
            mirror.MirrorFadeLength = 1.9f;
        }),
    };

    public sealed record Caster(GameObject Root) : IShadowCaster
    {
        public GameObject? GetRootObj() => Root;
    }

    /// <summary>Sets up what a running client would have: layers, a shader registry and the fall-off texture.</summary>
    public static void Prepare(string? missingShader = null)
    {
        GameLayers.SetNames();
        // A name passed as missingShader is kept out of the registry and also yields null from
        // findShader below, so both ways of looking it up fail.
        UseClientShaders(name => shaders.Contains(name) && name != missingShader);
        ResCommon.instance.findShader = name => name == missingShader ? null : Shader.Find(name);
        CommonAssets.Clear();
        // Alpha falls along u as 1 - u * u: about 1 at the first texel, 0.75 halfway and 0.06 at
        // the last of the 16, whose centre is at u = 0.97.
        CommonAssets.AddCommTexture2D("textures/fadeout.png", Draw(16, static (distance, _) => new(1, 1, 1, 1 - distance * distance)));
    }

    /// <summary>Returns the traveller on the right.</summary>
    public static Caster AddTerrace()
    {
        Prepare();
        AddCamera(new(0, 3.1f, -6.4f), new(23, 0, 0), sky).FieldOfView = 40;
        AddSun(new(48, 60, 0), new(1, 0.94f, 0.82f), 0.7f);
        RenderSettings.FogColor = sky;
        RenderSettings.FogStart = 9;
        RenderSettings.FogEnd = 36;
        var paving = Paint("Lit", sand, Draw(64, Tile, mipmaps: true));
        paving.MainTextureScale = new(80, 80);
        paving.Set("_Gloss", 0);
        // AddMirrorTerrace finds the ground by this name; Add would otherwise leave it with the
        // mesh's name.
        Add(Mesh.CreatePlane(), paving, Vector3.Zero, new(8, 1, 8)).Name = "Ground";
        AddTraveller(Left, layer: 0);
        return new(AddTraveller(Right, CastingLayer));
    }

    public static CharacterPlaneShadow OpenPlaneShadow(Caster caster)
    {
        var shadow = CharacterPlaneShadow.CreatePlaneShadow();
        shadow.OpenPlaneShadow(true, ShadowColor, SunDirection, 1 << CastingLayer, caster);
        return shadow;
    }

    /// <summary>The projector covers the ground below the main camera, so the camera looks steeply down.</summary>
    static void ProjectorShadow()
    {
        // The terrace comes first because it creates the camera that is changed below.
        var caster = AddTerrace();
        var camera = Camera.Main!;
        camera.Transform.Position = new(0, 3.4f, -2);
        camera.Transform.EulerAngles = new(52, 0, 0);
        camera.Orthographic = true;
        camera.OrthographicSize = 2.9f;
        // A negative near distance, possible with an orthographic view, also shows what lies up to
        // 4 units behind the camera's position.
        camera.Near = -4;
        camera.Far = 30;
        var shadow = CharacterShadow.CreateProjectShadow();
        // Both masks get the bit of the casting layer, so they stay in step if the layer changes.
        shadow.ShadowCullingMask = shadow.ProjectIgnoreLayer = 1 << CastingLayer;
        shadow.SetArg(8, 6, lightness: 0.55f, texSize: 512, offsetX: -0.02f, offsetY: 0.03f);
        shadow.SetTarget(caster, Vector3.Zero, 0);
    }

    /// <summary>
    /// The ground has its mirror shader, colour and layer before the component is added, and
    /// configure runs after Add, so settings reach a component that is already attached.
    /// </summary>
    static void AddMirrorTerrace<T>(Action<T> configure) where T : Component, new()
    {
        AddTerrace();
        var ground = GameObject.Find("Ground")!;
        // AddTerrace paints a new material for the ground on each call, so changing it here
        // affects nothing else in the scene.
        var polish = ground.Get<Renderer>()!.SharedMaterial!;
        polish.Shader = Shader.Find("J/Scene/MirrorFloor")!;
        polish.Color = slate;
        ground.Layer = Layers.Find("Water");
        Camera.Main!.Transform.Position = new(0, 1.9f, -7);
        Camera.Main.Transform.EulerAngles = new(14, 0, 0);
        configure(ground.Add<T>());
    }

    /// <summary>
    /// Builds a figure from spheres and boxes under one root. The feet rest on height 0: a leg 0.32
    /// high has its centre at 0.16, and the staff, 1.8 high, at 0.9.
    /// </summary>
    static GameObject AddTraveller(Vector3 position, int layer)
    {
        var root = new GameObject("Traveller");
        Color robe = new(0.85f, 0.20f, 0.16f), skin = new(0.98f, 0.80f, 0.64f), straw = new(0.92f, 0.74f, 0.34f), wood = new(0.36f, 0.22f, 0.13f);
        var ball = Mesh.CreateSphere();
        var box = Mesh.CreateCube();
        Part(ball, robe, new(0, 0.72f, 0), new(0.72f, 1.05f, 0.6f));
        Part(ball, skin, new(0, 1.38f, 0), new(0.42f));
        Part(ball, straw, new(0, 1.53f, 0), new(0.9f, 0.09f, 0.9f));
        Part(ball, straw, new(0, 1.56f, 0), new(0.4f, 0.3f, 0.4f));
        Part(ball, robe, new(0.4f, 0.98f, 0), new(0.6f, 0.2f, 0.2f));
        Part(ball, robe, new(-0.36f, 0.82f, 0), new(0.2f, 0.56f, 0.2f));
        Part(box, wood, new(0.7f, 0.9f, 0), new(0.05f, 1.8f, 0.05f));
        Part(ball, straw, new(0.7f, 1.84f, 0), new(0.17f));
        Part(box, wood, new(-0.14f, 0.16f, 0), new(0.14f, 0.32f, 0.2f));
        Part(box, wood, new(0.14f, 0.16f, 0), new(0.14f, 0.32f, 0.2f));
        // The root moves last. While it stands at the origin, a part's world position equals its
        // offset from the root, so the parts can be placed before they are attached.
        root.Transform.Position = position;
        return root;

        void Part(Mesh mesh, Color color, Vector3 place, Vector3 size)
        {
            var part = Add(mesh, Paint("Lit", color), place, size);
            // The layer goes on the parts because they hold the renderers; the root has none.
            part.Layer = layer;
            part.Transform.SetParent(root.Transform);
        }
    }

    /// <summary>
    /// Draws a joint along two edges. At 64 pixels the first texel centre is at 0.008 and the
    /// second at 0.023, so the line is one texel wide, and repeating the texture closes the grid.
    /// </summary>
    static Color Tile(float x, float y) => Math.Min(x, y) < 0.02f ? new(0.8f, 0.8f, 0.8f) : Color.White;
}
