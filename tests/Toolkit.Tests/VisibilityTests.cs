using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

/// <summary>What is drawn, with which alpha and in which order, depends only on the current hierarchy and not on its history.</summary>
public sealed class VisibilityTests : IDisposable
{
    readonly PanelStage ui = new();

    public void Dispose() => ui.Dispose();

    /// <summary>The alpha in the mesh; 0 for a widget that is not drawn.</summary>
    static int DrawnAlpha(UIWidget widget) => widget.drawCall?.mesh!.GetStream<Color32>(VertexStream.Color)[widget.meshStart].A ?? 0;

    [Theory]
    [InlineData("panel")]
    [InlineData("disabled widget")]
    [InlineData("removed widget")]
    public void A_fade_reaches_the_widgets_below_whatever_stands_between(string between)
    {
        var window = ui.Tile("window");
        UIRect middle = between == "panel" ? ui.AddPanel("list", 1, window.GameObject) : ui.Tile("middle", parent: window.GameObject);
        var icon = ui.Tile("icon", 1, parent: middle.GameObject);
        window.alpha = 0;
        ui.Step();
        if (between == "disabled widget") middle.Enabled = false;
        if (between == "removed widget") EngineObject.DestroyNow(middle);
        for (int step = 1; step <= 16; step++)
        {
            window.alpha = step / 16f;
            ui.Step(1);
            Assert.Equal(step * 255 / 16f, DrawnAlpha(icon), 1f);
        }
    }

    [Fact]
    public void A_widget_moved_out_of_a_translucent_parent_is_opaque_again()
    {
        var group = ui.Tile("group");
        var icon = ui.Tile("icon", 1, parent: group.GameObject);
        group.alpha = 0.5f;
        ui.Step();
        icon.Transform.SetParent(ui.Panel.Transform);
        icon.ParentHasChanged();
        ui.Step(1);
        Assert.Equal(255, DrawnAlpha(icon));
    }

    [Fact]
    public void A_page_moved_while_hidden_fades_with_its_new_parent_also_below_a_disabled_widget()
    {
        Tile from = ui.Tile("from"), to = ui.Tile("to"), page = ui.Tile("page", parent: from.GameObject);
        var middle = ui.Tile("middle", parent: page.GameObject);
        var icon = ui.Tile("icon", 1, parent: middle.GameObject);
        middle.Enabled = false;
        (from.alpha, to.alpha) = (0.25f, 0.5f);
        page.Enabled = false;
        ui.Step();
        page.GameObject.Active = false;
        page.Transform.SetParent(to.Transform);
        page.GameObject.Active = true;
        ui.Step();
        Assert.Equal(127.5f, DrawnAlpha(icon), 1f);
    }

    [Fact]
    public void An_alpha_written_in_the_callback_of_another_widget_is_drawn()
    {
        Tile first = ui.Tile("a"), second = ui.Tile("b", 1), child = ui.Tile("c", 2, parent: second.GameObject);
        ui.Step();
        first.onChange = () => second.alpha = 0.5f;
        first.Transform.LocalPosition = new(5, 0, 0);
        ui.Step();
        Assert.Equal(127.5f, DrawnAlpha(second), 1f);
        Assert.Equal(127.5f, DrawnAlpha(child), 1f);
    }

    [Fact]
    public void A_panel_that_does_not_cull_draws_a_widget_made_outside_its_clip_region()
    {
        ui.Panel.calculateAlphaType = UIPanel.CalculateAlphaType.AllIsVisible;
        ui.Panel.clipping = UIDrawCall.Clipping.SoftClip;
        var tile = ui.Tile("a", x: 600);
        ui.Step();
        Assert.Equal("a", ui.Runs());
        tile.Transform.LocalPosition = Vector3.Zero;
        ui.Step(1);
        Assert.Equal("a", ui.Runs());
    }

    [Fact]
    public void A_background_that_is_transparent_within_a_frame_stays_below_its_icon()
    {
        Tile background = ui.Tile("a"), icon = ui.Tile("b", 1);
        ui.Step();
        background.color = Color.White with { A = 0 };
        icon.Look = ui.MaterialFor('c');
        icon.RebindPanel();
        background.color = Color.White;
        ui.Step();
        Assert.Equal("a|b", ui.Runs());
    }

