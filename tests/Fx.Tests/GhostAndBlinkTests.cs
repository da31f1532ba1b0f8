/*
 * Checks ghost and blink components in two ways. The first tests build a bare Stage with a few
 * renderers, step it a set number of frames and read material values such as _intensity and
 * _Offset0. The others open a demo scene in a Viewer and judge the rendered picture by single
 * spots or by Covered, with positions given as fractions of the window and loose bounds. Both
 * kinds rely on step counts, so a change of timing in the components shows up here.
 */
using System.Numerics;
using Client.Core;
using Client.Fx;
using Client.Instances;
using Client.Res;
using EbonEngine;
using Pictures;

namespace Fx.Tests;

/// <summary>The ghosts and blinks that content places on objects, and the demo scenes of all of them on real OpenGL.</summary>
public sealed class GhostAndBlinkTests : IDisposable
{
    public void Dispose()
    {
        ShaderManager.DestroyInstance();
        ModelHierarchyManager.DestroyInstance();
    }

    static Stage NewStage()
    {
        var stage = new Stage();
        ClientShaders.Offer();
        ShaderManager.DestroyInstance();
        ShaderManager.Instance.AddShader(Shader.Find("J/ModelEffect/Ghost"));
        return stage;
    }

    static T AddRenderer<T>(string name, GameObject? parent = null, string shader = "J/Character/Lit") where T : Renderer, new()
    {
        var renderer = new GameObject(name, parent?.Transform).Add<T>();
        renderer.SharedMaterial = new Material(Shader.Find(shader));
        return renderer;
    }

    /// <summary>
    /// Reads the material that is on the renderer now: during a blink this is a copy, not the
    /// material that the test assigned.
    /// </summary>
    static float IntensityOf(Renderer renderer) => renderer.SharedMaterial!.GetFloat("_intensity");

    /// <summary>
    /// A blink needs support in the materials and a list without gaps: the null after a valid
    /// renderer, or the Unlit shader, keeps it from starting at all.
    /// </summary>
    [Theory]
    [InlineData("J/Character/Lit", false, true)]
    [InlineData("J/Character/Lit", true, false)]
    [InlineData("Unlit", false, false)]
    public void A_renderer_blink_runs_once_on_material_copies_if_the_materials_support_it(string shader, bool withGap, bool runs)
    {
        using var stage = NewStage();
        var renderer = AddRenderer<MeshRenderer>("tile", shader: shader);
        var shared = renderer.SharedMaterial!;
        var blink = new GameObject().Add<Blink2DObject>();
        blink.SetRendereringList(withGap ? [renderer, null] : [renderer]);
        stage.Step(5);
        Assert.Equal((runs, runs), (blink.Enabled, IntensityOf(renderer) > 1.5f));
        Assert.False(shared.Properties.Has("_intensity"));
        stage.Step(5);
        Assert.False(blink.Enabled);
        if (runs) Assert.Equal(1, IntensityOf(renderer));
    }

    /// <summary>
    /// A child named like the actor wins alone: in the second row b does not blink, although it is
    /// one of the blinking parts in the first.
    /// </summary>
    [Theory]
    [InlineData("b s t other", "b s t")]
    [InlineData("b actor", "actor")]
    public void A_cutscene_actor_blinks_with_the_child_of_its_own_name_or_else_with_its_parts(string children, string blinking)
    {
        using var stage = NewStage();
        var actor = new GameObject("actor");
        var skins = Array.ConvertAll(children.Split(' '), name => AddRenderer<SkinnedMeshRenderer>(name, actor));
        actor.Add<CinemaBlinkObject>();
        stage.Step(5);
        Assert.Equal(blinking.Split(' '), skins.Where(static skin => IntensityOf(skin) > 1).Select(static skin => skin.Name));
        stage.Step(5);
        Assert.All(skins, static skin => Assert.Equal(1, IntensityOf(skin)));
    }

