/*
 * Checks the panel update from end to end with tiles on a PanelStage: a test changes widgets or
 * panels, steps frames, and reads the recorded draws, meshes and draw call lists. Tiles whose
 * names start with the same letter share a material and can share a draw call, so names and depths
 * decide how the draws are grouped. Vertices in a mesh are relative to the panel, while
 * PanelStage.Places turns them into screen pixels. Callbacks on the tiles run inside the update
 * and are used to add, remove, close or throw at the worst moment. Several tests step more than
 * one frame first, so that later checks see only the change under test.
 */
using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

/// <summary>The panel update: from a changed widget to the recorded draws.</summary>
public sealed class PanelTests : IDisposable
{
    readonly PanelStage ui = new();
    public void Dispose() => ui.Dispose();

    [Fact]
    public void A_widget_is_drawn_at_its_position_and_follows_its_object()
    {
        var tile = ui.Tile("a", x: 200, y: -50);
        ui.Step();
        var draw = Assert.Single(ui.Draws);
        // The tile is 100 wide and centred on (200, -50), so it spans 150 to 250 and -100 to 0.
        // Corners run from bottom left by way of top left, and the two triangles share the
        // diagonal from 0 to 2.
        Assert.Equal([new(150, -100), new(150, 0), new(250, 0), new(250, -100)], PanelStage.Places(draw));
        Assert.Equal([0, 1, 2, 2, 3, 0], draw.Mesh.Triangles);
        Assert.Same(tile.Look!.MainTexture, draw.Material.MainTexture);
        Assert.Equal("[Pento] a", draw.Material.Name);

        tile.Transform.LocalPosition += new Vector3(10, 0, 0);
        tile.Transform.LocalScale = new(2);
        tile.Transform.LocalEulerAngles = new(0, 0, 90);
        ui.Step(1);
        // The centre is now (210, -50) and the scaled half size 100. A quarter turn takes the
        // bottom left corner from (-100, -100) to (100, -100), which lands on (310, -150).
        Assert.Equal(new(310, -150), PanelStage.Places(ui.Draws[0])[0]);
        tile.Enabled = false;
        ui.Step(1);
        Assert.Empty(ui.Draws);
        // A draw call without widgets has to leave the list, not just be skipped when drawing.
        Assert.Empty(ui.Panel.drawCalls);
    }

    [Fact]
    public void Draw_calls_that_share_a_queue_keep_their_order_however_the_panel_is_tilted()
    {
        // The first two are far apart, so that the tilt brings one nearer to the camera than the other.
        ui.Tile("a", depth: 0, x: -300);
        ui.Tile("b", depth: 1, x: 300);
        ui.Tile("c", depth: 2, x: -300);
        // In this mode the panel gives its draw calls one and the same queue number, so the queue
        // can no longer decide which is drawn first.
        ui.Panel.renderQueue = UIPanel.RenderQueue.Explicit;
        ui.Panel.startingRenderQueue = 3500;
        // Tilting one way and then the other swaps which of the far tiles is nearer, so sorting by
        // distance would show the wrong order for at least one angle.
        foreach (float tilt in new[] { 0f, 40, -40 })
        {
            ui.Panel.Transform.LocalEulerAngles = new(0, tilt, 0);
            ui.Step();
            Assert.Equal(["[Pento] a", "[Pento] b", "[Pento] c"], ui.Draws.Select(draw => draw.Material.Name));
        }
    }

