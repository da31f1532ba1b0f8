/*
 * Compares screenshots of GPU-skinned models with those of the same guard animated by an ordinary
 * Animator, which serves as the reference. A test sets up light and camera, loads the guards,
 * steps both through the same frames, and photographs them one at a time in the same place.
 * Comparisons count pixels whose colour channels differ by more than 12 in sum, and limits are
 * mostly set relative to the area a model covers. The helpers for staging, loading and comparing
 * are internal, so other tests in the assembly can use them.
 */
using System.Numerics;
using Client.Actor;
using Client.Core;
using Client.Res;
using EbonEngine;

namespace Actor.Tests;

/// <summary>GPU-skinned models on real OpenGL.</summary>
public class SkinningPictureTests
{
    /// <summary>
    /// With 5000 covered pixels, for example, at most 100 may differ between twin and baked model,
    /// while at least 500 must differ from the previous round's pose.
    /// </summary>
    [Fact]
    public void A_baked_model_is_the_same_image_as_its_animated_twin() => ModelGame.Play(static game =>
    {
        var empty = Stage(game);
        var twin = Guard("guard");
        var baked = Guard("guard_gpu");
        var player = PlayerOf(baked);
        player.Play("attack");
        twin.Get<Animator>()!.Play("attack");

        Color32[]? before = null;
        // The last of these is past the clip's end.
        foreach (int frames in (int[])[3, 11, 8, 20])
        {
            // Alone left the twin inactive in the round before; both must be active again to
            // advance by the same time.
            twin.Active = baked.Active = true;
            // A little more than a frame, so that rounding never picks the previous baked frame.
            game.Step(frames, ModelGame.FrameSeconds + 1e-6);
            var expected = Alone(game, twin, baked);
            var shown = Alone(game, baked, twin);
            int covered = Differing(expected, empty);
            // Guards the comparison below, which two empty pictures would pass.
            Assert.InRange(covered, 3000, 30000);
            // The baked matrices are half floats, which moves edges by a fraction of a pixel.
            Assert.InRange(Differing(expected, shown), 0, covered / 50);
            // There is no earlier pose in the first round.
            if (before is not null) Assert.InRange(Differing(before, shown), covered / 10, int.MaxValue);
            before = shown;
            // The prop bone sits deep in the twin's skeleton but directly under the baked model's
            // root, and both must put it in the same place.
            Assert.InRange(Vector3.Distance(twin.Transform.Find("hips/chest/armR/Bip_Prop1")!.Position, baked.Transform.Find("Bip_Prop1")!.Position), 0, 0.005);
        }
    }, openGl: true);

    /// <summary>
    /// The effects draw the model again through cameras or materials of their own, so a right pose
    /// in the main picture does not prove a right one here.
    /// </summary>
    [Theory]
    [InlineData("plane shadow")]
    [InlineData("projector shadow")]
    [InlineData("mirror")]
    public void Shadows_and_mirrors_show_a_baked_model_in_the_pose_of_its_animated_twin(string effect) => ModelGame.Play(game =>
    {
        Stage(game);
        game.Camera.Transform.Position = new(0, 3.5f, -4);
        game.Camera.Transform.EulerAngles = new(40, 0, 0);
        game.Camera.Background = new(0.2f, 0.5f, 0.4f, 0);   // the mirror shows no sky
        // On the Terrain layer, which the casting mask below leaves out, so the floor receives
        // shadows but casts none.
        var floor = new GameObject("Floor") { Layer = Layers.Find("Terrain") };
        floor.Add<MeshFilter>().Mesh = Mesh.CreatePlane();
        floor.Add<MeshRenderer>().SharedMaterial = new(ShaderManager.Instance.FindShader("J/Scene/MirrorFloor"));
        var twin = Guard("guard");
        var baked = Guard("guard_gpu");
        game.Arrive("hero", "hero");
        // The shadow scripts need the hero as an argument; at 40 units to the side it stays out of
        // the picture.
        game.Run("hero:SetPosition(40, 0, 0)");
        PlayerOf(baked).Play("attack");
        twin.Get<Animator>()!.Play("attack");
        game.Step(11, ModelGame.FrameSeconds + 1e-6);
        // Both models are also taken without the effect, to learn how much they differ on their
        // own.
        var plain = Alone(game, twin, baked);
        var plainBaked = Alone(game, baked, twin);

        CommonAssets.AddCommTexture2D("textures/fadeout.png", Texture.White);
        game.Run($"casting = {~Layers.Mask("Terrain")}");
        game.Run(effect switch
        {
            "plane shadow" =>
                "CharacterPlaneShadow.CreatePlaneShadow():OpenPlaneShadow(true, Color.New(0, 0, 0, 0.6), Vector4.New(1, -1, 0, 0), casting, hero)",
            "mirror" => "EbonEngine.GameObject.Find('Floor'):Add('JReflection').m_TextureSize = 512",
            _ => """
                local shadow = CharacterShadow.CreateProjectShadow()
                shadow.ShadowCullingMask, shadow.ProjectIgnoreLayer = casting, casting
                shadow:SetArg(8, 6, 0.4, 1024, 0.08, 0)
                shadow:SetTarget(hero, Vector3.New(0, 0, 0), 0)
                """,
        });
        var expected = Alone(game, twin, baked);
        int added = Differing(expected, plain);
        // The effect must show at all, or the next comparison would prove nothing.
        Assert.InRange(added, 300, 30000);
        // Subtracting the difference that exists without the effect leaves what the effect itself
        // gets wrong. If it adds 2000 pixels, the result may be 200 either way.
        Assert.InRange(Differing(expected, Alone(game, baked, twin)) - Differing(plain, plainBaked), -added / 10, added / 10);
    }, openGl: true);

