/*
 * Tests how UIDepthHelper sorts a 3D model into the render queue among the widgets of a panel, and
 * what happens to the model's materials meanwhile. A test builds a model with Model, hands it to
 * UIDepthHelper.Begin, sets a depth and steps the stage, so that the panel can rebuild its draw
 * calls. It then compares the queue of the renderer's current material with the queues of the draw
 * calls. The models start with the one material paint, so a comparison with paint tells whether
 * the helper has put a copy in its place.
 */
using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

public sealed class DepthHelperTests : IDisposable
{
    readonly SpriteWall wall = new();
    /// <summary>
    /// Its queue starts at 2000, far below the 3000 where the panel's draw calls begin, so a queue
    /// of 2000 means that nothing has sorted the material.
    /// </summary>
    readonly Material paint = new(Shader.Find("Lit"));
    public void Dispose() => wall.Dispose();

    /// <summary>
    /// The type argument picks the kind of model: a MeshCollider stands for an ordinary one, while
    /// a SkeletonAnimation makes the helper clip the model at the edges of its panel.
    /// </summary>
    GameObject Model<T>() where T : Component, new()
    {
        var model = PentoTools.AddChild(wall.Panel);
        model.Transform.LocalScale = new(80);
        model.Add<MeshFilter>().Mesh = Mesh.CreateCube();
        model.Add<MeshRenderer>().SharedMaterial = paint;
        model.Add<T>();
        return model;
    }

    /// <summary>
    /// Reads SharedMaterial because Material may give the renderer an instance of its own, and then
    /// the look itself would change what the tests compare.
    /// </summary>
    static Material MaterialOf(GameObject model) => model.Get<MeshRenderer>()!.SharedMaterial!;

    [Fact]
    public void A_model_is_drawn_between_the_widgets_around_it()
    {
        // Both sprites use one atlas and so one material. The model has to split them into two
        // draw calls, or there would be no gap in the queue for it.
        var atlas = wall.Atlas(SpriteWall.SpriteData("one", 0, 0, 8, 8));
        UISprite below = wall.Sprite(atlas, "one"), above = wall.Sprite(atlas, "one");
        var model = Model<MeshCollider>();
        var helper = UIDepthHelper.Begin(model, isShareMaterial: false);
        below.depth = 1;
        helper.depth = 2;
        above.depth = 3;
        wall.Stage.Step(3);

        int queue = MaterialOf(model).Queue;
        // Draw calls are 5 apart in these tests, so with 3000 below and 3010 above the model must
        // lie from 3001 to 3009.
        Assert.InRange(queue, below.drawCall!.renderQueue + 1, above.drawCall!.renderQueue - 1);
        Assert.Equal(2000, paint.Queue);
        Assert.Equal(new Vector3(80), model.Transform.LocalScale);
        Assert.Contains(wall.Stage.Draws, draw => draw.Material == MaterialOf(model));
        // The helper's draw call has a mesh too, but that one just holds the place in the order.
        // If it were drawn, it would appear in addition to the model.
        Assert.DoesNotContain(wall.Stage.Draws, draw => draw.Mesh == helper.drawCall!.Get<MeshFilter>()!.Mesh);

        UIDepthHelper.End(model);
        wall.Stage.Step();
        Assert.Null(model.Get<UIDepthHelper>());
    }

    [Fact]
    public void Two_models_modify_their_shared_material_only_if_sharing_is_on()
    {
        GameObject one = Model<MeshCollider>(), other = Model<MeshCollider>();
        UIDepthHelper.Begin(one, isShareMaterial: false).depth = 1;
        UIDepthHelper.Begin(other, isShareMaterial: true).depth = 2;
        wall.Stage.Step(3);
        Assert.NotSame(paint, MaterialOf(one));
        Assert.Same(paint, MaterialOf(other));
        // With sharing on, the helper writes the queue into paint itself, so paint now has the
        // queue of the second model, at depth 2, and the copy of the first lies below it.
        Assert.True(MaterialOf(one).Queue < paint.Queue);

        var own = MaterialOf(one);
        // Hiding and showing must bring back the same copy. A new one each time would lose what
        // scripts had changed on it.
        one.Active = false;
        one.Active = true;
        wall.Stage.Step(2);
        Assert.Same(own, MaterialOf(one));
    }