    [Fact]
    public void Each_kind_of_change_does_only_the_work_it_needs()
    {
        // One letter means one mesh: tile 0 has vertices 0 to 3, tile 1 has 4 to 7 and tile 2 has
        // 8 to 11.
        Tile[] tiles = [ui.Tile("a1", x: -200), ui.Tile("a2"), ui.Tile("a3", x: 200)];
        ui.Step(3);
        int[] fills = [.. tiles.Select(static tile => tile.Fills)];
        var mesh = ui.Draws[0].Mesh;
        Vector2 mark = new(7, 7);   // lasts until the first tile is written again
        mesh.ChangeStream(VertexStream.Uv0, 0, [mark]);

        tiles[1].Transform.LocalPosition = new(0, 50, 0);
        // One unit is 360 pixels on this stage, so this moves the panel by 7 pixels.
        ui.Panel.Transform.LocalPosition = new(7 / 360f, 0, 0);
        ui.Step(1);
        Assert.Equal([-250, -250, -150, -150, -50, -50, 50, 50, 150, 150, 250, 250], mesh.Vertices.Select(static vertex => vertex.X));
        // The tile's centre is at 50, which puts its lower edge at 0. The x values above do not
        // contain the panel's 7 pixels, since the panel's move goes into the draw's matrix: -250 +
        // 7 = -243 on screen.
        Assert.Equal(0, mesh.Vertices[4].Y);
        Assert.Equal(new(-243, -50), PanelStage.Places(ui.Draws[0])[0]);

        tiles[1].alpha = 0.5f;
        ui.Step(1);
        // Only the middle tile's colours change, to half of 255, and the fill counts below show
        // that alpha alone is written without calling OnFill.
        Assert.Equal([255, 127, 255], new[] { 0, 4, 8 }.Select(at => (int)mesh.GetStream<Color32>(VertexStream.Color)[at].A));
        Assert.Equal(fills, tiles.Select(static tile => tile.Fills));

        tiles[1].color = Color.Black;
        ui.Step(1);
        // A new colour does need a fill, but just for the tile that has it.
        Assert.Equal([fills[0], fills[1] + 1, fills[2]], tiles.Select(static tile => tile.Fills));
        Assert.Equal(new Color32(0, 0, 0), mesh.GetStream<Color32>(VertexStream.Color)[4]);
        Assert.Same(mesh, ui.Draws[0].Mesh);
        // The mark survives in the first tile's texture coordinates, which shows that its part of
        // the mesh was not written again in any of the three changes.
        Assert.Equal(mark, mesh.GetStream<Vector2>(VertexStream.Uv0)[0]);
    }

    [Fact]
    public void An_idle_frame_allocates_nothing()
    {
        // The letter changes with every step in depth, so neighbours differ in texture and the
        // panel has many draw calls to keep up.
        for (int i = 0; i < 200; i++) ui.Tile($"{(char)('a' + i % 7)}{i}", i, x: i);
        // Lets lists and buffers reach their final size before counting starts. The counter covers
        // only the current thread.
        ui.Step(5);
        long before = GC.GetAllocatedBytesForCurrentThread();
        ui.Step(20);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Assert.False(ui.Panel.bFoundDCDirtyInPanelUpdate);
    }

    [Fact]
    public void Children_inherit_the_alpha_of_their_parents()
    {
        var group = PentoTools.AddChild<UIWidget>(ui.Panel.GameObject);
        var tile = ui.Tile("a", parent: group.GameObject);
        tile.alpha = 0.5f;
        ui.Step();
        // An invisible tile may have no draw at all, which counts as alpha 0 here.
        int Alpha() => ui.Draws.Length == 0 ? 0 : ui.Draws[0].Mesh.GetStream<Color32>(VertexStream.Color)[0].A;

        // The expected value is 255 times the tile's 0.5 times both factors: with 0.5 and 0.5 that
        // is 31.9, so 31 or 32 passes. The row with 0.0005 stands for a panel that is practically
        // invisible, and the last one checks that the tile comes back afterwards.
        foreach (var (groupAlpha, panelAlpha, shown) in new[] { (0.5f, 1f, 64), (0.5f, 0.5f, 32), (0, 0.5f, 0), (1, 0.5f, 64), (1, 0.0005f, 0), (1, 1, 128) })
        {
            group.alpha = groupAlpha;
            ui.Panel.alpha = panelAlpha;
            ui.Step(1);
            Assert.InRange(Alpha(), shown - 1, shown);
        }
    }