    [Fact]
    public void The_afterimages_of_the_ghost_shader_follow_the_path_and_glide_back()
    {
        using var stage = NewStage();
        var renderer = AddRenderer<MeshRenderer>("runner");
        var ghost = renderer.GameObject.Add<Ghost>();
        stage.Step();
        for (int x = 1; x <= 5; x++) MoveTo(x);
        Assert.Equal("J/ModelEffect/Ghost", renderer.SharedMaterial!.Shader.Name);
        // Past positions relative to the present one, oldest first: at x = 5 the last four stops
        // 1, 2, 3 and 4 give -4 to -1.
        Assert.Equal([-4, -3, -2, -1], Offsets());
        stage.Step(2);
        // These are 0.8 times -3, -2, -1 and 0: the trail shrinks towards the model once it stands
        // still.
        Assert.Equal([-2.4f, -1.6f, -0.8f, 0], Offsets());
        stage.Step(15);
        Assert.Equal([0, 0, 0, 0], Offsets());

        // The jump pulls the afterimages away from the model again, so the zeros below show that
        // disabling clears the offsets at once, without a step.
        MoveTo(9);
        ghost.SetEnable(false);
        Assert.Equal([0, 0, 0, 0], Offsets());

        void MoveTo(float x)
        {
            renderer.Transform.Position = new Vector3(x, 0, x);
            stage.Step();
        }
        // The path keeps X and Z equal, so an offset whose parts differ is turned into NaN, which
        // matches no expected number.
        float[] Offsets() => [.. Enumerable.Range(0, 4).Select(i => renderer.SharedMaterial!.GetVector("_Offset" + i))
            .Select(static offset => offset.X == offset.Z ? MathF.Round(offset.X, 3) : float.NaN)];
    }

    [Fact]
    public void The_camera_afterimage_trails_its_model_fades_out_and_returns_its_textures()
    {
        using var view = new Viewer(Gallery.Scenes["afterimage"]);
        view.Step(36);
        var afterimage = Camera.Main!.Get<MotionGhost>()!;
        // Where its run began, although the camera has drifted on.
        Assert.InRange(Covered(view, 0.05, 0.15, 0.3, 0.7), 60, int.MaxValue);
        Assert.Equal(3, RenderTexture.BorrowedCount);

        afterimage.Close();
        // With no layer left to draw, the camera shows only the afterimage, so Covered measures
        // its fading alone.
        Camera.Main.LayerMask = 0;
        view.Step(5);
        int visible = Covered(view, 0, 1, 0, 1);
        view.Step(20);
        Assert.InRange(Covered(view, 0, 1, 0, 1), 1, visible / 2);
        view.Step(33);
        Assert.Equal(0, Covered(view, 0, 1, 0, 1));
        view.Step(5);
        Assert.Equal((false, 0), (afterimage.Enabled, RenderTexture.BorrowedCount));
        EngineObject.Destroy(afterimage);
        view.Step(2);
        Assert.Null(GameObject.Find("motionGhostCamera"));
    }

    [Fact]
    public void Each_kind_of_ghost_is_seen_beside_its_model()
    {
        using var view = new Viewer(Gallery.Scenes["ghosts"]);
        view.Step(43);
        Assert.InRange(Covered(view, 0.43, 0.65, 0.24, 0.3), 50, int.MaxValue);
        Assert.True(view[0.54, 0.36] is var soul && soul.B > soul.R * 2 && soul.B > 90, $"a soul copy: {soul}");
        Assert.InRange(Covered(view, 0.46, 0.56, 0.44, 0.49), 50, int.MaxValue);
        Assert.InRange(Covered(view, 0.5, 0.6, 0.54, 0.61), 100, int.MaxValue);
    }

    [Fact]
    public void Blinking_guards_are_brighter_than_the_one_that_does_not_blink()
    {
        using var view = new Viewer(Gallery.Scenes["blinks"]);
        view.Step(7);
        // The first guard does not blink; if its green is 100, the others need 170 to 255.
        int[] greens = [.. ((double[])[0.275, 0.425, 0.575, 0.725]).Select(x => (int)view[x, 0.5].G)];
        Assert.All(greens[1..], green => Assert.InRange(green, greens[0] * 1.7, 255));
    }

    [Fact]
    public void The_crowd_of_baked_guards_moves()
    {
        using var view = new Viewer(Gallery.Scenes["skinning"]);
        Color32[] Row() => [.. Enumerable.Range(0, 400).Select(x => view[0.15 + x / 600.0, 0.45])];
        var before = Row();
        view.Step(8);
        Assert.InRange(Covered(view, 0.15, 0.85, 0.3, 0.65), 3000, int.MaxValue);
        // Each run of 50 neighbouring samples, a twelfth of the window's width, must hold a
        // change, so one moving guard is not enough.
        Assert.All(before.Zip(Row()).Chunk(50), static part => Assert.Contains(part, static spot => spot.First != spot.Second));
    }

    /// <summary>How many spots of a part of the window show more than the background.</summary>
    static int Covered(Viewer view, double left, double right, double top, double bottom)
    {
        var background = view[0.01, 0.02];
        int count = 0;
        // The grid has a step of 0.005 of the window, so counts do not depend on its size in
        // pixels: a part 0.22 wide and 0.06 high has about 44 by 12 spots.
        for (double y = top + 0.002; y < bottom; y += 0.005)
            for (double x = left; x < right; x += 0.005)
                if (Math.Abs(view[x, y].R - background.R) + Math.Abs(view[x, y].B - background.B) > 15) count++;
        return count;
    }
}
