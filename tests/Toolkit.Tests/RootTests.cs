/*
 * Checks how a UI root turns the size of the screen into virtual pixels, and how the tools build
 * one UI per layer. A test opens a stage of a given size, adds a UIRoot to a new object and reads
 * what the root computed; where the outcome depends on frames, it steps the stage first. The stage
 * must exist before the objects, and its disposal ends the test's world. AnchorListener sits below
 * a root and counts the anchor updates that reach it.
 */
using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

public class RootTests
{
    /// <summary>
    /// The height is held between 320 and 1536, and the adjustment is virtual height over real
    /// height: 320 / 200 = 1.6 and 1536 / 3072 = 0.5, while 800 lies within the limits and stays.
    /// </summary>
    [Theory]
    [InlineData(400, 200, 320, 1.6)]
    [InlineData(1000, 800, 800, 1)]
    [InlineData(3000, 3072, 1536, 0.5)]
    public void A_flexible_ui_keeps_the_screens_height_within_limits(int width, int height, int active, float adjustment)
    {
        using var stage = new Stage(width, height);
        var root = new GameObject().Add<UIRoot>();
        Assert.Equal(active, root.activeHeight);
        Assert.Equal(adjustment, root.pixelSizeAdjustment, 0.0001);
    }

    /// <summary>
    /// The expected heights follow from a design of 1136 x 640. Fitting the width needs 1136 * 1536
    /// / 2048 = 852, or 568 at a width of 3072; fitting the height needs 640. With both flags the
    /// larger value wins, so that nothing is cut off; with neither, the smaller one.
    /// </summary>
    [Theory]
    [InlineData(2048, true, true, 852)]
    [InlineData(2048, false, true, 640)]
    [InlineData(2048, true, false, 852)]
    [InlineData(2048, false, false, 640)]
    [InlineData(3072, true, true, 640)]
    [InlineData(3072, false, true, 640)]
    [InlineData(3072, true, false, 568)]
    [InlineData(3072, false, false, 568)]
    public void A_constrained_ui_fits_its_design_into_the_screen(int width, bool fitWidth, bool fitHeight, int active)
    {
        using var stage = new Stage(width, 1536);
        var root = new GameObject().Add<UIRoot>();
        root.scalingStyle = UIRoot.Scaling.ConstrainedOnMobiles;
        root.fitWidth = fitWidth;
        root.fitHeight = fitHeight;
        Assert.Equal(active, root.activeHeight);
    }

    [Fact]
    public void The_root_scales_its_content_to_the_screen_and_updates_anchors_only_on_changes()
    {
        using var stage = new Stage(1280, 720);
        var root = new GameObject().Add<UIRoot>();
        root.scalingStyle = UIRoot.Scaling.Constrained;
        var hearing = new GameObject("below", root.Transform).Add<AnchorListener>();
        stage.Step(3);
        // The virtual height of 640 spans two world units, hence 2 / 640 on each axis.
        Assert.Equal(new Vector3(2f / 640), root.Transform.LocalScale);
        Assert.Equal(0, hearing.Updates);
        root.manualHeight = 800;
        stage.Step(3);
        Assert.Equal(1, hearing.Updates);

        Assert.Same(root, UIRoot.ActiveMainRoot);
        root.GameObject.Active = false;
        Assert.Null(UIRoot.ActiveMainRoot);
    }

    [Fact]
    public void A_dense_screen_has_fewer_virtual_pixels()
    {
        using var stage = new Stage(1280, 720);
        var root = new GameObject().Add<UIRoot>();
        root.adjustByDPI = true;
        stage.Window.SetDpi(480);
        stage.Step();
        // 480 dpi is five times 96, so 720 shrinks to 144 and 100 to 20. Once 0 dpi is reported
        // nothing shrinks, and the odd 101 comes back as the even 102.
        Assert.Equal(144, root.activeHeight);
        Assert.Equal(20, PentoMath.AdjustByDPI(100));
        stage.Window.SetDpi(0);
        stage.Step();
        Assert.Equal(102, PentoMath.AdjustByDPI(101));
    }

    [Fact]
    public void A_ui_is_made_once_for_each_layer()
    {
        using var stage = new Stage();
        Client.Core.GameLayers.SetNames();
        var scene = new GameObject("scene").Add<Camera>();
        scene.Depth = 3;
        var panel = PentoTools.CreateUI(false);
        Assert.Equal("UI Root", panel.Name);
        Assert.Equal(5, panel.GameObject.Layer);
        var camera = panel.Transform.Find("Camera")!.Get<Camera>()!;
        // The new camera draws one step above the scene's depth of 3 and sees layer 5 alone; the
        // scene's camera loses that layer, or the UI would be drawn twice.
        Assert.Equal((4, ClearMode.Depth, 1 << 5, true), (camera.Depth, camera.Clear, camera.LayerMask, camera.Orthographic));
        Assert.Equal(0, scene.LayerMask & 1 << 5);
        Assert.Same(panel, PentoTools.CreateUI(false));
        var other = PentoTools.CreateUI(false, 8);
        Assert.Equal(8, other.GameObject.Layer);
        Assert.Same(other, PentoTools.CreateUI(false, 8));
        Assert.Equal(2, UICamera.list.size);

        var solid = PentoTools.CreateUI(true);
        Assert.Equal("UI Root (3D)", solid.Name);
        Assert.Equal(new Vector3(0, 0, -700), solid.Transform.Find("Camera")!.LocalPosition);
    }
}

public partial class AnchorListener : ScriptBehaviour
{
    public int Updates;
    void UpdateAnchors() => Updates++;
}
