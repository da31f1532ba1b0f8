using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

/// <summary>A widget's rectangle, its anchors, and following world objects.</summary>
public sealed class WidgetTests : IDisposable
{
    readonly PanelStage ui = new();
    public void Dispose() => ui.Dispose();

    static Vector2 Low(UIRect rect) => rect.worldCorners[0].AsVector2() * 360;

    [Fact]
    public void Size_and_pivot_keep_the_pivot_in_its_place()
    {
        var tile = ui.Tile("a", x: 10, y: 20);
        tile.Transform.LocalScale = new(2);
        tile.Transform.LocalEulerAngles = new(0, 0, 90);
        tile.pivot = UIWidget.Pivot.Right;
        Assert.Equal(new(10, 120, 0), PentoTools.Round(tile.Transform.LocalPosition));
        tile.width = 200;
        Assert.Equal(new(10, 120, 0), PentoTools.Round(tile.Transform.LocalPosition));
        Assert.Equal(new Vector3(-200, -50, 0), tile.localCorners[0]);
        tile.rawPivot = UIWidget.Pivot.BottomLeft;
        Assert.Equal(default, tile.localCorners[0]);
        tile.width = -5;
        Assert.Equal(2, tile.width);

        tile.keepAspectRatio = UIWidget.AspectRatioSource.BasedOnWidth;
        tile.aspectRatio = 2;
        tile.width = 50;
        Assert.Equal((50, 25), (tile.width, tile.height));
        tile.depth = 5000;
        Assert.Equal(950, tile.depth);
        tile.depth = -2000;
        Assert.Equal(-999, tile.depth);
    }

    [Fact]
    public void An_old_layout_has_the_size_as_scale_but_an_enlarged_widget_keeps_its_own_when_it_is_shown_again()
    {
        var tile = ui.Tile("a");
        tile.Transform.LocalScale = new(300, 20, 1);
        ui.Step();
        Assert.Equal((300, 20, Vector3.One), (tile.width, tile.height, tile.Transform.LocalScale));

        tile.width = tile.height = 100;
        tile.Transform.LocalScale = new(10);
        tile.GameObject.Active = false;
        tile.GameObject.Active = true;
        ui.Step();
        Assert.Equal((100, 100, new Vector3(10)), (tile.width, tile.height, tile.Transform.LocalScale));
    }

    [Fact]
    public void Bringing_widgets_to_the_front_does_not_use_up_the_depths()
    {
        Tile a = ui.Tile("a", 3), b = ui.Tile("b", 3);
        ui.Step();
        a.BringtoFront();
        a.BringtoFront();
        Assert.Equal(4, a.depth);
        b.BringtoFront();
        Assert.Equal(5, b.depth);

        Tile frame = ui.Tile("c", 940), c = ui.Tile("d", 945);
        ui.Step();
        for (int i = 0; i < 50; i++)
        {
            (i % 2 == 0 ? a : b).BringtoFront();
            c.BringtoFront();
        }
        Assert.Equal((940, 948, 949, 950), (frame.depth, a.depth, b.depth, c.depth));
    }

    [Fact]
    public void Anchors_are_applied_once_after_each_enable_and_targets_come_first()
    {
        Tile target = ui.Tile("a", size: 200), hanging = ui.Tile("b", 1), last = ui.Tile("c", -1);
        hanging.updateAnchors = UIRect.AnchorUpdate.OnUpdate;
        hanging.SetAnchor(target.GameObject, 10, 20, -30, -40);
        last.SetAnchor(hanging.GameObject);
        hanging.Enabled = false;
        hanging.Enabled = true;
        ui.Step(3);
        Assert.Equal((160, 140), (hanging.width, hanging.height));
        Assert.Equal((160, 140), (last.width, last.height));
        Assert.Equal(new Vector3(-10, -10, 0), last.Transform.LocalPosition);

        target.Transform.LocalPosition = new(100, 0, 0);
        ui.Step(3);
        Assert.Equal(-10, hanging.Transform.LocalPosition.X);
        last.GameObject.Active = hanging.GameObject.Active = false;
        ui.Step(1);
        last.GameObject.Active = true;
        hanging.GameObject.Active = true;
        ui.Step(3);
        Assert.Equal((90, 90), (hanging.Transform.LocalPosition.X, last.Transform.LocalPosition.X));

        hanging.updateAnchors = UIRect.AnchorUpdate.OnUpdate;
        target.Transform.LocalPosition = default;
        ui.Step(1);
        Assert.Equal(-10, hanging.Transform.LocalPosition.X);
    }

