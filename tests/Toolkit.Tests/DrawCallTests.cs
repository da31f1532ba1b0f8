/*
 * Tests how a panel groups its widgets into draw calls. The first letter of a tile's name selects
 * its material, and neighbours in depth order with the same material share one draw call. Runs
 * writes this as text, with bars between the draw calls: "a1 a2|b1". The tests change tiles, step
 * the stage so that the panel updates, and check the order, and in some cases that untouched draw
 * calls are still the same objects.
 */
using Client.Toolkit;

namespace Toolkit.Tests;

/// <summary>Batching.</summary>
public sealed class DrawCallTests : IDisposable
{
    readonly PanelStage ui = new();
    public void Dispose() => ui.Dispose();

    [Theory]
    [InlineData("a1 a2 a3", "+b1@1.5", "a1 a2|b1|a3")]
    [InlineData("a1 a2 a3", "+b1@0.5", "a1|b1|a2 a3")]
    [InlineData("a1 b1 a2", "-b1", "a1 a2")]
    [InlineData("a1 b1 a2", "-a1", "b1|a2")]
    [InlineData("a1 b1 b2 a2", "-b1", "a1|b2|a2")]
    [InlineData("a1 b1", "+c1@0.5", "a1|c1|b1")]
    [InlineData("a1 b1", "+b2@0.5", "a1|b2 b1")]
    [InlineData("a1 b1", "+c1@-1", "c1|a1|b1")]
    [InlineData("a1 b1", "+c1@5", "a1|b1|c1")]
    [InlineData("", "+a1@5", "a1")]
    public void Adding_or_removing_a_widget_changes_only_the_adjacent_batches(string present, string change, string runs)
    {
        string[] names = present.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        // Tiles get the depths 0, 2, 4 and so on, which leaves an odd depth free between any two
        // of them.
        var tiles = names.Select((name, i) => ui.Tile(name, i * 2)).ToDictionary(static tile => tile.Name);
        ui.Step(3);

        // Picks a tile that the change doesn't remove. Its draw call must survive, even if the
        // batch is split behind it. With no tiles at first both sides are null.
        var first = tiles.Values.FirstOrDefault(tile => tile.Name != change[1..]);
        var kept = first?.drawCall;
        if (change[0] == '-') tiles[change[1..]].GameObject.Active = false;
        else ui.Tile(change[1..3], (int)(float.Parse(change[4..], System.Globalization.CultureInfo.InvariantCulture) * 2));
        ui.Step();
        Assert.Equal(runs, ui.Runs());
        Assert.Same(kept, first?.drawCall);
    }

    /// <summary>
    /// After any sequence of changes, each visible widget is drawn once, in depth order, and with its own material.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Any_series_of_changes_ends_in_the_right_order(int seed)
    {
        // A fixed seed makes a failing series repeatable.
        var random = new Random(seed);
        var tiles = new List<Tile>();
        for (int round = 0; round < 300; round++)
        {
            for (int changes = random.Next(1, 5); changes > 0; changes--)
            {
                var tile = tiles.Count == 0 || random.Next(4) == 0 ? null : tiles[random.Next(tiles.Count)];
                if (tile is null) tiles.Add(ui.Tile($"{(char)('a' + random.Next(3))}{tiles.Count}", random.Next(20), random.Next(-300, 300)));
                else
                    switch (random.Next(7))
                    {
                        case 0: tile.GameObject.Active = !tile.GameObject.Active; break;
                        case 1: tile.alpha = random.Next(2); break;
                        case 2: tile.depth = random.Next(20); break;
                        case 3: tile.width += 10; break;
                        // The panel sorted the tile by its old material, so it has to be bound
                        // again to move to a matching batch.
                        case 4: tile.Look = ui.MaterialFor((char)('a' + random.Next(3))); tile.RebindPanel(); break;
                        case 5: tile.Transform.LocalPosition += System.Numerics.Vector3.UnitX; break;
                        case 6 when random.Next(5) == 0: ui.Panel.Rebuild(); break;
                    }
            }
            ui.Step(1);

            var drawn = ui.Panel.drawCalls.SelectMany(static call => call.widgets).Cast<Tile>().ToList();
            // Sorting both sides by id compares the sets without regard to order. A tile that is
            // missing or drawn twice makes them differ.
            Assert.Equal(tiles.Where(static tile => tile.isVisible).OrderBy(static tile => tile.InstanceId), drawn.OrderBy(static tile => tile.InstanceId));
            // Tiles of equal depth may come in any order among themselves.
            Assert.Equal(drawn.Select(static tile => tile.depth).Order(), drawn.Select(static tile => tile.depth));
            foreach (var call in ui.Panel.drawCalls)
            {
                Assert.All(call.widgets.Cast<Tile>(), tile => Assert.Same(call.baseMaterial, tile.Look));
                // The mesh must hold the current vertices of its widgets one after another, so an
                // update left out after a move shows here.
                Assert.Equal(call.widgets.SelectMany(static widget => widget.geometry.mRtpVerts), call.mesh!.Vertices);
            }
        }
    }

    [Fact]
    public void A_rebuild_keeps_the_draw_calls_whose_first_widget_still_starts_a_batch()
    {
        Tile a = ui.Tile("a1"), b = ui.Tile("b1", 1);
        ui.Step(3);
        var (first, second) = (a.drawCall, b.drawCall);
        // Even a full rebuild should reuse draw calls, and the tiles added afterwards must not
        // disturb the first two.
        ui.Panel.RebuildAllDrawCalls();
        ui.Panel.Rebuild();
        ui.Tile("a2", 2);
        ui.Tile("a3", 3);
        ui.Step();
        Assert.Equal("a1|b1|a2 a3", ui.Runs());
        Assert.Same(first, a.drawCall);
        Assert.Same(second, b.drawCall);
    }

    [Fact]
    public void Incomplete_quads_are_logged_and_not_drawn()
    {
        var lines = new List<string>();
        void Keep(string text, string trace, EbonEngine.LogKind kind) => lines.Add(text);
        EbonEngine.Log.Received += Keep;
        var tile = ui.Tile("a");
        ui.Step();
        // Stops the tile from filling its geometry anew, so the vertex added to its four stays and
        // makes five. The three lists grow together, which leaves the incomplete quad as the sole
        // error.
        tile.fillGeometry = false;
        tile.geometry.verts.Add(1, 1);
        tile.geometry.uvs.Add(1, 1);
        tile.geometry.cols.Add(new(1, 1, 1));
        tile.MarkAsChanged();
        ui.Step();
        // The event is static, so the handler would otherwise outlive this test.
        EbonEngine.Log.Received -= Keep;
        Assert.Empty(ui.Draws);
        Assert.Contains(lines, static line => line.Contains("UIWidgets must fill the buffer with 4 vertices per quad. Found 5"));
    }
}
