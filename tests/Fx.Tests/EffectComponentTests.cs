/*
 * Runs scripts against an effect game and checks what the components of the played objects did:
 * bolts, fans, curves, window depth and panel clipping. A test loads a template or lets the effect
 * wait for it, plays it from a script, advances the game in steps and reads the component through
 * the script variable that holds the effect. Script variables without local outlive their script,
 * so later scripts and ObjectOf can use them. The numbers rest on a step of 1/32 second. Several
 * tests destroy an effect and play it again, because a later use must not show what an earlier one
 * left behind.
 */
using System.Numerics;
using Client.Fx;
using Client.Toolkit;
using EbonEngine;

namespace Fx.Tests;

/// <summary>The components that effect templates carry.</summary>
public sealed class EffectComponentTests : IDisposable
{
    /// <summary>
    /// xUnit builds a new instance for each test case, so no case sees the effects or script
    /// variables of another.
    /// </summary>
    readonly FxGame game = new();

    public void Dispose() => game.Dispose();

    /// <summary>
    /// The rows fit five vertices per unit of length with a limit of 15: 0.4 gives 2, 2 gives 10,
    /// and 10 would give 50 but stops at 15. At 0.05 not even one is reached, and the line stays
    /// empty.
    /// </summary>
    [Theory]
    [InlineData(0.05f, 0)]
    [InlineData(0.4f, 2)]
    [InlineData(2, 10)]
    [InlineData(10, 15)]
    public void A_bolts_vertices_follow_its_length_also_after_a_longer_use(float distance, int vertices)
    {
        game.Load("bolt");
        game.Run("fx = play('bolt', PlayLoop) fx:SetLightningEffect(Vector3(50, 0, 0), Color(1, 0, 0, 1), 3, 2, 9, 7)");
        game.Step(2);
        // The second use passes only the end point. The width and colour checked below must
        // therefore be the defaults, not the values that the 50 units long first bolt was given.
        game.Run($"fx:Destroy() fx = play('bolt', PlayLoop, {{ spawnPos = Vector3(0, 5, 0) }}) fx:SetLightningEffect(Vector3({distance}, 5, 0))");
        game.Step(2);
        var line = game.ObjectOf("fx").Get<LineRenderer>()!;
        Assert.Equal((vertices, 0.15f, new(0, 0, 1, 1)), (line.PointCount, line.EndWidth, line.StartColor));
        for (int i = 0; i < vertices; i++)
        {
            // Points are spread evenly: with 10 vertices over 2 units, point 3 belongs at x = 2 *
            // 3 / 9 = 0.667. The two ends must be exact, while inner points may stray by 0.1 per
            // axis. Without vertices the loop does not run.
            var stray = Vector3.Abs(line.GetPoint(i) - new Vector3(distance * i / (vertices - 1), 5, 0));
            Assert.InRange(Math.Max(stray.X, Math.Max(stray.Y, stray.Z)), 0, i == 0 || i == vertices - 1 ? 1e-5f : 0.1001f);
        }
    }

    [Fact]
    public void Lightning_is_added_on_demand_and_follows_its_target_while_that_exists()
    {
        game.Load("spark");
        game.Run("target = EbonEngine.GameObject.Create('target') fx = play('spark', PlayLoop) fx:SetLightningEffect(target.Transform, Vector3(0, 1, 0))");
        game.Step();
        // Both happen before the next step, so the bolt must still end at the last position of the
        // target: (8, 0, 0) plus the offset (0, 1, 0).
        game.Run("target.Transform.Position = Vector3(8, 0, 0) EbonEngine.GameObject.Destroy(target)");
        game.Step(3);
        Assert.Equal(new(8, 1, 0), game.ObjectOf("fx").Get<LineRenderer>()!.GetPoint(14));
        // The spark itself draws 10 quads, and the 15 points of the bolt are joined by 14 more.
        Assert.Equal(10 + 14, game.DrawnQuads);
    }