    [Fact]
    public void A_widget_fades_with_the_group_that_it_was_last_put_into()
    {
        // The first group hangs below a plain object outside the panel, so its tiles have no panel
        // until one of them is moved.
        UIWidget nowhere = PentoTools.AddChild<UIWidget>(new GameObject("top")), group = PentoTools.AddChild<UIWidget>(ui.Panel.GameObject);
        Tile first = ui.Tile("a1", parent: group.GameObject), second = ui.Tile("a2", parent: group.GameObject);
        ui.Tile("a3", parent: nowhere.GameObject);
        var moved = ui.Tile("a4", parent: nowhere.GameObject);
        ui.Step();
        moved.Transform.SetParent(group.Transform);
        ui.Step();
        group.alpha = 0.5f;
        ui.Step();
        // The move was made through the transform alone, without a call to the widget, and the
        // tile must still have joined the fading group.
        Assert.Equal(0.5f, moved.finalAlpha);

        // Taking one tile out of the group must not cost the others their share of its fading.
        moved.Enabled = false;
        group.alpha = 0.25f;
        ui.Step();
        Assert.Equal((0.25f, 0.25f), (first.finalAlpha, second.finalAlpha));

        // The group becomes a child of one of its own widgets, without ParentHasChanged.
        first.Transform.SetParent(ui.Panel.Transform);
        group.Transform.SetParent(first.Transform);
        // Switching the group off and on makes it look for its parent again, which the bare
        // SetParent did not ask for.
        group.Enabled = false;
        group.Enabled = true;
        first.color = second.color = new(1, 1, 1, 0.5f);
        ui.Step();
        // The product runs up the new chain: 0.5 of the tile itself, 0.25 of the group and 0.5 of
        // the first tile give 0.0625.
        Assert.Equal(0.0625f, second.finalAlpha);
    }

    [Fact]
    public void Panels_get_consecutive_render_queues_by_depth()
    {
        UIPanel back = ui.AddPanel("back", 1), front = ui.AddPanel("front", 2);
        // The letter's character code serves as the depth, so the tiles are ordered
        // alphabetically. Different letters also keep the draw calls apart.
        foreach (char letter in "abc") ui.Tile(letter.ToString(), letter, parent: back.GameObject);
        foreach (char letter in "de") ui.Tile(letter.ToString(), letter, parent: front.GameObject);
        ui.Step(3);
        int[] Queues() => [.. ui.Draws.Select(static draw => draw.Material.Queue)];
        string Order() => string.Concat(ui.Draws.Select(static draw => draw.Material.Name[^1]));
        // Queues rise by 5 per draw call and run on across panels: three for the back panel, then
        // two for the front one.
        Assert.Equal([3000, 3005, 3010, 3015, 3020], Queues());
        Assert.Equal("abcde", Order());

        front.depth = 0;
        ui.Step();
        Assert.Equal("deabc", Order());
        Assert.Equal([3000, 3005, 3010, 3015, 3020], Queues());

        front.renderQueue = UIPanel.RenderQueue.Explicit;
        front.startingRenderQueue = 3100;
        ui.Step();
        // The front panel now comes first by depth and keeps 3100 for both of its calls. The
        // automatic panel behind it in the order continues from there at 3105 rather than going
        // back to 3000.
        Assert.Equal([3105, 3110, 3115], back.drawCalls.Select(static call => call.renderQueue));
        Assert.Equal([3100, 3100], front.drawCalls.Select(static call => call.renderQueue));
    }

    [Fact]
    public void Panels_are_drawn_while_others_come_and_go_and_change_places()
    {
        UIPanel first = ui.AddPanel("first", 1), second = ui.AddPanel("second", 2);
        Tile a = ui.Tile("a", parent: first.GameObject), b = ui.Tile("b", parent: second.GameObject);
        ui.Step();
        for (int frame = 1; frame < 6; frame++)
        {
            // The depth is 3 in odd frames and 1 in even ones, so the two panels change places
            // around the second's depth of 2 each time.
            first.depth = 2 * (frame % 2) + 1;
            // The depth runs from 3 down to -1, so the short-lived panel falls after, between or
            // before the others, and level with one in some frames.
            var passing = ui.AddPanel("passing", 4 - frame);
            ui.Tile("c", parent: passing.GameObject);
            b.Transform.LocalPosition = new(frame + 300, 0, 0);
            // The panel that is updated first removes another in the middle of the update.
            a.onChange = () => passing.GameObject.Active = false;
            a.Transform.LocalPosition = new(frame, 0, 0);
            ui.Step(1);
            // The left edges are 50 less than the centres at frame and frame + 300. The panel with
            // the lower depth is drawn first, and a third value would mean that the removed
            // panel's tile was drawn.
            float[] sides = first.depth < second.depth ? [frame - 50, frame + 250] : [frame + 250, frame - 50];
            Assert.Equal(sides, ui.Draws.Select(static draw => PanelStage.Places(draw)[0].X));
        }
    }

