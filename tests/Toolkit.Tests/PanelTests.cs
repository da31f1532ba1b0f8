using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

/// <summary>The road from a changed widget to the picture.</summary>
public sealed class PanelTests : IDisposable
{
    readonly PanelStage ui = new();
    public void Dispose() => ui.Dispose();

    [Fact]
    public void A_widget_appears_where_it_stands_and_follows_its_object()
    {
        var tile = ui.Tile("a", x: 200, y: -50);
        ui.Step();
        var draw = Assert.Single(ui.Draws);
        Assert.Equal([new(150, -100), new(150, 0), new(250, 0), new(250, -100)], PanelStage.Places(draw));
        Assert.Equal([0, 1, 2, 2, 3, 0], draw.Mesh.Triangles);
        Assert.Same(tile.Look!.MainTexture, draw.Material.MainTexture);
        Assert.Equal("[Pento] a", draw.Material.Name);

        tile.Transform.LocalPosition += new Vector3(10, 0, 0);
        ui.Step(1);
        Assert.Equal(new(160, -100), PanelStage.Places(ui.Draws[0])[0]);
        tile.Enabled = false;
        ui.Step(1);
        Assert.Empty(ui.Draws);
        Assert.Empty(ui.Panel.drawCalls);
    }
}