    [Fact]
    public void A_cross_fade_starts_from_the_old_pose_and_ends_in_the_new_clip() => ModelGame.Play(static game =>
    {
        Stage(game);
        var player = PlayerOf(Guard("guard_gpu"));
        player.Play("attack");
        // Runs past the end of the clip, so the old pose is at rest and later changes come from
        // the fade alone.
        game.Step(40);
        var old = game.Screenshot(0);

        player.CrossFade("run", 0.3f);
        // No time has passed since the fade began, so the old pose must still fill the picture
        // without a jump.
        Assert.InRange(Differing(old, game.Screenshot(0)), 0, 20);
        // The fade of 0.3 seconds is 9 frames long at 30 a second: 4 steps fall inside it, and the
        // 6 that follow reach 10, past its end.
        game.Step(4);
        var between = game.Screenshot(0);
        Assert.Equal("ROOTOFF_BLENDON_CROSSFADEROOTOFF", player.GetCurrentMaterial()!.material!.Name);
        Assert.InRange(Differing(old, between), 500, int.MaxValue);
        game.Step(6);
        Assert.Equal(("ROOTOFF_BLENDOFF", "run"), (player.GetCurrentMaterial()!.material!.Name, player.PlayingClipName));
    }, openGl: true);

    [Fact]
    public void A_paused_model_dissolves_through_its_extended_material() => ModelGame.Play(static game =>
    {
        var empty = Stage(game);
        var player = PlayerOf(Guard("guard_gpu"));
        // The pose must stand still, so that pixels change only through the dissolve.
        player.Stop();
        var whole = game.Screenshot();
        player.ReplaceExtendMat(new Material(ShaderManager.Instance.FindShader("Skelvo/Skelvo_Unlit_Skin2DynamicDissloveStone")));
        player.isUseExtend = true;

        int all = Differing(whole, empty);
        // At progress 0 the extended material covers the same area as the normal one, give or take
        // 2 percent; at 0.5 a part remains, and at 1 nothing.
        Assert.InRange(CoveredAt(0), all * 0.98, all * 1.02);
        Assert.InRange(CoveredAt(0.5f), all * 0.2, all * 0.8);
        Assert.Equal(0, CoveredAt(1));
        player.isUseExtend = false;
        Assert.Equal(0, Differing(whole, game.Screenshot()));

        int CoveredAt(float progress)
        {
            // Set on the player's property block, so the value reaches the shader without changing
            // the material.
            player.GetPropertyBlock().Set("_Disslove", progress);
            return Differing(game.Screenshot(), empty);
        }
    }, openGl: true);

    [Fact]
    public void A_script_switches_GPU_skinning_on_where_the_device_passes_the_probe() => ModelGame.Play(static game =>
    {
        Stage(game);
        Assert.False(HardWareQuality.SupportAnimationInstance());
        HardWareQuality.canOpen = null;   // the first result is kept
        game.Run("CommonConst.OpenAnimationInstance = true");
        game.Arrive("m", "guard_gpu");
        // The callback is registered before the clip starts, and its word is what StepUntilHeard
        // waits for.
        game.Run("m:RegisterAnimCallback('attack', says('end'), 1, 1) m:SetAnimation('attack', ONCE, 0, 0)");
        var start = game.Screenshot();
        Assert.Equal(["end"], game.StepUntilHeard());
        // The end callback alone would not show that the model moved on screen.
        Assert.InRange(Differing(start, game.Screenshot()), 500, int.MaxValue);
    }, openGl: true);

    /// <summary>Lights the scene and returns its image without models.</summary>
    internal static Color32[] Stage(ModelGame game)
    {
        // Call this before loading models, since the returned image serves as the empty scene.
        new GameObject("Sun").Add<Light>().Transform.EulerAngles = new(40, 30, 0);
        game.Camera.Background = new(0.2f, 0.5f, 0.4f);
        game.Camera.Transform.Position = new(0, 1.1f, -2.6f);
        return game.Screenshot();
    }

    internal static GameObject Guard(string name)
    {
        // A clone, so that changes to the guard leave the loaded bundle object alone.
        var guard = SyncResLoader.LoadGameObjectFromBundle($"model/npc/{name}.ebon3d")!.Clone();
        guard.Transform.EulerAngles = new(0, 130, 0);
        return guard;
    }

    internal static SkelvoPlayer PlayerOf(GameObject baked)
    {
        var behaviour = baked.Get<SkelvoPlayerBehaviour>()!;
        // The clip must advance whether or not the model is in view, as the tests compare it with
        // a twin at a fixed time.
        behaviour.cullingMode = SkelvoCullingMode.AlwaysAnimate;
        behaviour.Init();
        return behaviour.Player!;
    }

    static Color32[] Alone(ModelGame game, GameObject shown, GameObject hidden)
    {
        // Leaves the second object inactive. The screenshot is taken with a time step of 0, so two
        // calls in a row show both models at the same moment.
        shown.Active = true;
        hidden.Active = false;
        return game.Screenshot(0);
    }

    /// <summary>The number of pixels that differ visibly.</summary>
    internal static int Differing(Color32[] one, Color32[] other) =>
        one.Zip(other).Count(static pair =>
            Math.Abs(pair.First.R - pair.Second.R) + Math.Abs(pair.First.G - pair.Second.G) + Math.Abs(pair.First.B - pair.Second.B) > 12);
}
