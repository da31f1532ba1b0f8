/*
 * Checks the quads, materials and draw calls that UILine, UIPolygon and UIPolygon2 produce. xUnit
 * constructs the class anew for a test and disposes it afterwards, so a test starts with its own
 * panel and resource hooks. A test builds a shape, then either reads its quads through wall, which
 * steps the stage first, or steps the stage itself and looks into Stage.Draws. A change to a shape
 * or its panel has to be followed by such a step before its effect can be checked.
 */
using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

public sealed class ShapeTests : IDisposable
{
    readonly SpriteWall wall = new();
    public void Dispose() => wall.Dispose();

    [Fact]
    public void A_line_is_as_wide_as_it_says_and_needs_two_points()
    {
        var line = UILine.Create(wall.Panel);
        line.atlas = wall.Atlas(SpriteWall.SpriteData("dash", 0, 0, 8, 8));
        line.lineWidth = 4;
        line.posList = [Vector3.Zero, new(10, 0, 0), new(10, 0, 0), new(10, 20, 0)];
        // Half the width of 4 lies on either side of the path: y goes from 2 to -2 along the first
        // piece, x from 8 to 12 along the second. The repeated point (10, 0) adds no quad, since
        // there is no distance to cover.
        Assert.Equal([new(0, 2, 10, -2), new(8, 0, 12, 20)], wall.QuadsOf(line).Select(static quad => quad.Place));
        line.ClearPos();
        line.Add(Vector3.One);
        Assert.Empty(wall.QuadsOf(line));
        line.Add(Vector3.Zero);
        Assert.Single(wall.QuadsOf(line));
    }

    [Fact]
    public void A_polygon_has_its_own_renderer_at_the_draw_order_of_its_widget()
    {
        wall.Sprite(wall.Atlas(SpriteWall.SpriteData("below", 0, 0, 8, 8)), "below").depth = -1;
        var polygon = UIPolygon.Create(wall.Panel, (Vector2[])[new(-3, 1), new(5, 2), new(0, -4), new(9, 7)])!;
        // The size is twice the largest distance from the origin on each axis, not the extent of
        // the points: 2 * 9 = 18 and 2 * 7 = 14, where the extent would be 12 by 11.
        Assert.Equal((18, 14), (polygon.width, polygon.height));
        polygon.color = new(1, 0, 0, 0.5f);
        wall.Stage.Step(2);
        var renderer = polygon.Get<MeshRenderer>()!;
        Assert.Equal(3, polygon.Get<MeshFilter>()!.Mesh!.Triangles.Length);
        Assert.Equal(new Color(1, 0, 0, 0.5f), renderer.SharedMaterial!.Color);
        Assert.Equal((3005, 3005), (polygon.drawCall!.renderQueue, renderer.SharedMaterial.Queue));
        Assert.Contains(wall.Stage.Draws, draw => draw.Material == renderer.SharedMaterial);
        // The draw call and the renderer have the same queue, but the draw call's own mesh must
        // stay undrawn, or the polygon would appear twice.
        Assert.DoesNotContain(wall.Stage.Draws, draw => draw.Mesh == polygon.drawCall.mesh);

        polygon.Get<UIWidget>()!.panel!.alpha = 0;
        wall.Stage.Step(2);
        Assert.False(renderer.Enabled);
    }

    [Fact]
    public void A_polygon_made_in_an_invisible_window_appears_with_it()
    {
        wall.Screen.Panel.alpha = 0;
        var polygon = UIPolygon.Create(wall.Panel, (Vector2[])[new(0, 0), new(0, 50), new(50, 0)])!;
        wall.Stage.Step(2);
        Assert.DoesNotContain(wall.Stage.Draws, draw => draw.Material == polygon.material);
        wall.Screen.Panel.alpha = 1;
        wall.Stage.Step();
        Assert.Contains(wall.Stage.Draws, draw => draw.Material == polygon.material);
    }

    [Fact]
    public void A_polygon_without_a_panel_is_drawn_in_the_scene()
    {
        new GameObject("Camera").Add<Camera>().Transform.Position = new(0, 0, -10);
        var polygon = UIPolygon.Create(null, (Vector2[])[new(0, 0), new(0, 1), new(1, 0)])!;
        wall.Stage.Step(2);
        Assert.Contains(wall.Stage.Draws, draw => draw.Material == polygon.material);
    }

