/*
 * Checks how clipping panels pick a shader variant, cull widgets and keep content inside their
 * region. Each test builds panels and tiles on a PanelStage, which xUnit creates anew with the
 * class for each test, runs frames with Step and then reads ui.Draws or the panel. A change to a
 * panel reaches the draws with a later Step, so the order of change, step and assertion matters.
 * Clip builds the regions, nested when it is given a parent.
 */
using System.Numerics;
using Client.Toolkit;
using EbonEngine;
using Clipping = Client.Toolkit.UIDrawCall.Clipping;

namespace Toolkit.Tests;

public sealed class ClippingTests : IDisposable
{
    readonly PanelStage ui = new();
    public void Dispose() => ui.Dispose();

    /// <summary>
    /// Depth is one more than the parent's, or 1 without a parent, so nested panels rise in depth.
    /// The region is a centre and a full size: size 200 reaches from -100 to 100. Softness is
    /// zeroed, so a test that needs soft edges sets them itself.
    /// </summary>
    UIPanel Clip(UIPanel? parent = null, float x = 0, int size = 200)
    {
        var panel = ui.AddPanel("clip", (parent?.depth ?? 0) + 1, parent?.GameObject);
        panel.Transform.LocalPosition = new(x, 0, 0);
        panel.clipping = Clipping.SoftClip;
        panel.baseClipRegion = new(0, 0, size, size);
        panel.clipSoftness = default;
        return panel;
    }

    [Fact]
    public void The_shader_variant_matches_the_number_of_clip_regions_and_gets_their_ranges()
    {
        var outer = Clip(x: 100);
        var inner = Clip(outer, x: 50, size: 100);
        inner.Transform.LocalPosition = new(50, 20, 0);
        inner.Transform.LocalScale = new(2);
        outer.baseClipRegion = new(0, 0, 200, 400);
        inner.clipSoftness = new(10, 0);
        ui.Tile("a", parent: inner.GameObject);
        ui.Step(3);
        var material = Assert.Single(ui.Draws).Material;
        Assert.Equal("Hidden/Unlit/Transparent Colored 2", material.Shader.Name);
        // Index 0 is the tile's own panel. The last two numbers are one over half the size: 100
        // wide gives 1 / 50 = 0.02. In the arguments below, softness 10 gives 50 / 10 = 5, and
        // softness 0 gives 1000.
        Assert.Equal(new(0, 0, 0.02f, 0.02f), material.GetVector("_ClipRange0"));
        Assert.Equal(new(5, 1000, 0, 1), material.GetVector("_ClipArgs0"));
        // The outer region in the inner panel's space: 25 to the left, 10 down and half as large.
        Assert.Equal(new(0.5f, 0.1f, 0.02f, 0.01f), material.GetVector("_ClipRange1"));

        // A region that constrains without clipping drops out of the count, which leaves one for
        // the shader.
        outer.clipping = Clipping.ConstrainButDontClip;
        ui.Step(1);
        Assert.Equal("Hidden/Unlit/Transparent Colored 1", ui.Draws[0].Material.Shader.Name);
        var mask = new Texture(2, 2);
        inner.clipping = Clipping.TextureMask;
        inner.clipTexture = mask;
        ui.Step(1);
        Assert.Equal("Hidden/Unlit/Transparent Colored (TextureClip)", ui.Draws[0].Material.Shader.Name);
        Assert.Same(mask, ui.Draws[0].Material.GetTexture("_ClipTex"));
        Assert.Equal(new(0, 0, 0.02f, 0.02f), ui.Draws[0].Material.GetVector("_ClipRange0"));
        // The outer region still only constrains, so nothing clips any more and the plain shader
        // has to return.
        inner.clipping = Clipping.None;
        ui.Step(1);
        Assert.Equal("Unlit/Transparent Colored", ui.Draws[0].Material.Shader.Name);
    }

    [Fact]
    public void A_clipped_shader_variant_is_replaced_by_the_variant_that_is_needed()
    {
        var panel = Clip();
        var tile = ui.Tile("a", parent: panel.GameObject);
        tile.Look!.Shader = ResCommon.instance.findShader!("Hidden/Unlit/Transparent Colored 2")!;
        ui.Step(3);
        Assert.Equal("Hidden/Unlit/Transparent Colored 1", ui.Draws[0].Material.Shader.Name);
    }

    [Fact]
    public void Of_six_nested_regions_the_innermost_four_clip()
    {
        UIPanel? panel = null;
        // Sizes run from 600 for the outermost panel to 100 for the innermost, each a child of the
        // one before.
        for (int size = 600; size > 0; size -= 100) panel = Clip(panel, size: size);
        ui.Tile("a", parent: panel!.GameObject);
        ui.Step(3);
        var material = Assert.Single(ui.Draws).Material;
        Assert.Equal(6, panel.clipCount);
        Assert.Equal("Hidden/Unlit/Transparent Colored 4", material.Shader.Name);
        // Ranges 0 to 3 belong to sizes 100, 200, 300 and 400, so the last one is 1 / (400 / 2).
        Assert.Equal(1f / 200, material.GetVector("_ClipRange3").Z, 0.00001f);
    }

