/*
 * Checks how loose icons are gathered into one dynamic atlas texture, shared by widgets and
 * forgotten after use. Show creates widgets and gives them icons through ShowIcon, which leaves
 * the icons loose; packing happens in a later stage step, so a test has to step before it looks at
 * the packed state. Releasing a widget's icon starts the cache time, set to 5 seconds here, and
 * the second argument of Step moves the clock past it. The last tests call RectanglePacker
 * directly, without widgets.
 */
using Client.Core;
using Client.GameUI;
using Client.Res;
using Client.Toolkit;
using EbonEngine;

namespace GameUI.Tests;

public sealed class DynamicAtlasTests : IDisposable
{
    readonly Stage stage = new();
    readonly UIDynamicAtlas atlas;

    public DynamicAtlasTests()
    {
        GameLayers.SetNames();
        ResCommon.mInstance = null;
        atlas = new GameObject("Small").Add<UIDynamicAtlas>();
        atlas.CacheTime = 5;
    }

    public void Dispose()
    {
        stage.Dispose();
        ResCommon.mInstance = null;
    }

    /// <summary>Widgets with different icons of 20 x 20 pixels.</summary>
    UITexture[] Show(int first, int count) => [.. Enumerable.Range(first, count).Select(i =>
    {
        var widget = new GameObject($"w{i}").Add<UITexture>();
        ShowIcon(widget, $"i{i}");
        return widget;
    })];

    void ShowIcon(UITexture widget, string name) =>
        Assert.True(widget.Show(atlas.Find(name) ?? atlas.AddTexture(name, new Texture(20, 20)), widget.BeginLoad()));

    [Fact]
    public void Nine_loose_icons_are_packed_into_an_atlas()
    {
        var widgets = Show(0, 8);
        stage.Step();
        Assert.All(widgets, static widget => Assert.False(widget.useDynamicAtlas));

        // Eight icons stay loose; the ninth makes the next step pack them, and until then the nine
        // textures are still separate.
        widgets = [.. widgets, .. Show(8, 1)];
        Assert.Equal(9, widgets.Select(static widget => widget.mainTexture).Distinct().Count());
        stage.Step();
        var packed = Assert.Single(widgets.Select(static widget => widget.mainTexture).Distinct())!;
        // With a border of one pixel an icon takes 22 x 22. A 64 x 64 texture holds 2 * 2 = 4 of
        // them, while 128 x 64 holds 5 * 2 = 10, enough for nine.
        Assert.Equal(("Small atlasTexture 1", 128, 64), (packed.Name, packed.Width, packed.Height));
        Assert.All(widgets, static widget => Assert.True(widget.useDynamicAtlas));
        var picture = atlas.Find("i1")!;
        // The second icon begins after the first cell of 22 and its own border, at x = 23, and its
        // area is given in fractions of the texture.
        Assert.Equal((new Rect(23 / 128f, 1 / 64f, 20 / 128f, 20 / 64f), 20, 20), (picture.Area, picture.Width, picture.Height));
    }

    [Fact]
    public void A_blurred_widget_shows_only_its_packed_icon()
    {
        var icon = new Texture(20, 20);
        new Random(1).NextBytes(icon.GetPixels());
        var blurred = new GameObject("blurred").Add<UITexture>();
        blurred.Blur = true;
        blurred.Show(atlas.AddTexture("face", icon), blurred.BeginLoad());
        Show(0, 8);
        stage.Step();
        Assert.True(blurred.useDynamicAtlas);
        // The blurred copy has a quarter of the icon's side, 20 / 4 = 5. Made from the whole atlas
        // texture it would be larger and show the neighbours.
        Assert.Equal((5, 5), (blurred.mainTexture!.Width, blurred.mainTexture.Height));
        Assert.Equal(icon.GetPixels(), atlas.Find("face")!.Extract().GetPixels());
    }

    [Fact]
    public void An_icon_is_forgotten_a_cache_time_after_its_last_widget()
    {
        var (one, other) = (Show(0, 1)[0], Show(0, 1)[0]);
        Assert.Same(one.mainTexture, other.mainTexture);
        one.mainTexture = null;
        // Six seconds exceed the cache time, but the other widget still holds the icon, so its
        // time has not begun.
        stage.Step(1, 6);
        Assert.NotNull(atlas.Find("i0"));
        EngineObject.DestroyNow(other);
        stage.Step(1, 3);
        Assert.NotNull(atlas.Find("i0"));
        Assert.Equal(0, atlas.ReferenceCount);
        // 3 + 3 = 6 seconds after the last release the icon is past its 5 seconds and can no
        // longer be found.
        stage.Step(1, 3);
        Assert.Null(atlas.Find("i0"));
    }

    [Fact]
    public void A_packed_icon_is_forgotten_while_others_of_its_atlas_stay()
    {
        var widgets = Show(0, 9);
        stage.Step();
        widgets[0].mainTexture = null;
        // i0 loses its widget by clearing the texture and i1 by a change of icon. i2 gains a
        // second widget and stays in the shared texture.
        ShowIcon(widgets[1], "i2");
        stage.Step(1, 6);
        Assert.Equal([false, false, true], Enumerable.Range(0, 3).Select(i => atlas.Find($"i{i}") is not null));
        Assert.Same(widgets[1].mainTexture, widgets[8].mainTexture);
        Assert.True(widgets[1].useDynamicAtlas);
    }

