/*
 * Sets up what the sprite and shape tests share: a touch screen with a panel, a fresh ResCommon
 * whose hooks a test can replace, and helpers that build atlases and sprites. QuadsOf, AreaOf and
 * Covers step the stage first, so that pending changes reach the widget's geometry, and then read
 * its vertices in groups of four. The constructor and Dispose change static state, so a wall has
 * to be disposed before the next test relies on the defaults.
 */
using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

/// <summary>A 1280 x 720 panel for sprites and textures, with resource hooks that tests fill.</summary>
sealed class SpriteWall : IDisposable
{
    public TouchScreen Screen { get; } = new();
    public Stage Stage => Screen.Stage;
    public GameObject Panel => Screen.Panel.GameObject;
    public ResCommon Game { get; }

    public SpriteWall()
    {
        // Cleared first, so that instance cannot return one left over from before.
        ResCommon.mInstance = null;
        Game = ResCommon.instance;
        UIHelper.UIUseAsynDecode = false;
        UIHelper.openWindowSyn = false;
    }

    /// <summary>An atlas of 64 x 64 pixels.</summary>
    public UIAtlas Atlas(params UISpriteData[] sprites) => Atlas("Unlit/Transparent Colored", sprites);
    public UIAtlas Atlas(string shader, params UISpriteData[] sprites)
    {
        var atlas = new GameObject("shapes").Add<UIAtlas>();
        // The texture's size decides the UVs: tests multiply them by 64 to get texels.
        atlas.spriteMaterial = new Material(Game.findShader!(shader)) { MainTexture = new Texture(64, 64) };
        atlas.spriteList = [.. sprites];
        return atlas;
    }

    /// <summary>
    /// Border and padding are the same on the four sides. Tests that need different sides call
    /// SetBorder or SetPadding, in the order left, bottom, right, top.
    /// </summary>
    public static UISpriteData SpriteData(string name, int x, int y, int width, int height, int border = 0, int padding = 0)
    {
        var picture = new UISpriteData { name = name };
        picture.SetRect(x, y, width, height);
        picture.SetBorder(border, border, border, border);
        picture.SetPadding(padding, padding, padding, padding);
        return picture;
    }

    /// <summary>A sprite whose lower left is at 0.</summary>
    public UISprite Sprite(UIAtlas? atlas, string name, int width = 100, int height = 100)
    {
        var sprite = PentoTools.AddChild<UISprite>(Panel);
        sprite.pivot = UIWidget.Pivot.BottomLeft;
        sprite.atlas = atlas;
        sprite.spriteName = name;
        (sprite.width, sprite.height) = (width, height);
        return sprite;
    }

    public readonly record struct Quad(Vector4 Place, Vector4 Uv);

    /// <summary>A widget's quads as left, bottom, right and top; a flipped sprite has reversed UVs.</summary>
    public Quad[] QuadsOf(UIWidget widget)
    {
        Stage.Step();
        var (places, uvs) = (widget.geometry.verts, widget.geometry.uvs);
        // Vertices 0 and 2 are opposite corners, which describes a rectangle completely. The other
        // two are ignored, so slanted quads need AreaOf or Covers.
        return [.. Enumerable.Range(0, places.size / 4).Select(i => new Quad(
            new(places[i * 4].X, places[i * 4].Y, places[i * 4 + 2].X, places[i * 4 + 2].Y),
            new(uvs[i * 4].X, uvs[i * 4].Y, uvs[i * 4 + 2].X, uvs[i * 4 + 2].Y)))];
    }

    /// <summary>The area that the quads cover, whatever their shape, on the widget and in the texture.</summary>
    public (float Widget, float Texture) AreaOf(UIWidget widget)
    {
        Stage.Step();
        var (places, uvs) = (widget.geometry.verts, widget.geometry.uvs);
        float area = 0, covered = 0;
        // Overlapping quads count twice, so a sum equal to the widget's size also speaks against
        // overlaps.
        for (int i = 0; i < places.size; i += 4)
        {
            area += Area(places[i].AsVector2(), places[i + 1].AsVector2(), places[i + 2].AsVector2(), places[i + 3].AsVector2());
            covered += Area(uvs[i], uvs[i + 1], uvs[i + 2], uvs[i + 3]);
        }
        return (area, covered);

        // The shoelace formula; the absolute value makes it independent of the winding and of
        // flipped UVs. A 10 x 10 square gives 200 / 2 = 100.
        static float Area(Vector2 a, Vector2 b, Vector2 c, Vector2 d) =>
            Math.Abs((a.X * b.Y - b.X * a.Y) + (b.X * c.Y - c.X * b.Y) + (c.X * d.Y - d.X * c.Y) + (d.X * a.Y - a.X * d.Y)) / 2;
    }

    /// <summary>Whether one of the quads, which may have any convex shape, covers this point of the widget.</summary>
    public bool Covers(UIWidget widget, Vector2 point)
    {
        Stage.Step();
        var places = widget.geometry.verts;
        for (int quad = 0; quad < places.size; quad += 4)
            if (Enumerable.Range(0, 4).All(i => IsRightOf(places[quad + i].AsVector2(), places[quad + (i + 1) % 4].AsVector2()))) return true;
        return false;

        // Expects clockwise corners and counts a point on the edge as inside. For the edge from
        // (0, 0) to (0, 10) and the point (5, 5) it compares 0 * 5 <= 10 * 5, which is true.
        bool IsRightOf(Vector2 from, Vector2 to) => (to.X - from.X) * (point.Y - from.Y) <= (to.Y - from.Y) * (point.X - from.X);
    }

    public void Dispose()
    {
        // These members are static and would otherwise carry a test's hooks and settings into
        // later tests.
        ResCommon.mInstance = null;
        UIHelper.UIUseAsynDecode = true;
        UIHelper.openWindowSyn = true;
        UISprite.ReduceAtlasCountHandler = null;
        UITexture.reduceResRefDelegate = null;
        Screen.Dispose();
    }
}