    [Fact]
    public void A_widget_waits_for_a_panel_and_moves_to_another()
    {
        // Added to an object outside the panel, so the widget has nothing to draw on and must
        // simply stay without a panel.
        var waiting = new GameObject("place").Add<Tile>();
        waiting.Look = ui.MaterialFor('w');
        ui.Step();
        Assert.Null(waiting.panel);
        waiting.Transform.SetParent(ui.Panel.Transform);
        // A wrong layer is set on purpose: joining the panel has to overwrite it with the panel's
        // own.
        waiting.GameObject.Layer = 3;
        ui.Step();
        Assert.Same(ui.Panel, waiting.panel);
        Assert.Equal(ui.Panel.GameObject.Layer, waiting.GameObject.Layer);
        Assert.Equal("place", ui.Runs());

        var other = ui.AddPanel("other", 5);
        ui.Step();
        // Without a parent the widget still belongs to its old panel and is drawn by it. It no
        // longer inherits the root's scale, so it is given 1/360 itself, and x = 0.5 becomes 180
        // pixels.
        waiting.Transform.SetParent(null);
        waiting.Transform.Position = new(0.5f, 0, 0);
        waiting.Transform.LocalScale = new(1 / 360f);
        ui.Step();
        Assert.Equal(new(180 - 50, -50), PanelStage.Places(ui.Draws[0])[0]);
        waiting.Transform.SetParent(other.Transform);
        // Tells the widget to look for its panel again, after which the old panel must have
        // dropped it and the new one taken it up.
        waiting.ParentHasChanged();
        ui.Step();
        Assert.Equal(("", "place"), (ui.Runs(), ui.Runs(other)));
        // Destroys the panel component alone. Its object and the widget below it live on, so the
        // widget has to fall back to the next panel above.
        UIPanel.Destroy(other);
        ui.Step(3);
        Assert.Equal("place", ui.Runs());
    }

    [Fact]
    public void Widgets_may_be_added_and_removed_during_the_panel_update()
    {
        var first = ui.Tile("a1");
        Tile second = ui.Tile("a2", 1), third = ui.Tile("a3", 2);
        ui.Step();
        Tile? late = null;
        first.onChange = () =>
        {
            second.Enabled = false;
            // Creates the tile once, even if the callback runs again in the second frame.
            late ??= ui.Tile("a0", -1);
        };
        first.Transform.LocalPosition = new(5, 0, 0);
        // Moved in the same frame in which the list changes around it, so a skipped entry would
        // leave it at its old place.
        third.Transform.LocalPosition = new(9, 0, 0);
        ui.Step(2);
        Assert.Equal("a0 a1 a3", ui.Runs());
        // Vertex 8 begins the third quad. That it is at 9 - 50 = -41 shows both that the disabled
        // tile left no gap and that the move was not lost.
        Assert.Equal(new(-41, -50), PanelStage.Places(ui.Draws[0])[8]);
    }