    [Fact]
    public void A_widget_that_a_script_gives_another_panel_moves_there_and_takes_no_other_with_it()
    {
        var other = ui.AddPanel("other", 1);
        other.Transform.LocalPosition = new(200, 0, 0);
        var moved = ui.Tile("a");
        ui.Tile("a2", 1);
        ui.Tile("b", 1, parent: other.GameObject);
        ui.Step();
        moved.panel = other;
        ui.Step();
        Assert.Equal(("a2", "a|b"), (ui.Runs(), ui.Runs(other)));
        Assert.Equal(new(-50, -50), PanelStage.Places(ui.Draws[1])[0]);
        moved.Enabled = false;
        ui.Step();
        Assert.Equal(["b"], other.widgets.Select(static widget => widget.Name));
    }

    [Fact]
    public void A_panel_sweeps_out_a_destroyed_widget_that_has_not_left_by_itself()
    {
        var tile = ui.Tile("a");
        tile.Enabled = false;
        ui.Panel.AddWidget(tile);
        EngineObject.DestroyNow(tile.GameObject);
        ui.Step(1);
        Assert.Empty(ui.Panel.widgets);
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(2, false)]
    [InlineData(3, false)]
    [InlineData(4, false)]
    [InlineData(5, true)]
    [InlineData(6, true)]
    public void After_random_changes_a_hierarchy_is_drawn_like_a_fresh_copy_of_it(int seed, bool duringUpdate)
    {
        var random = new Random(seed);
        var top = ui.AddPanel("top", 1);
        var rects = new List<UIRect> { top };
        for (int i = 0; i < 30; i++)
        {
            var parent = rects[random.Next(rects.Count)].GameObject;
            rects.Add(i % 6 == 5 ? ui.AddPanel($"panel {i}", 2 + i, parent) : ui.Tile($"{(char)('a' + i % 3)}{i}", i, parent: parent));
        }

        for (int round = 0; round < 150; round++)
        {
            ChangeSome();
            var tiles = duringUpdate ? rects.OfType<Tile>().ToArray() : [];
            int callbacks = 3;
            foreach (var tile in tiles) tile.onChange = () => { if (callbacks-- > 0) ChangeSome(); };
            ui.Step(2);
            foreach (var tile in tiles) tile.onChange = null;
            ui.Step(3);
            var copy = top.GameObject.Clone(top.Transform.Parent);
            ui.Step(3);
            Assert.Equal(Drawn(copy), Drawn(top.GameObject));
            EngineObject.DestroyNow(copy);
        }

        void ChangeSome()
        {
            for (int changes = random.Next(1, 6); changes > 0; changes--)
                Change(rects[random.Next(1, rects.Count)], rects[random.Next(rects.Count)], random);
        }
    }

    void Change(UIRect rect, UIRect other, Random random)
    {
        float alpha = random.Next(5) switch { 0 => 0, 1 => 0.5f, _ => 1 };
        switch (random.Next(9), rect)
        {
            case (0, _): rect.GameObject.Active = random.Next(4) > 0; break;
            case (1, _): rect.alpha = alpha; break;
            case (2, _): rect.Transform.LocalPosition = new(random.Next(-3, 4) * 37, 0, 0); break;
            case (3, _) when !other.Transform.IsChildOf(rect.Transform):
                rect.Transform.SetParent(other.Transform, keepWorld: false);
                foreach (var moved in rect.GameObject.GetAllInChildren<UIRect>(includeInactive: true)) moved.ParentHasChanged();
                break;
            case (4, Tile tile): tile.color = Color.White with { A = alpha }; break;
            case (5, Tile tile): tile.Enabled = random.Next(4) > 0; break;
            case (6, Tile tile):
                tile.Look = ui.MaterialFor((char)('a' + random.Next(3)));
                tile.RebindPanel();
                break;
            case (7, Tile tile): tile.depth = tile.depth % 30 + 30 * random.Next(5); break;
            case (4 or 5, UIPanel panel): panel.clipping = random.Next(2) == 0 ? UIDrawCall.Clipping.None : UIDrawCall.Clipping.SoftClip; break;
            case (6, UIPanel panel): panel.calculateAlphaType = (UIPanel.CalculateAlphaType)random.Next(2); break;
            case (7, UIPanel panel): panel.clipOffset = new(random.Next(-2, 3) * 101, 0); break;
        }
    }

    /// <summary>Each drawn widget with its panel, material, alpha and position, in the order of drawing.</summary>
    static string[] Drawn(GameObject top) =>
    [
        .. from panel in top.GetAllInChildren<UIPanel>()
           orderby panel.depth
           from call in panel.drawCalls
           from widget in call.widgets
           select $"{panel.depth} {widget.Name} {call.baseMaterial!.Name} {(DrawnAlpha(widget) + 1) / 2} {call.mesh!.Vertices[widget.meshStart].X:0}",
    ];
}
