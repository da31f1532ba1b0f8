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
    readonly List<Texture> decoded = [];

    public DynamicAtlasTests()
    {
        GameLayers.SetNames();
        ResCommon.mInstance = null;
        ResCommon.instance.convertWebpTexture = (file, category, small, onlyDevice) =>
        {
            var texture = WebPConvert.ConvertTextureImmediately(file, category, small, onlyDevice);
            if (texture is not null) decoded.Add(texture);
            return texture;
        };
        atlas = new GameObject("Small").Add<UIDynamicAtlas>();
        atlas.CacheTime = 5;
        var bundle = new BundleWriter("icons");
        for (int i = 0; i < 20; i++) bundle.Add($"i{i}", UiGame.EncodedImage($"i{i}", 20, 20));
        bundle.Add("broken", new TextAsset("broken", new byte[50]));
        Assert.True(atlas.AddAssetBundle("icons", AssetBundle.Open(bundle.ToArray(), "icons")));
    }

    public void Dispose()
    {
        stage.Dispose();
        ResCommon.mInstance = null;
    }

    UITexture[] Show(int first, int count) => [.. Enumerable.Range(first, count).Select(i =>
    {
        var widget = new GameObject($"w{i}").Add<UITexture>();
        widget.TexturePath = "Dynamic/icons";
        Assert.True(atlas.GetTexture("icons", $"i{i}", widget));
        return widget;
    })];

    [Fact]
    public void Nine_loose_icons_are_packed_into_an_atlas()
    {
        var widgets = Show(0, 8);
        stage.Step();
        Assert.All(widgets, static widget => Assert.False(widget.useDynamicAtlas));
        Assert.False(atlas.GetouterAndInner(widgets[0], out _, out _));

        widgets = [.. widgets, .. Show(8, 1)];
        Assert.Equal(9, widgets.Select(static widget => widget.mainTexture).Distinct().Count());
        stage.Step();
        var packed = Assert.Single(widgets.Select(static widget => widget.mainTexture).Distinct())!;
        Assert.Equal(("Small atlasTexture 1", 128, 64), (packed.Name, packed.Width, packed.Height));
        Assert.All(widgets, static widget => Assert.True(widget.useDynamicAtlas));
        Assert.All(decoded, static loose => Assert.True(loose == null));
        Assert.True(atlas.GetouterAndInner(widgets[1], out var outer, out var inner));
        Assert.Equal(new Rect(23 / 128f, 1 / 64f, 20 / 128f, 20 / 64f), outer);
        Assert.Equal(outer, inner);
        Assert.Equal(9, atlas.ReferenceCount);
    }

    [Fact]
    public void An_icon_is_released_a_cache_time_after_its_last_widget()
    {
        var (one, other) = (Show(0, 1)[0], Show(0, 1)[0]);
        one.Clear();
        stage.Step(1, 6);
        Assert.NotNull(other.mainTexture);

        other.Clear();
        stage.Step(1, 3);
        other = Show(0, 1)[0];
        stage.Step(1, 6);
        Assert.Single(decoded);
        other.Clear();
        stage.Step(1, 6);
        Assert.True(decoded[0] == null);
        Show(0, 1);
        Assert.Equal(2, decoded.Count);
    }

    [Fact]
    public void An_unreferenced_loose_icon_still_expires_after_it_was_packed()
    {
        var widgets = Show(0, 9);
        widgets[0].Clear();
        stage.Step();
        var packed = widgets[1].mainTexture;
        stage.Step(1, 6);
        Assert.True(packed != null);
        foreach (var widget in widgets) widget.Clear();
        stage.Step(1, 6);
        Assert.True(packed == null);
        Assert.Equal(0, atlas.ReferenceCount);
    }

    [Fact]
    public void A_destroyed_widget_is_not_kept_alive_while_others_show_its_packed_icon()
    {
        var staying = Show(0, 9);
        stage.Step();
        var gone = ShowAndDestroy();
        stage.Step(2);
        GC.Collect();
        Assert.InRange(gone.Count(static widget => widget.IsAlive), 0, 2);
        Assert.NotNull(staying[0].mainTexture);
    }

    [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
    WeakReference[] ShowAndDestroy()
    {
        var widgets = Show(0, 9);
        foreach (var widget in widgets) EngineObject.DestroyNow(widget.GameObject);
        return [.. widgets.Select(static widget => new WeakReference(widget))];
    }

    [Fact]
    public void An_atlas_stays_until_the_cache_time_of_its_last_icon_has_passed()
    {
        var widgets = Show(0, 9);
        stage.Step();
        var packed = widgets[0].mainTexture;
        widgets[0].Clear();
        stage.Step(1, 3);
        foreach (var widget in widgets[1..]) widget.Clear();
        stage.Step(1, 3);
        Assert.Same(packed, Show(1, 1)[0].mainTexture);
    }

    [Fact]
    public void Without_a_cache_time_an_atlas_is_destroyed_with_its_last_widget()
    {
        atlas.CacheTime = 0;
        var first = Show(0, 9);
        stage.Step();
        var second = Show(9, 9);
        stage.Step();
        var packed = first[0].mainTexture;
        Assert.NotEqual(packed, second[0].mainTexture);
        foreach (var widget in first[1..]) widget.Clear();
        Assert.True(atlas.GetTexture("icons", "i9", first[0]));
        Assert.Equal(second[0].mainTexture, first[0].mainTexture);
        stage.Step();
        Assert.True(packed == null);
    }

    [Fact]
    public void A_widget_can_switch_between_icons_of_one_atlas()
    {
        atlas.CacheTime = 0;
        var widgets = Show(0, 9);
        stage.Step();
        foreach (var widget in widgets[1..]) widget.Clear();
        Assert.True(atlas.GetTexture("icons", "i5", widgets[0]));
        Assert.True(widgets[0].useDynamicAtlas);
        stage.Step();
        Assert.NotNull(widgets[0].mainTexture);
        Assert.True(atlas.GetouterAndInner(widgets[0], out _, out _));
    }

    [Fact]
    public void A_gray_widget_destroys_its_own_material_but_not_the_shared_one()
    {
        var (plain, gray) = (Show(0, 1)[0], Show(0, 1)[0]);
        gray.Gray = true;
        var own = gray.material;
        Assert.NotEqual(plain.material, own);
        gray.Clear();
        Assert.True(own == null);
        Assert.True(plain.material != null);
    }

    [Fact]
    public void A_failed_request_leaves_the_widget_unchanged()
    {
        var widget = Show(0, 1)[0];
        foreach (var (bundle, icon) in (ReadOnlySpan<(string, string)>)[("icons", "none"), ("none", "i0"), ("icons", "broken")])
            Assert.False(atlas.GetTexture(bundle, icon, widget));
        Assert.Equal(decoded[0], widget.mainTexture);
        atlas.AddTexture(new Texture(2, 2) { Name = "icons/i0" });
        Assert.True(atlas.GetTexture("icons", "i0", widget));
        Assert.Equal(decoded[0], widget.mainTexture);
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
        RectanglePacker.PackTextures(out var texture, pictures, ref binWidth, ref binHeight, 1, 512, places);
        Assert.Equal((width, height, placed), (texture!.Width, texture.Height, places.Count));
        Assert.Equal((width, height), (binWidth, binHeight));
        for (int i = 0; i < placed; i++)
            for (int j = i + 1; j < placed; j++) Assert.False(places[i].Overlaps(places[j]));
    }

    [Fact]
    public void Icons_of_all_formats_are_copied_with_transparent_padding()
    {
        var pictures = new List<Texture>();
        foreach (var format in (TextureFormat[])[TextureFormat.Rgba32, TextureFormat.Rgb24, TextureFormat.Rgb565])
        {
            var picture = new Texture(30, 20, format);
            for (int i = 0; i < 600; i++) format.Write(new(1, 0, 1), picture.GetPixels(), i);
            pictures.Add(picture);
        }
        int width = 64, height = 64;
        var places = new List<Rect>();
        RectanglePacker.PackTextures(out var texture, pictures, ref width, ref height, 1, 512, places);
        Assert.Equal(new Rect(1 / 64f, 1 / 64f, 30 / 64f, 20 / 64f), places[0]);
        for (int y = 0; y < 64; y++)
            for (int x = 0; x < 64; x++)
            {
                bool isPicture = places.Exists(place => place.Contains(new((x + 0.5f) / 64, (y + 0.5f) / 64)));
                Assert.Equal(isPicture ? new(255, 0, 255) : default(Color32), texture!.Format.Read(texture.GetPixels(), y * 64 + x));
            }
    }
}