    [Fact]
    public void An_exception_in_one_widget_does_not_affect_the_others()
    {
        Tile failing = ui.Tile("a"), fine = ui.Tile("b", 1);
        ui.Step(3);
        // Two separate failures in one frame, one in a widget's callback and one in the static
        // resource hook. Both must be reported and the second tile still moved to 20 - 50 = -30.
        failing.onChange = () => throw new InvalidOperationException("no");
        UIPanel.processResRequest = () => throw new InvalidOperationException("no");
        Assert.Equal(2, ui.Stage.ErrorsOf(() =>
        {
            failing.Transform.LocalPosition = fine.Transform.LocalPosition = new(20, 0, 0);
            ui.Step(1);
        }).Length);
        // The hook is static, so it is cleared here to keep it from failing in the rest of this
        // test and in others.
        UIPanel.processResRequest = null;
        Assert.Equal(new(-30, -50), PanelStage.Places(ui.Draws[1])[0]);

        // An incomplete quad would invalidate the draw call of its neighbours.
        failing.onChange = null;
        // Tile calls this between its first and second vertex, so the fill breaks off with one
        // vertex written.
        failing.Filling = static () => throw new InvalidOperationException("no");
        ui.Tile("a2", 1);
        Assert.Single(ui.Stage.ErrorsOf(() =>
        {
            failing.MarkAsChanged();
            ui.Step();
        }));
        Assert.Equal("a2|b", ui.Runs());

        // So would a NaN position.
        var lost = ui.Tile("b2", 1);
        // This tile would join the draw call of "b". The count of two shows that its bad position
        // does not take that whole call down with it.
        lost.Transform.LocalPosition = new(float.NaN, 0, 0);
        ui.Step();
        Assert.Equal(2, ui.Draws.Length);
    }

    [Fact]
    public void A_window_closes_completely_whatever_its_callbacks_do()
    {
        var window = ui.AddPanel("window", 3);
        Tile first = ui.Tile("a", parent: window.GameObject), second = ui.Tile("b", 1, parent: window.GameObject);
        void Close() => window.GameObject.Active = false;
        // Restores a working window between the cases. The callbacks are cleared before
        // activation, as they could otherwise close the window again, and the alpha is reset
        // because one case leaves it at 0.
        void Open()
        {
            first.onChange = null;
            first.onDrawCallChanged = null;
            window.GameObject.Active = true;
            first.alpha = 1;
            ui.Step(3);
            Assert.Equal("a|b", ui.Runs(window));
        }

        Open();
        // Closes the window from inside its own update, while the second tile is still to come.
        first.onChange = Close;
        first.Transform.LocalPosition = new(5, 0, 0);
        ui.Step();
        Assert.Empty(ui.Draws);

        Open();
        // Here the closing happens while the draw calls are being changed: alpha 0 takes the tile
        // out of its call, and that triggers the callback.
        first.onDrawCallChanged = _ => Close();
        first.alpha = 0;
        ui.Step();
        Assert.Empty(ui.Draws);

        Open();
        first.onDrawCallChanged = _ => throw new InvalidOperationException("no");
        second.OnDestroyCallback = () => throw new InvalidOperationException("no");
        // Both callbacks throw during destruction. The errors must be reported and the clean-up
        // still finished: the window is gone from the panel list and the tile's vertex buffer is
        // released.
        Assert.Equal(2, ui.Stage.ErrorsOf(() => EngineObject.DestroyNow(window.GameObject)).Length);
        Assert.Equal([ui.Panel], UIPanel.list);
        Assert.Null(second.geometry.verts.buffer);
    }

    [Fact]
    public void A_window_in_the_pool_comes_back_as_it_was()
    {
        var window = ui.AddPanel("window", 3);
        ui.Tile("a", parent: window.GameObject);
        ui.Tile("b", 1, x: 50, parent: window.GameObject);
        ui.Step(3);
        // Both results are copied now, since the panel's list and the recorded draws change once
        // the window is switched off.
        var used = window.drawCalls.ToArray();
        var places = ui.Draws.Select(PanelStage.Places).ToArray();
        window.GameObject.Active = false;
        ui.Step();
        Assert.Empty(ui.Draws);
        window.GameObject.Active = true;
        // A single frame has to be enough to show everything again in the old order and place.
        ui.Step();
        Assert.Equal("a|b", ui.Runs(window));
        Assert.Equal(places, ui.Draws.Select(PanelStage.Places));
        Assert.Equivalent(used, window.drawCalls.ToArray());

        // The clone must build draw calls of its own instead of sharing those of the window: two
        // and two make four, and destroying the clone leaves the first two untouched.
        var copy = window.GameObject.Clone().Get<UIPanel>()!;
        ui.Step(3);
        Assert.Equal("a|b", ui.Runs(copy));
        Assert.Equal(4, ui.Draws.Length);
        UIPanel.Destroy(copy.GameObject);
        ui.Step(3);
        Assert.Equal(2, ui.Draws.Length);
    }
}
