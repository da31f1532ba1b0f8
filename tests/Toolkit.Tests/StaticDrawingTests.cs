/*
 * Checks when a panel replaces its separate draw calls by one cached picture, and when it goes
 * back to drawing them singly. Tests switch static batching on, place tiles through the shared
 * PanelStage, let frames pass and then read the draws of the stage. Caching needs a run of four
 * suitable neighbours and some seconds without change, so the waiting has to come before the
 * assertions.
 */
using System.Numerics;
using Client.Toolkit;

namespace Toolkit.Tests;

public sealed class StaticDrawingTests : IDisposable
{
    readonly PanelStage ui = new();
    public void Dispose() => ui.Dispose();

    /// <summary>
    /// A cached run counts as one draw: "abcdXefgh" gives abcd, X and efgh, so 3, while in
    /// "abcdXefg" the last three stay single, so 1 + 1 + 3 = 5.
    /// </summary>
    [Theory]
    [InlineData("abcd", 5.5, 1)]
    [InlineData("abcd", 4, 4)]
    [InlineData("abc", 5.5, 3)]
    [InlineData("abcdXefgh", 5.5, 3)]
    [InlineData("abcdXefg", 5.5, 5)]
    public void Four_idle_draw_calls_in_a_row_are_cached_in_a_render_texture(string tiles, double seconds, int draws)
    {
        UIPanel.EnableStaticBatch = ui.Panel.CanStaticBatch = true;
        for (int i = 0; i < tiles.Length; i++) ui.Tile(tiles[i].ToString(), i, x: -400 + i * 40).canDynamicBatch = tiles[i] != 'X';
        ui.Step(3);
        ui.Stage.Step((int)(seconds * 8), 1 / 8.0);
        Assert.Equal(draws, CountShown());
        if (draws != 1) return;
        var picture = ui.Stage.Draws.Single(static draw => draw.Target is null);
        Assert.Equal("Hidden/Unlit/Transparent Colored Panel", picture.Material.Shader.Name);
        Assert.Equal(3000, picture.Material.Queue);
        // Only the cells that the tiles reach: from -450 to -230, and 50 up and down.
        Assert.Equal(3 * 2 * 6, picture.Mesh.Triangles.Length);

        // Moving a tile, refilling a draw call and clipping the panel must each bring back the
        // single draws at the next step.
        ui.Panel.widgets[0].Transform.LocalPosition += Vector3.UnitX;
        ui.Step(1);
        Assert.Equal(4, CountShown());
        ui.Stage.Step(48, 1 / 8.0);
        Assert.Empty(ui.Draws);
        ui.Panel.FillAtOnce(ui.Panel.drawCalls[0]);
        ui.Step(1);
        Assert.Equal(4, CountShown());
        ui.Stage.Step(48, 1 / 8.0);
        Assert.Empty(ui.Draws);
        ui.Panel.clipping = UIDrawCall.Clipping.SoftClip;
        ui.Panel.baseClipRegion = new(0, 0, 1000, 200);
        ui.Step(1);
        Assert.Equal(4, CountShown());

        int CountShown() => ui.Stage.Draws.Count(static draw => draw.Target is null);
    }

    void WaitForCaching() => ui.Stage.Step(48, 1 / 8.0);

    [Fact]
    public void The_cached_texture_follows_the_scale_of_the_root_and_the_sorting_order_of_the_panel()
    {
        UIPanel.EnableStaticBatch = ui.Panel.CanStaticBatch = true;
        foreach (char letter in "abcd") ui.Tile(letter.ToString(), letter);
        WaitForCaching();
        ui.Panel.Get<UIRoot>()!.manualHeight = 1000;
        ui.Panel.sortingOrder = 7;
        WaitForCaching();
        var shown = EbonEngine.GameObject.Find("UI Root_static")!;
        Assert.Equal(2 / 1000f, shown.Transform.LossyScale.Y, 1e-6f);
        Assert.Equal(7, shown.Get<EbonEngine.MeshRenderer>()!.SortingOrder);
    }

    [Fact]
    public void A_polygon_stays_between_the_widgets_around_it()
    {
        UIPanel.EnableStaticBatch = ui.Panel.CanStaticBatch = true;
        // The letter code is the depth, so 'c' puts the polygon between b and d. Two tiles on
        // either side are too few to cache, hence two draws come before it.
        foreach (char letter in "abde") ui.Tile(letter.ToString(), letter);
        var polygon = UIPolygon.Create(ui.Panel.GameObject, (Vector2[])[new(0, 0), new(0, 50), new(50, 0)])!;
        polygon.depth = 'c';
        WaitForCaching();
        Assert.Equal(2, ui.Stage.Draws.ToList().FindIndex(draw => draw.Material == polygon.material));
    }
}
