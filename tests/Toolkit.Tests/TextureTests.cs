/*
 * These tests drive UITexture and UI2DSprite on a SpriteWall and check the outcome as quads, draws
 * and shader names. A test builds a widget, sets its texture, material or hook, and then lets
 * frames run, since geometry is built by a frame and not by the setters. Hooks on the wall's game
 * stand in for the loader, and a test that stores the callback decides itself when the picture
 * arrives. Quads are compared as a place in widget units and a region in texture coordinates.
 */
using System.Numerics;
using Client.Core;
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

public sealed class TextureTests : IDisposable
{
    readonly SpriteWall wall = new();
    public void Dispose()
    {
        // The scale is static, so the value set by the test of scaled textures would otherwise
        // carry over into later tests.
        CommonConst.UIWebpScale = 1;
        wall.Dispose();
    }

    /// <summary>
    /// With the pivot at the bottom left, a quad's coordinates count from 0 and can be compared
    /// directly with the width and height.
    /// </summary>
    UITexture Show(Texture? texture, int width = 200, int height = 100)
    {
        var widget = UITexture.Create(wall.Panel);
        widget.pivot = UIWidget.Pivot.BottomLeft;
        widget.SetSize(width, height);
        widget.mainTexture = texture;
        return widget;
    }

    [Fact]
    public void A_named_texture_is_requested_and_released()
    {
        var log = new List<string>();
        var picture = new Texture(8, 8);
        // The hook stores its answer here and does not run it, so the frames before the call show
        // the widget while it is still loading.
        voidDelegate? arrive = null;
        wall.Game.getIcon = (widget, name, path, fun, _) =>
        {
            log.Add($"{path}/{name}");
            arrive = () =>
            {
                widget.mainTexture = picture;
                fun!();
            };
        };
        // This widget at depth 4 makes the next one land at 5, because Create puts a named texture
        // above what the panel already holds.
        UITexture.Create(wall.Panel).depth = 4;
        var shown = UITexture.Create("sword", wall.Panel, "items");
        Assert.Equal(5, shown.depth);
        UITexture.reduceResRefDelegate = (_, key) => log.Add("released " + key);
        wall.Stage.Step();
        // The name alone yields no vertices; there is nothing to draw until the picture has been
        // set.
        Assert.Empty(shown.geometry.verts);

        arrive!();
        Assert.Single(wall.QuadsOf(shown));
        // A new name drops the old picture at once and releases it under name plus path, "sword" +
        // "items". The log holds no request for "shield", since no frame has run after the change.
        shown.TextureName = "shield";
        Assert.Null(shown.mainTexture);
        Assert.Equal(["items/sword", "released sworditems"], log);
    }