    [Fact]
    public void A_skeleton_is_clipped_by_its_panel()
    {
        // The shader must be set before Begin, so that the copy starts from one that has a clipped
        // variant.
        var plain = paint.Shader = wall.Game.findShader!("Unlit/Transparent Colored")!;
        var skeleton = Model<SkeletonAnimation>();
        skeleton.Transform.LocalPosition = new(10, 5, 0);
        UIDepthHelper.Begin(skeleton, isShareMaterial: false);
        wall.Screen.Panel.clipping = UIDrawCall.Clipping.SoftClip;
        wall.Screen.Panel.baseClipRegion = new(30, -10, 200, 100);
        wall.Stage.Step(3);
        var shown = MaterialOf(skeleton);
        Assert.Equal("Hidden/Unlit/Transparent Colored 1", shown.Shader.Name);
        // The region has its centre at (30, -10) and half sizes of 100 and 50. The skeleton's
        // origin at (10, 5) becomes (10 - 30) / 100 = -0.2 and (5 + 10) / 50 = 0.3, and its scale
        // of 80 becomes 80 / 100 = 0.8 and 80 / 50 = 1.6.
        Assert.Equal(new Vector4(-0.2f, 0.3f, 0.8f, 1.6f), shown.GetVector("_ClipRange0"));
        // The first two numbers are the half sizes 100 and 50 divided by 4. The last two are the
        // sine and cosine of the skeleton's turn, here 0 degrees.
        Assert.Equal(new Vector4(25, 12.5f, 0, 1), shown.GetVector("_ClipArgs0"));

        wall.Screen.Panel.clipping = UIDrawCall.Clipping.None;
        wall.Stage.Step(3);
        Assert.Same(plain, MaterialOf(skeleton).Shader);
    }

    /// <summary>A corner of the figure in the clip region's units, as the shader computes it.</summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(30, 1)]
    [InlineData(30, -1)]
    [InlineData(-130, -1)]
    public void A_skeleton_below_a_group_is_clipped_at_the_edges_of_its_panel_also_turned_and_mirrored(float turn, float mirror)
    {
        paint.Shader = wall.Game.findShader!("Unlit/Transparent Colored")!;
        var skeleton = Model<SkeletonAnimation>();
        // The group adds its own offset of (40, 20), so the helper must use the place relative to
        // the panel, (50, 25), and not the local position (10, 5).
        var group = PentoTools.AddChild(wall.Panel);
        group.Transform.LocalPosition = new(40, 20, 0);
        skeleton.Transform.SetParent(group.Transform, keepWorld: false);
        skeleton.Transform.LocalPosition = new(10, 5, 0);
        skeleton.Transform.LocalScale = new(80 * mirror, 80, 80);
        skeleton.Transform.LocalRotation = Angles.FromEuler(new(0, 0, turn));
        UIDepthHelper.Begin(skeleton, isShareMaterial: false);
        wall.Screen.Panel.clipping = UIDrawCall.Clipping.SoftClip;
        wall.Screen.Panel.baseClipRegion = new(30, -10, 200, 100);
        wall.Stage.Step(3);

        Vector4 range = MaterialOf(skeleton).GetVector("_ClipRange0"), args = MaterialOf(skeleton).GetVector("_ClipArgs0");
        var corner = new Vector2(0.5f, 0.25f);
        // Turns the corner by the angle whose sine is args.Z and whose cosine is args.W. A
        // mirrored figure turned by 30 degrees equals one turned by -30 and then flipped, so signs
        // in the range and the angle have to change together.
        var turned = new Vector2(corner.X * args.W - corner.Y * args.Z, corner.X * args.Z + corner.Y * args.W);
        var place = wall.Panel.Transform.ToLocalPoint(skeleton.Transform.ToWorldPoint(new(corner, 0)));
        // Without turn and mirror the corner lies at 50 + 0.5 * 80 = 90 and 25 + 0.25 * 80 = 45 in
        // the panel, which gives (90 - 30) / 100 = 0.6 and (45 + 10) / 50 = 1.1 on both sides.
        Assert.Equal((place.X - 30) / 100, turned.X * range.Z + range.X, 0.001f);
        Assert.Equal((place.Y + 10) / 50, turned.Y * range.W + range.Y, 0.001f);
    }