    /// <summary>
    /// Without spread the circle is divided by the ways and the fan's own system keeps turn 0, so 8
    /// ways need 7 copies, 45 degrees apart. With spread each way is a copy, and 120 degrees are
    /// divided: 8 ways lie 15 apart and start at -15 * 7 / 2 = -52.5.
    /// </summary>
    [Theory]
    [InlineData(8, false, new[] { 45f, 90, 135, 180, -135, -90, -45 })]
    [InlineData(1, false, new float[0])]
    [InlineData(0, true, new float[0])]
    [InlineData(3, true, new[] { -40f, 0, 40 })]
    [InlineData(8, true, new[] { -52.5f, -37.5f, -22.5f, -7.5f, 7.5f, 22.5f, 37.5f, 52.5f })]
    public void A_fan_makes_one_copy_per_frame(int ways, bool spread, float[] turns)
    {
        game.Load("fan");
        game.Run("fx = play('fan', PlayLoop)");
        var fan = game.ObjectOf("fx").Get<EffectNWayMotion>()!;
        fan.DirectionWay = ways;
        fan.UseSpreadDirection = spread;
        // The first system found is the fan's own, not a copy. Copies carry a base angle of 10
        // degrees, which is taken off to leave the turn.
        float[] Copies() => [.. fan.GameObject.GetAllInChildren<ParticleSystem>().Skip(1).Select(static copy => copy.Transform.LocalEulerAngles.Y - 10)];
        game.Step(2);
        Assert.Equal(Math.Min(2, turns.Length), Copies().Length);
        game.Step(10);
        // The remainder makes angles equal that differ by whole circles, such as 315 and -45.
        Assert.Equal(turns, Copies(), static (a, b) => Math.Abs(Math.IEEERemainder(a - b, 360)) < 0.01);
        Assert.All(fan.GameObject.GetAllInChildren<ParticleSystem>(), static system => Assert.True(system.Loop));
        Assert.Equal(turns.Length + 1, game.Manager.GetTotalActiveParticleSystemCount());

        // The ways are not set again, so the same number of copies is right only if the component
        // keeps its settings for the next use. The copies must also take over that this one does
        // not loop.
        game.Run("fx:Destroy() fx = play('fan', None)");
        game.Step(10);
        Assert.Equal(turns.Length, Copies().Length);
        Assert.All(fan.GameObject.GetAllInChildren<ParticleSystem>(), static system => Assert.Equal((true, false), (system.Playing, system.Loop)));
    }

    [Fact]
    public void Curves_drive_all_parts_of_one_effect_from_zero_in_each_use()
    {
        game.Load("pulse");
        for (int use = 0; use < 2; use++)
        {
            game.Run("fx = play('pulse', PlayLoop)");
            var (root, later) = (game.ObjectOf("fx").Get<Renderer>()!, game.ObjectOf("fx").Transform.Find("later")!.Get<Renderer>()!);
            // An inactive part must be driven as well, which the check of its value after 16 steps
            // shows.
            later.GameObject.Active = false;
            var curves = game.ObjectOf("fx").Get<EffectControlParameters>()!;
            curves.HeatTime = Curve.Through((0, 0), (1, 64));
            curves.HeatForce = Curve.Through((0, 0), (1, 96));
            float[] Values() => [.. ((string[])["_QiangDu", "_HeatTime", "_HeatForce"]).Select(name => MathF.Round(root.Overrides!.GetFloat(name), 2))];
            game.Step();
            Assert.Equal([0, 0, 0], Values());
            // The first step shows time zero, so 16 more make half a second: 64 * 0.5 = 32 and 96
            // * 0.5 = 48. The template's own curve rises by 1 per step.
            game.Step(16);
            Assert.Equal([16, 32, 48], Values());
            Assert.Equal(16, later.Overrides!.GetFloat("_QiangDu"));
            game.Run("other = play('pulse', PlayLoop)");
            // An update of no length stands for the moment between creation and the first step.
            game.Manager.OnUpdate(0);
            Assert.Equal(0, game.ObjectOf("other").Get<Renderer>()!.Overrides!.GetFloat("_QiangDu")); // it may be drawn before its first update
            game.Step(2);
            Assert.Equal((18, 1), (Values()[0], game.ObjectOf("other").Get<Renderer>()!.Overrides!.GetFloat("_QiangDu")));
            game.Run("fx:Restart()");
            game.Step();
            Assert.Equal(0, Values()[0]);
            // Both go back before the second round, which must start from zero again although its
            // objects may have been used.
            game.Run("fx:Destroy() other:Destroy()");
        }
    }

    [Fact]
    public void An_effect_that_loads_in_a_window_is_drawn_there_and_changes_nothing_else()
    {
        var window = OpenWindow();
        var portrait = PentoTools.AddChild(window).Add<MeshRenderer>();
        portrait.SharedMaterial = new(Shader.Find("Lit"));
        game.Run("fx = play('spark', PlayLoop, { fxWeight = UI }) fx:GetGameobject().Transform:SetParent(window.Transform, false) UIDepthHelper.Begin(window, false)");
        game.Step(2);
        // Taken after the window was set up but before the spark has loaded, so a later change
        // could only come from the effect's arrival.
        var (own, layer) = (portrait.Material, portrait.GameObject.Layer = 23);
        game.Settle("spark");
        game.Step(2);
        Assert.Equal((own, layer), (portrait.SharedMaterial, portrait.GameObject.Layer));
        var fx = game.ObjectOf("fx");
        Assert.Equal((window.Layer, window.Get<UIDepthHelper>()!.drawCall!.renderQueue), (fx.Layer, fx.Get<Renderer>()!.SharedMaterial!.Queue));
    }