    [Fact]
    public void Destroyed_widgets_and_packed_icons_are_not_kept_alive()
    {
        var staying = Show(0, 9);
        var gone = ShowAndDestroy();
        stage.Step(2, 6);
        GC.Collect();
        // Of 18 weak references, nine to widgets and nine to textures, at most three may still be
        // alive after the collection.
        Assert.InRange(gone.Count(static one => one.IsAlive), 0, 3);
        Assert.NotNull(staying[0].mainTexture);
    }

    /// <summary>
    /// Without inlining the locals end with this call, so they cannot keep the widgets alive when
    /// the caller collects.
    /// </summary>
    [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
    WeakReference[] ShowAndDestroy()
    {
        var widgets = Show(0, 9);
        // The textures are noted before the step, while they are still the loose icons that
        // packing replaces.
        WeakReference[] references = [.. widgets.Select(static widget => new WeakReference(widget)), .. widgets.Select(static widget => new WeakReference(widget.mainTexture))];
        stage.Step();
        foreach (var widget in widgets) EngineObject.DestroyNow(widget.GameObject);
        return references;
    }

    [Fact]
    public void A_script_can_take_a_widget_off_the_atlas()
    {
        var widgets = Show(0, 9);
        stage.Step();
        Assert.Same(atlas, widgets[0].dynamicAtlas);
        // Turning the flag off detaches the widget from the atlas but leaves the shared texture on
        // it; ReduceUITextureRef below clears the texture as well.
        widgets[0].useDynamicAtlas = false;
        Assert.Same(widgets[1].mainTexture, widgets[0].mainTexture);
        Assert.Null(widgets[0].dynamicAtlas);
        atlas.ReduceUITextureRef(widgets[1]);
        Assert.Null(widgets[1].mainTexture);
    }

    [Theory]
    [InlineData(9, 60, 60, 256, 256, 9)]
    [InlineData(8, 60, 60, 256, 128, 8)]
    [InlineData(1, 600, 10, 512, 512, 0)]
    [InlineData(2, 500, 500, 512, 512, 1)]
    public void The_atlas_grows_until_all_icons_fit(int count, int pictureWidth, int pictureHeight, int width, int height, int placed)
    {
        var pictures = Enumerable.Range(0, count).Select(_ => new Texture(pictureWidth, pictureHeight)).ToList();
        int binWidth = 64, binHeight = 64;
        var places = new List<Rect>();
        // The size starts at 64 x 64 and grows up to 512. With borders a 60 x 60 icon takes 62, so
        // 256 x 128 holds 4 * 2 = 8 and a ninth needs 256 x 256. An icon 600 wide never fits, and
        // of two of 500 x 500 one is placed.
        RectanglePacker.PackTextures(out var texture, pictures, ref binWidth, ref binHeight, 1, 512, places);
        Assert.Equal((width, height, placed), (texture!.Width, texture.Height, places.Count));
        Assert.Equal((width, height), (binWidth, binHeight));
        for (int i = 0; i < placed; i++)
            for (int j = i + 1; j < placed; j++) Assert.False(places[i].Overlaps(places[j]));
    }

    [Fact]
    public void Icons_of_all_formats_are_copied_and_their_edges_extruded()
    {
        var pictures = new List<Texture>();
        foreach (var format in (TextureFormat[])[TextureFormat.Rgba32, TextureFormat.Rgb24, TextureFormat.Rgb565])
        {
            var picture = new Texture(30, 20, format);
            // Colour channels are 0 or 1, values that survive even the coarse Rgb565 exactly, so
            // the comparison below needs no tolerance.
            for (int i = 0; i < 600; i++) format.Write(ColorAt(i % 30, i / 30), picture.GetPixels(), i);
            pictures.Add(picture);
        }
        int width = 64, height = 64;
        var places = new List<Rect>();
        RectanglePacker.PackTextures(out var texture, pictures, ref width, ref height, 1, 512, places);
        Assert.Equal(new Rect(1 / 64f, 1 / 64f, 30 / 64f, 20 / 64f), places[0]);
        for (int y = 0; y < 64; y++)
            for (int x = 0; x < 64; x++)
            {
                // The 30 x 20 area is widened by the border to 32 x 22, and the pixel is tested at
                // its centre to keep clear of the edges.
                var icon = places.Find(place => new Rect(place.X * 64 - 1, place.Y * 64 - 1, 32, 22).Contains(new(x + 0.5f, y + 0.5f)));
                // Find gives an empty Rect outside the icons, where the texture must be blank.
                // Within the border the clamp repeats the nearest edge pixel: one step left of an
                // icon, -1 becomes 0.
                var expected = icon.Width == 0 ? default : ColorAt(Math.Clamp(x - (int)(icon.X * 64), 0, 29), Math.Clamp(y - (int)(icon.Y * 64), 0, 19));
                Assert.Equal((Color32)expected, texture!.Format.Read(texture.GetPixels(), y * 64 + x));
            }

        // Each side has a colour of its own.
        static Color ColorAt(int x, int y) => new(x == 0 ? 1 : 0, x == 29 ? 1 : 0, y == 0 ? 1 : 0);
    }
}