    /// <summary>
    /// The script may take the material before the helper has run a frame (0) or after it has
    /// settled (3). Either way the helper has to go on with that very instance, since a fresh copy
    /// of paint would be white again.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    public void A_tinted_skeleton_keeps_its_colour_when_the_window_changes(int frames)
    {
        var skeleton = Model<SkeletonAnimation>();
        UIDepthHelper.Begin(skeleton, isShareMaterial: false);
        wall.Stage.Step(frames);
        var tinted = skeleton.Get<MeshRenderer>()!.Material!;
        tinted.Color = Color.Red;
        wall.Stage.Step(3);
        wall.Screen.Panel.clipping = UIDrawCall.Clipping.SoftClip;
        wall.Stage.Step(3);
        Assert.Equal(Color.Red, MaterialOf(skeleton).Color);
        Assert.Equal((tinted, Color.White), (MaterialOf(skeleton), paint.Color));
    }

    [Fact]
    public void A_renderer_added_while_the_model_is_hidden_gets_a_copy_of_its_material()
    {
        var model = Model<MeshCollider>();
        var helper = UIDepthHelper.Begin(model, isShareMaterial: false);
        wall.Stage.Step(3);
        model.Active = false;
        var worldMaterial = new Material(Shader.Find("Lit"));
        // The sword comes in while the model is inactive, so the helper can find it at the
        // earliest when the model is shown again. Its world material must keep 2000, as other
        // objects may use it.
        var sword = new GameObject("sword", model.Transform);
        sword.Add<MeshRenderer>().SharedMaterial = worldMaterial;
        model.Active = true;
        wall.Stage.Step(3);
        Assert.Equal((2000, helper.drawCall!.renderQueue), (worldMaterial.Queue, MaterialOf(sword).Queue));
    }

    [Fact]
    public void A_model_whose_origin_is_just_outside_the_clip_region_keeps_its_place_in_the_order()
    {
        var model = Model<MeshCollider>();
        model.Transform.LocalScale = Vector3.One;
        // The region ends at x = 100 and the origin lies at 120. The helper must not drop its draw
        // call as out of sight, because the model would then lose its queue. As the sole draw call
        // it gets 3000.
        model.Transform.LocalPosition = new(120, 0, 0);
        wall.Screen.Panel.clipping = UIDrawCall.Clipping.SoftClip;
        wall.Screen.Panel.baseClipRegion = new(0, 0, 200, 100);
        UIDepthHelper.Begin(model, isShareMaterial: false);
        wall.Stage.Step(3);
        Assert.Equal(3000, MaterialOf(model).Queue);
    }