    [Fact]
    public void Culled_widgets_are_not_drawn_until_they_are_scrolled_in()
    {
        var panel = Clip();
        Tile inside = ui.Tile("a1", parent: panel.GameObject), outside = ui.Tile("a2", x: 300, parent: panel.GameObject);
        var seen = new List<bool>();
        outside.onVisibleChange = seen.Add;
        int moves = 0;
        panel.onClipMove = _ => moves++;
        ui.Step(3);
        Assert.Equal("a1", ui.Runs(panel));
        Assert.Equal(0, outside.Fills);

        // The offset and the panel move by opposite amounts, so the window stays put while its
        // content scrolls. The tile at 300 then appears around 0, with corners at -50 and 50.
        panel.clipOffset = new(300, 0);
        panel.Transform.LocalPosition = new(-300, 0, 0);
        ui.Step(1);
        Assert.Equal("a2", ui.Runs(panel));
        Assert.Equal((false, true), (seen[0], seen[^1]));
        Assert.Equal([new(-50, -50), new(-50, 50), new(50, 50), new(50, -50)], PanelStage.Places(ui.Draws[0]));

        // Changes of 0.0005 are too small to report; the single move counted is the scroll above.
        panel.baseClipRegion = new(0.0005f, 0, 200, 200);
        panel.clipOffset = new(300.0005f, 0);
        Assert.Equal(1, moves);

        // With this flag set, SetVisibleByPanel decides instead of the region: the tile at 0 is
        // drawn although the region now spans 200 to 400, and the one at 300 is not. Removing the
        // clipping must not undo that.
        inside.ignorCaculateVisible = true;
        outside.ignorCaculateVisible = true;
        inside.SetVisibleByPanel(true);
        outside.SetVisibleByPanel(false);
        ui.Step(1);
        Assert.Equal("a1", ui.Runs(panel));
        panel.clipping = Clipping.None;
        ui.Step(1);
        Assert.Equal("a1", ui.Runs(panel));
    }

    /// <summary>
    /// The region spans -90 to 110 and -30 to 70. Content that fits is moved in: left -150 needs
    /// 60, top 160 needs -90. Wider content has to cover the region: 610 wide and ending at 110 it
    /// already does, while 300 wide from -50 leaves a gap of 40 on the left.
    /// </summary>
    [Theory]
    [InlineData(-50, 0, 50, 10, 0, 0)]
    [InlineData(-150, 150, -50, 160, 60, -90)]
    [InlineData(-500, 0, 110, 0, 0, 0)]
    [InlineData(-50, -20, 250, 20, -40, 0)]
    public void Content_is_kept_in_the_region_or_fills_it(float left, float bottom, float right, float top, float x, float y)
    {
        var panel = Clip();
        panel.baseClipRegion = new(10, 20, 200, 100);
        ui.Step();
        Assert.Equal(new Vector3(x, y, 0), panel.CalculateConstrainOffset(new(left, bottom), new(right, top)));
    }

    [Fact]
    public void A_panel_that_is_always_on_screen_is_never_frustum_culled()
    {
        var panel = ui.AddPanel("far", 1);
        ui.Tile("a", x: 5000, parent: panel.GameObject);
        ui.Step(3);
        Assert.Empty(ui.Draws);
        panel.alwaysOnScreen = true;
        ui.Step(2);
        Assert.Single(ui.Draws);
    }

    [Fact]
    public void Two_panels_may_swap_places_in_the_hierarchy()
    {
        var outer = Clip();
        var inner = Clip(outer);
        ui.Step();
        inner.Transform.SetParent(ui.Panel.Transform);
        // The old parent is inactive while it goes below its former child, so activating it has to
        // find the new parent and count both regions.
        outer.GameObject.Active = false;
        outer.Transform.SetParent(inner.Transform);
        outer.GameObject.Active = true;
        Assert.Equal((ui.Panel, inner), (inner.parentPanel, outer.parentPanel));
        Assert.Equal(2, outer.clipCount);
    }

    [Fact]
    public void A_growing_clip_region_reveals_the_widgets_of_child_panels()
    {
        var outer = Clip();
        var inner = ui.AddPanel("inner", 2, outer.GameObject);
        ui.Tile("a", x: 300, parent: inner.GameObject);
        ui.Step(3);
        Assert.Empty(ui.Draws);
        // Only the outer panel changes, yet the tile belongs to the inner one, so culling there
        // must be repeated. Half of 800 reaches 400, beyond the tile at 300.
        outer.baseClipRegion = new(0, 0, 800, 200);
        ui.Step(1);
        Assert.Single(ui.Draws);
    }
}