    [Fact]
    public void A_single_side_can_be_anchored_also_for_the_clip_region_of_a_panel()
    {
        Tile target = ui.Tile("a", x: 100), hanging = ui.Tile("b");
        hanging.anchorType = UIRect.AnchorType.Advanced;
        hanging.leftAnchor.target = target.Transform;
        hanging.leftAnchor.relative = 1;
        hanging.ResetAndUpdateAnchors();
        // From the target's right side at 150 to where the right side was.
        Assert.Equal(2, hanging.width);
        // An explicit update applies the anchors whatever the anchor type.
        hanging.anchorType = UIRect.AnchorType.None;
        hanging.width = 100;
        hanging.ResetAndUpdateAnchors();
        Assert.Equal(2, hanging.width);

        target.height = 60;
        var panel = ui.AddPanel("clip", 1);
        panel.clipping = UIDrawCall.Clipping.SoftClip;
        panel.Transform.LocalPosition = new(30, 40, 0);
        panel.SetAnchor(target.GameObject);
        ui.Step(3);
        Assert.Equal(new(70, -40, 100, 60), Rounded(panel.baseClipRegion));
        panel.topAnchor.target = panel.bottomAnchor.target = null;
        for (int i = 0; i < 3; i++) panel.ResetAndUpdateAnchors();
        Assert.Equal(new(70, -40, 100, 60), Rounded(panel.baseClipRegion));

        static Vector4 Rounded(Vector4 region) => new(MathF.Round(region.X, 2), MathF.Round(region.Y, 2), MathF.Round(region.Z, 2), MathF.Round(region.W, 2));
    }

    [Fact]
    public void A_widget_anchored_to_a_world_object_stays_where_its_rect_was_set()
    {
        new GameObject("eye").Add<Camera>().LayerMask = 1;
        var thing = new GameObject("thing");
        thing.Transform.Position = new(1, 2, 10);
        var tile = ui.Tile("a");
        tile.pivot = UIWidget.Pivot.Left;
        tile.SetAnchor(thing, -50, -50, 50, 50);
        ui.Step(2);
        tile.SetRect(10, 20, 60, 40);
        tile.UpdateAnchors();
        Assert.Equal((new Vector3(10, 40, 0), 60, 40), (tile.Transform.LocalPosition, tile.width, tile.height));
    }

    [Fact]
    public void A_unified_anchor_without_targets_uses_the_parent_rect()
    {
        var window = ui.Tile("a", size: 400);
        var tile = ui.Tile("b", 1, parent: window.GameObject);
        tile.anchorType = UIRect.AnchorType.Unified;
        tile.ResetAnchors();
        ui.Step(3);
        Assert.Equal((400, 400), (tile.width, tile.height));
        var full = ui.Tile("c", 2);
        full.anchorType = UIRect.AnchorType.Unified;
        ui.Step(3);
        Assert.Equal((1280, 720), (full.width, full.height));
    }

    [Fact]
    public void A_widget_follows_a_world_object_on_or_off_the_screen()
    {
        var eye = new GameObject("eye") { Tag = "MainCamera" }.Add<Camera>();
        eye.LayerMask = 1;
        var target = new GameObject("thing").Transform;
        eye.FieldOfView = 90;
        target.Position = new(2, 1, 10);   // so far ahead, the camera sees 10 up and 10 down
        var tile = ui.Tile("a");
        tile.SetFollowTarget(target, false);
        ui.Step();
        Assert.Equal(new(72 - 50, 36 - 50), PanelStage.Places(ui.Draws[0])[0]);
        target.Position = new(0, 0, -10);
        ui.Step();
        Assert.True(Low(tile).X < -5000);

        tile.SetFollowTarget(target, true);
        float Height(float distance)
        {
            target.Position = new(0, 0, distance);
            ui.Step();
            return eye.WorldToScreen(target.Position + tile.Transform.LossyScale.Y * Vector3.UnitY).Y - eye.WorldToScreen(target.Position).Y;
        }
        Assert.Equal(Height(5), Height(50), 0.5);
        Assert.True(ui.Panel.is3DHudFollow);

        eye.Enabled = false;
        var next = new GameObject("next") { Tag = "MainCamera" }.Add<Camera>();
        next.LayerMask = 1;
        next.Transform.Rotation = Angles.FromEuler(new(0, 30, 0));
        ui.Step();
        Assert.Equal(30, tile.Transform.Rotation.ToEuler().Y, 0.1f);
        EngineObject.DestroyNow(tile);
        ui.Step();
        Assert.False(ui.Panel.is3DHudFollow);
    }
}