    [Fact]
    public void A_model_in_a_clipped_panel_needs_no_clipped_shader()
    {
        var asked = new List<string>();
        var find = wall.Game.findShader!;
        // Records the names and passes them on to the previous function, so the list stays empty
        // just when nobody looks for a shader while an ordinary model is being sorted.
        wall.Game.findShader = name =>
        {
            asked.Add(name);
            return find(name);
        };
        wall.Screen.Panel.clipping = UIDrawCall.Clipping.SoftClip;
        UIDepthHelper.Begin(Model<MeshCollider>(), isShareMaterial: false);
        wall.Stage.Step(3);
        Assert.Empty(asked);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_painted_or_faded_model_moves_with_the_widgets_around_it_and_has_its_own_queue_in_the_end(bool isFaded)
    {
        var model = Model<MeshCollider>();
        var helper = UIDepthHelper.Begin(model, isShareMaterial: false);
        wall.Stage.Step(3);
        var renderer = model.Get<MeshRenderer>()!;
        var before = renderer.SharedMaterial;
        // Two ways in which a script replaces the helper's copy: with a new material, or by
        // painting the instance that Material returns.
        if (isFaded) renderer.SharedMaterial = new Material(before!);
        else renderer.Material!.Color = Color.Red;
        for (int depth = 1; depth <= 2; depth++)
        {
            helper.depth = depth * 2;
            // The sprite of each round has an atlas of its own and so adds a draw call below the
            // model, which moves from 3005 to 3010. The earlier copy has to move along with the
            // current material, as a script may put it back.
            wall.Sprite(wall.Atlas(SpriteWall.SpriteData("one", 0, 0, 8, 8)), "one").depth = depth;
            wall.Stage.Step(3);
            Assert.Equal((helper.drawCall!.renderQueue, 3000 + depth * 5), (MaterialOf(model).Queue, before!.Queue));
        }
        UIDepthHelper.End(model);
        Assert.Equal(2000, MaterialOf(model).Queue);
    }

    [Fact]
    public void Neighbours_that_share_a_material_each_follow_their_own_draw_call()
    {
        var swords = new List<Material>();
        for (int depth = 1; depth <= 2; depth++)
        {
            var model = Model<MeshCollider>();
            // Both models share paint, and one material can't have two queues. The swords have
            // materials of their own, so they show which draw call each helper follows.
            swords.Add(new GameObject("sword", model.Transform).Add<MeshRenderer>().SharedMaterial = new Material(Shader.Find("Lit")));
            UIDepthHelper.Begin(model, isShareMaterial: true).depth = depth;
        }
        wall.Stage.Step(3);
        // At its default depth the sprite goes below both models and pushes them from 3000 and
        // 3005 to 3005 and 3010.
        wall.Sprite(wall.Atlas(SpriteWall.SpriteData("one", 0, 0, 8, 8)), "one");
        wall.Stage.Step(3);
        Assert.Equal([3005, 3010], swords.Select(static sword => sword.Queue));
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(false, false)]
    [InlineData(false, true)]
    public void A_part_keeps_a_depth_of_its_own_until_its_helper_ends(bool isFirst, bool isOnSkeleton)
    {
        GameObject model = Model<MeshCollider>(), part = Model<MeshCollider>();
        part.Transform.SetParent(model.Transform);
        if (isOnSkeleton)
        {
            var skeleton = Model<SkeletonAnimation>();
            skeleton.Transform.SetParent(model.Transform);
            part.Transform.SetParent(skeleton.Transform);
            UIDepthHelper.Begin(skeleton, isShareMaterial: false).depth = 3;
        }
        // The part's helper may exist before that of the model around it or come later. In both
        // orders the outer helper has to leave the part's renderer alone.
        if (isFirst) UIDepthHelper.Begin(part, isShareMaterial: false).depth = 2;
        UIDepthHelper.Begin(model, isShareMaterial: false).depth = 1;
        UIDepthHelper.Begin(part, isShareMaterial: false).depth = 2;
        wall.Stage.Step(2);
        // A second Begin makes the helper look for renderers again, and even then it must not take
        // the part.
        UIDepthHelper.Begin(model, isShareMaterial: false);
        wall.Stage.Step(2);
        Assert.Equal((3000, 3005), (MaterialOf(model).Queue, MaterialOf(part).Queue));

        UIDepthHelper.End(part);
        wall.Stage.Step();
        // Without a helper of its own the part falls to the model's, at 3000. This holds below a
        // skeleton at depth 3 too: the skeleton's helper doesn't take renderers of its children.
        Assert.Equal((3000, 3000), (MaterialOf(model).Queue, MaterialOf(part).Queue));
    }

    [Fact]
    public void A_part_that_shares_the_materials_of_a_sorted_model_is_drawn_behind_it()
    {
        GameObject model = Model<MeshCollider>(), part = Model<MeshCollider>();
        part.Transform.SetParent(model.Transform);
        // Gives model and part different materials, since two depths need two queues. The model's
        // helper has already sorted the part when the part's own helper starts.
        model.Get<MeshRenderer>()!.SharedMaterial = new Material(paint);
        UIDepthHelper.Begin(model, isShareMaterial: false).depth = 2;
        wall.Stage.Step(2);
        UIDepthHelper.Begin(part, isShareMaterial: true).depth = 1;
        wall.Stage.Step(2);
        Assert.Equal((3005, 3000), (MaterialOf(model).Queue, MaterialOf(part).Queue));
    }

    [Fact]
    public void A_model_that_leaves_a_window_has_its_own_materials_back()
    {
        GameObject window = Model<MeshCollider>(), model = Model<MeshCollider>();
        UIDepthHelper.Begin(window, isShareMaterial: false);
        wall.Stage.Step(2);
        model.Transform.SetParent(window.Transform);
        UIDepthHelper.Begin(model, isShareMaterial: false);
        wall.Stage.Step(2);
        UIDepthHelper.End(model);
        // The model leaves in the same frame in which its helper ends, so the window's helper gets
        // no frame to take it over, and paint itself must be back.
        model.Transform.SetParent(null);
        wall.Stage.Step(2);
        Assert.Same(paint, MaterialOf(model));
    }

    [Fact]
    public void A_model_that_has_left_a_window_is_not_sorted_when_the_next_one_comes()
    {
        paint.RenderQueue = 2000;
        GameObject window = Model<MeshCollider>(), model = Model<MeshCollider>(), next = Model<MeshCollider>();
        model.Transform.SetParent(window.Transform);
        UIDepthHelper.Begin(window, isShareMaterial: false);
        wall.Stage.Step(2);
        model.Transform.SetParent(null);
        model.Get<MeshRenderer>()!.SharedMaterial = paint;
        next.Transform.SetParent(window.Transform);
        // The second Begin has to find the new child and also forget the one that left. Otherwise
        // the helper would go on sorting that one and change paint or replace it.
        UIDepthHelper.Begin(window, isShareMaterial: false);
        wall.Stage.Step(2);
        Assert.Equal((paint, 2000), (MaterialOf(model), paint.Queue));
        Assert.NotSame(paint, MaterialOf(next));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Material_copies_are_destroyed_with_the_helper(bool modelStays)
    {
        var model = Model<MeshCollider>();
        UIDepthHelper.Begin(model, isShareMaterial: false);
        wall.Stage.Step(3);
        var copy = MaterialOf(model);
        if (modelStays) UIDepthHelper.End(model);
        else EngineObject.Destroy(model);
        wall.Stage.Step(2);
        // A destroyed engine object compares equal to null although the variable still refers to
        // it. The copies belong to the helper and go with it, while paint has to survive.
        Assert.True(copy == null && paint != null);
        if (modelStays) Assert.Same(paint, MaterialOf(model));
    }

    [Fact]
    public void A_helper_that_is_removed_and_added_again_in_one_frame_stays()
    {
        var model = Model<MeshCollider>();
        UIDepthHelper.Begin(model, isShareMaterial: false);
        wall.Stage.Step(3);
        UIDepthHelper.End(model);
        // No frame passes between End and Begin, so the removal is still pending and Begin has to
        // cancel it. Otherwise the next step would take away the helper it returned.
        var helper = UIDepthHelper.Begin(model, isShareMaterial: false);
        wall.Stage.Step(3);
        Assert.Same(helper, model.Get<UIDepthHelper>());
        Assert.Equal(helper.drawCall!.renderQueue, MaterialOf(model).Queue);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_copied_model_outlives_its_original(bool isSkeleton)
    {
        var model = isSkeleton ? Model<SkeletonAnimation>() : Model<MeshCollider>();
        UIDepthHelper.Begin(model, isShareMaterial: false);
        wall.Stage.Step(3);
        var copy = model.Clone(wall.Panel.Transform);
        // Destroys the original before the clone has run a frame. The clone must not depend on the
        // original's copies, which are destroyed at this moment.
        EngineObject.DestroyNow(model);
        wall.Stage.Step(3);
        Assert.True(MaterialOf(copy) != null && MaterialOf(copy) != paint);
        Assert.Equal(copy.Get<UIDepthHelper>()!.drawCall!.renderQueue, MaterialOf(copy).Queue);
    }
}