    [Fact]
    public void An_effect_that_loads_in_a_window_keeps_its_own_depth()
    {
        var window = OpenWindow();
        // The effect has no template yet, so its empty object gets a depth helper of its own. The
        // loaded renderer must then follow that helper's draw call and not the window's.
        game.Run("fx = play('spark', PlayLoop, { fxWeight = UI }) local mark = fx:GetGameobject() mark.Transform:SetParent(window.Transform, false) "
            + "UIDepthHelper.Begin(window, false) UIDepthHelper.Begin(mark, false).depth = 3");
        game.Settle("spark");
        game.Step(2);
        var helper = game.ObjectOf("fx").Get<UIDepthHelper>()!;
        Assert.Equal((3, helper.drawCall!.renderQueue), (helper.depth, helper.Get<Renderer>()!.SharedMaterial!.Queue));
    }

    [Fact]
    public void A_skeletal_animation_keeps_its_shader_when_an_effect_arrives_on_it_while_it_is_hidden()
    {
        var skeleton = PentoTools.AddChild(OpenWindow());
        skeleton.Name = "skeleton";
        skeleton.Add<MeshFilter>().Mesh = Mesh.CreateCube();
        skeleton.Add<MeshRenderer>().SharedMaterial = new(Shader.Find("Lit"));
        skeleton.Add<SkeletonAnimation>();
        // The order matters: the skeleton is hidden before the effect is attached and the helper
        // begins, and it is shown only after the spark has loaded.
        game.Run("""
            skeleton = window.Transform:Find('skeleton').GameObject
            skeleton.Active = false
            fx = play('spark', PlayLoop, { fxWeight = UI })
            fx:GetGameobject().Transform:SetParent(skeleton.Transform, false)
            UIDepthHelper.Begin(skeleton, false)
            """);
        game.Settle("spark");
        game.Run("skeleton.Active = true");
        game.Step(2);
        Assert.Equal(("Lit", "Lit"), (skeleton.Get<Renderer>()!.SharedMaterial!.Shader.Name, skeleton.Get<SkeletonAnimation>()!.PuppetShader!.Name));
    }

    [Fact]
    public void Curves_drive_an_effect_that_is_put_into_a_window()
    {
        OpenWindow();
        game.Load("pulse");
        game.Run("fx = play('pulse', PlayLoop)");
        game.Step();
        // Moved after its first step, the effect must go on from there: 16 more steps give 16.
        game.Run("fx:GetGameobject().Transform:SetParent(window.Transform, false) UIDepthHelper.Begin(window, false)");
        game.Step(16);
        Assert.Equal(16, game.ObjectOf("fx").Get<Renderer>()!.Overrides!.GetFloat("_QiangDu"), 2);
    }

    /// <summary>
    /// Creates a UI with one child and leaves it in the script variable window, which the scripts
    /// of the callers need. Shader lookup is set first, for the helpers that begin later.
    /// </summary>
    GameObject OpenWindow()
    {
        ResCommon.instance.findShader = Shader.Find;
        var window = PentoTools.AddChild(PentoTools.CreateUI(advanced3D: false).GameObject);
        window.Name = "window";
        game.Run("window = EbonEngine.GameObject.Find('window')");
        return window;
    }

    [Fact]
    public void An_effect_in_a_clipped_panel_gets_the_clipped_shader_and_follows_the_panel_at_intervals()
    {
        ResCommon.instance.findShader = Shader.Find;
        var panel = new GameObject("panel").Add<UIPanel>();
        panel.clipping = UIDrawCall.Clipping.SoftClip;
        panel.baseClipRegion = new(0, 0, 4, 2);
        game.Load("spark");
        game.Run("""
            local panel = EbonEngine.GameObject.Find('panel')
            fx = play('spark', PlayLoop)
            fx:GetGameobject().Transform:SetParent(panel.Transform)
            panel:Add('ParticleClipHelper').m_clipInterval = 0.5
            """);
        game.Step();
        var material = game.ObjectOf("fx").Get<Renderer>()!.SharedMaterial!;
        // The last two numbers are one over half the region's size: 4 by 2 gives 1 / 2 and 1 / 1.
        // The first two are the negated centre times these, so the panel at (1, 3) gives (-0.5,
        // -3) below.
        Assert.Equal(("J/Particles/AdditiveClip 1", new(0, 0, 0.5f, 1)), (material.Shader.Name, material.GetVector("_Area")));
        panel.Transform.Position = new(1, 3, 0);
        // Ten steps are about 0.31 seconds, less than the interval of 0.5, so the old area still
        // holds. Twenty are past it.
        game.Step(10);
        Assert.Equal(0, material.GetVector("_Area").X);
        game.Step(10);
        Assert.Equal(new(-0.5f, -3, 0.5f, 1), material.GetVector("_Area"));

        // The next use is outside the panel and must not inherit the clipped shader.
        game.Run("fx:Destroy() fx = play('spark', PlayLoop)");
        Assert.Equal("J/Particles/Additive", game.ObjectOf("fx").Get<Renderer>()!.SharedMaterial!.Shader.Name);
    }
}