    [Fact]
    public void Two_points_make_no_shape()
    {
        Assert.Null(UIPolygon.Create(wall.Panel, (Vector2[])[Vector2.Zero, Vector2.One]));
        Assert.Null(UIPolygon2.Create("shape", wall.Panel, (Vector2[])[Vector2.Zero, Vector2.One]));
    }

    [Fact]
    public void A_quad_shows_its_sprite_once_the_atlas_has_loaded()
    {
        UIAtlas? loaded = null;
        voidDelegate? arrive = null;
        wall.Game.getAtlas = (_, _, fun, _) =>
        {
            // Keeps the first callback even if the hook is asked again. The callback has no
            // arguments, so loaded must be set before arrive is called.
            arrive ??= fun;
            return loaded;
        };
        var shape = UIPolygon2.Create("shape", wall.Panel, (Vector2[])[new(0, 0), new(2, 10), new(12, 9), new(8, 1)])!;
        Assert.Single(wall.QuadsOf(shape));
        shape.SetRes("shapes", "coin");
        Assert.Empty(wall.QuadsOf(shape));

        loaded = wall.Atlas(SpriteWall.SpriteData("gem", 0, 0, 8, 8), SpriteWall.SpriteData("coin", 8, 16, 32, 16));
        arrive!();
        Assert.Equal(new Vector4(0, 0, 12, 9), Assert.Single(wall.QuadsOf(shape)).Place);
        // The coin begins 8 texels from the left and 16 from the top of a 64 x 64 atlas: u runs
        // from 8/64 to 40/64, v from 1 - 32/64 to 1 - 16/64. The slanted shape gets the corners of
        // that rectangle unchanged.
        Assert.Equal([new(0.125f, 0.5f), new(0.125f, 0.75f), new(0.625f, 0.75f), new(0.625f, 0.5f)], shape.geometry.uvs.ToArray());
        Assert.Same(loaded.texture, shape.mainTexture);
    }

    [Fact]
    public void The_clone_of_a_hidden_quad_gets_its_picture_before_it_is_shown()
    {
        var atlas = wall.Atlas(SpriteWall.SpriteData("coin", 0, 0, 8, 8));
        wall.Game.getAtlas = (_, _, _, _) => atlas;
        var template = UIPolygon2.Create("shape", wall.Panel, (Vector2[])[new(0, 0), new(0, 9), new(9, 9), new(9, 0)])!;
        template.GameObject.Active = false;
        var shape = template.GameObject.Clone(wall.Panel.Transform).Get<UIPolygon2>()!;
        shape.SetRes("shapes", "coin");
        shape.GameObject.Active = true;
        wall.Stage.Step();
        Assert.Single(wall.QuadsOf(shape));
        Assert.Same(atlas.texture, shape.mainTexture);
    }

    [Fact]
    public void A_cloned_polygon_has_its_own_colour_and_lifetime()
    {
        var polygon = UIPolygon.Create(wall.Panel, (Vector2[])[new(0, 0), new(0, 50), new(50, 0)])!;
        wall.Stage.Step(2);
        var copy = polygon.GameObject.Clone(wall.Panel.Transform).Get<UIPolygon>()!;
        copy.color = Color.Red;
        wall.Stage.Step(2);
        Assert.Equal((Color.White, Color.Red), (polygon.material!.Color, copy.material!.Color));
        // The copy has to outlive this, so it may not depend on a mesh or material that goes away
        // with the first polygon.
        EngineObject.DestroyNow(polygon.GameObject);
        wall.Stage.Step(2);
        Assert.Contains(wall.Stage.Draws, draw => draw.Material == copy.material);
    }

    [Fact]
    public void A_polygon_takes_the_sorting_order_of_its_panel()
    {
        var polygon = UIPolygon.Create(wall.Panel, (Vector2[])[new(0, 0), new(0, 50), new(50, 0)])!;
        wall.Stage.Step(2);
        wall.Screen.Panel.sortingOrder = 7;
        wall.Stage.Step();
        Assert.Equal((7, 7), (polygon.drawCall!.sortingOrder, polygon.Get<MeshRenderer>()!.SortingOrder));
    }
}