    [Fact]
    public void A_missing_texture_does_not_delay_its_window()
    {
        UIHelper.openWindowSyn = true;
        List<int> answered = [];
        voidDelegate? arrive = null;
        // The callback is kept but no texture is ever set, which is how a missing picture looks to
        // the widget. The window must be answered when the callback runs, whether or not there is
        // a picture.
        wall.Game.getIcon = (_, _, _, fun, _) => arrive ??= fun;
        wall.Game.checkWindowOpen = answered.Add;
        var shown = UITexture.Create("sword", wall.Panel, "items");
        shown.AnswerTo(7);
        shown.GetTexture();
        Assert.Empty(answered);
        arrive!();
        Assert.Equal([7], answered);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Premultiplied_colours_fade_with_their_alpha(bool hasMaterial)
    {
        var shown = Show(new Texture(8, 8));
        var shader = Shader.Parse("shader \"Premultiplied\"\nfragment\n    void main() { outColor = vec4(1.0); }", "test");
        // The shader reaches the widget by two ways, inside a material or directly, and both must
        // lead to the same vertex colours.
        if (hasMaterial) shown.material = new Material(shader);
        else shown.shader = shader;
        // Another texture after the shader checks that the choice of shader survives the change.
        shown.mainTexture = new Texture(8, 8);
        wall.Stage.Step(2);
        shown.alpha = 0.5f;
        wall.Stage.Step(2);
        // Half of 255 is 127.5, stored as 128. Red falls along with alpha here; a colour that is
        // not premultiplied would keep red at 255.
        Assert.Equal((128, 128), (shown.geometry.cols[0].R, shown.geometry.cols[0].A));
    }

    [Fact]
    public void Dynamic_icons_use_their_own_hook()
    {
        // The path begins with "Dynamic/", which sends the request to this hook and not to
        // getIcon. The texture is set within the call, so the first quads already show it.
        wall.Game.getDynamic = static (widget, _, _, _, _) => widget.mainTexture = new Texture(8, 8);
        var shown = UITexture.Create("face", wall.Panel, "Dynamic/faces");
        Assert.True(shown.isDynamic);
        Assert.Single(wall.QuadsOf(shown));
    }

    [Fact]
    public void A_material_shows_its_texture_when_there_is_no_other()
    {
        var shown = Show(null);
        Texture own = new(8, 8), other = new(8, 8);
        shown.material = new Material(Shader.Find("Unlit/Transparent Colored")) { MainTexture = own };
        Assert.Same(own, shown.mainTexture);
        shown.mainTexture = other;
        Assert.Same(other, shown.mainTexture);
        Assert.Single(wall.QuadsOf(shown));
        // Setting null removes only the widget's own texture, after which the getter falls back to
        // the one in the material.
        shown.mainTexture = null;
        Assert.Same(own, shown.mainTexture);
    }

    [Fact]
    public void A_widget_can_be_emptied_after_its_texture_was_destroyed()
    {
        var photo = new Texture(8, 8);
        var shown = Show(photo);
        wall.Stage.Step(2);
        Assert.Single(wall.Stage.Draws);
        // The widget still refers to the destroyed texture here, so the setter has to cope with an
        // old value that is no longer alive.
        EngineObject.DestroyNow(photo);
        shown.mainTexture = null;
        wall.Stage.Step();
        Assert.Empty(wall.Stage.Draws);
    }

    [Fact]
    public void A_texture_that_is_stored_scaled_down_keeps_its_borders()
    {
        CommonConst.UIWebpScale = 0.5f;
        var shown = Show(new Texture(100, 50));
        shown.type = UIBasicSprite.Type.Sliced;
        shown.border = new(20, 10, 40, 30);
        // At a scale of 0.5 the stored 100 x 50 stand for 200 x 100. Quad 4 is the centre: it ends
        // at 200 - 40 = 160 and 100 - 30 = 70, and its region begins at 20 / 200 = 0.1. Measured
        // against the stored size, that would be 0.2.
        Assert.Equal(new(new Vector4(20, 10, 160, 70), new Vector4(0.1f, 0.1f, 0.8f, 0.7f)), wall.QuadsOf(shown)[4]);
    }

    [Fact]
    public void A_texture_can_keep_its_aspect_ratio()
    {
        var shown = Show(new Texture(50, 100));
        shown.fixedAspect = true;
        wall.Stage.Step();
        // At a height of 100 the picture is 50 wide, which leaves 75 on either side, and 75 / 200
        // = 0.375. In the 50 x 200 widget below, the free space of 50 lies beneath and above
        // instead.
        Assert.Equal(new Vector4(0.375f, 0, 0.625f, 1), shown.drawRegion);
        Assert.Equal(new Vector4(75, 0, 125, 100), Assert.Single(wall.QuadsOf(shown)).Place);
        shown.SetSize(50, 200);
        wall.Stage.Step();
        Assert.Equal(new Vector4(0, 50, 50, 150), Assert.Single(wall.QuadsOf(shown)).Place);
    }

    [Fact]
    public void An_odd_sized_texture_gets_a_pixel_of_padding()
    {
        var shown = Show(new Texture(99, 51));
        shown.MakePixelPerfect();
        // Both sides are rounded up to even numbers, but the quad keeps 99 x 51, so the padding
        // lies at the right and at the top.
        Assert.Equal((100, 52), (shown.width, shown.height));
        Assert.Equal(new Vector4(0, 0, 99, 51), Assert.Single(wall.QuadsOf(shown)).Place);
    }

    [Fact]
    public void Gray_needs_a_gray_shader()
    {
        var shown = Show(new Texture(8, 8));
        shown.Gray = true;
        Assert.Single(wall.QuadsOf(shown));
        // The name is read from the draw call's material, since that is what is rendered; the call
        // exists because QuadsOf has already made the widget draw.
        Assert.Equal("Unlit/Transparent Colored_Gray", shown.drawCall!.dynamicMaterial!.Shader.Name);
        shown.Gray = false;
        wall.Stage.Step();
        Assert.Equal("Unlit/Transparent Colored", shown.drawCall!.dynamicMaterial!.Shader.Name);

        // For this shader the gray switch changes nothing: the widget keeps it and is still drawn.
        shown.ShaderName = "Unlit/CameraRender";
        shown.Gray = true;
        Assert.Equal("Unlit/CameraRender", shown.shader!.Name);
        Assert.Single(wall.QuadsOf(shown));
    }

    [Fact]
    public void A_blurred_texture_is_a_downsampled_copy()
    {
        var shown = Show(new Texture(256, 128));
        shown.Blur = true;
        // Each side shrinks to a quarter: 256 to 64 and 128 to 32.
        Assert.Equal((64, 32), (shown.mainTexture!.Width, shown.mainTexture.Height));
        Assert.Single(wall.QuadsOf(shown));
        // The copy has to be rendered before the widget that shows it, so its pass comes first
        // among the draws.
        Assert.Same(shown.mainTexture, wall.Stage.Draws[0].Target);
        int passes = 1 + 2 * shown.iterations;   // one that scales it down, and two for each time that it is blurred
        Assert.Equal(passes, wall.Stage.Draws.Count(static draw => draw.Material.Shader.Name == "Hidden/J/Blur"));
    }

    [Fact]
    public void A_standalone_sprite_is_a_region_of_its_texture()
    {
        var shown = PentoTools.AddChild<UI2DSprite>(wall.Panel);
        shown.sprite2D = new SpriteAsset { texture = new Texture(32, 32), area = new(8, 4, 16, 12), border = new(4, 2, 3, 1) };
        shown.MakePixelPerfect();
        // The area is x, y, width and height, so the region runs from (8, 4) to (8 + 16, 4 + 12),
        // divided by the texture's 32. The quad is 16 x 12 around the centre.
        Assert.Equal(new(new Vector4(-8, -6, 8, 6), new Vector4(8, 4, 24, 16) / 32), Assert.Single(wall.QuadsOf(shown)));
        shown.type = UIBasicSprite.Type.Sliced;
        // The border moves the centre inwards: 8 + 4, 4 + 2, 24 - 3 and 16 - 1.
        Assert.Equal(new Vector4(12, 6, 21, 15) / 32, wall.QuadsOf(shown)[4].Uv);

        // The next sprite replaces the current one when the widget updates; without an area it
        // covers its whole texture.
        shown.nextSprite = new SpriteAsset { texture = new Texture(8, 8) };
        shown.type = UIBasicSprite.Type.Simple;
        Assert.Equal(new Vector4(0, 0, 1, 1), Assert.Single(wall.QuadsOf(shown)).Uv);
    }

    [Fact]
    public void A_clone_leaves_its_original_intact()
    {
        var original = Show(new RenderTexture(8, 8));
        var copy = original.GameObject.Clone(wall.Panel.Transform);
        // Destroying the copy must not take the render texture away from the original.
        EngineObject.DestroyNow(copy);
        Assert.Single(wall.QuadsOf(original));
    }
}
