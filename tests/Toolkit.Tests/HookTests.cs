/*
 * Checks the table of hooks in ResCommon, through which the toolkit reaches shaders, atlases and
 * files, both with its defaults and with the game's own bindings. The table is static, so each
 * test starts and ends with mInstance null and the next read of instance sets it up again.
 */
using Client.Core;
using Client.Start;
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

public sealed class HookTests : IDisposable
{
    readonly Stage stage = new();
    public HookTests() => ResCommon.mInstance = null;
    public void Dispose()
    {
        ResCommon.mInstance = null;
        stage.Dispose();
    }

    [Fact]
    public void Without_a_game_the_hooks_have_defaults()
    {
        var table = ResCommon.instance;
        Assert.Equal("Hidden/Unlit/Text 3", table.findShader!("Hidden/Unlit/Text 3")!.Name);
        Assert.Null(table.getSpriteFromPool!());
        Assert.Equal("android", ResCommon.GetOsType());
        int calls = 0;
        table.getAtlases!(["shapes"], () => calls++);
        // The callback must have run inside getAtlases, since no frame is stepped in between.
        Assert.Equal(1, calls);

        string missing = Application.Folders.Data + "/../StreamingAssets/fonts/none";
        Assert.Equal(missing, table.getFilePathWithVersion!("fonts/none"));
        Assert.Null(table.getbundleInStreamingAsset!("fonts/none"));
    }

    [Fact]
    public void A_game_that_starts_first_binds_the_hooks_itself()
    {
        // An object of this name must exist before instance is first read: it makes the table
        // leave getAtlas unset until BindResDelegate is called.
        _ = new GameObject("UI_Resource");
        Assert.Null(ResCommon.instance.getAtlas);
        ResCommon.BindResDelegate();
        Assert.NotNull(ResCommon.instance.getAtlas);
    }

    [Fact]
    public void Widgets_have_shaders_before_the_game_has_loaded_its_own()
    {
        ClientHooks.BindShaders();
        ClientShaders.Offer();
        Assert.NotNull(ResCommon.instance.findShader!("Unlit/Transparent Colored"));
        var own = Shader.Parse("shader \"Unlit/Text\"\nfragment\n    void main() { outColor = vec4(1.0); }", "own");
        Client.Res.ShaderManager.Instance.AddShader(own);
        Assert.Same(own, ResCommon.instance.findShader("Unlit/Text"));
        // The manager is shared, so without this the shader added above would stay for later
        // tests.
        Client.Res.ShaderManager.DestroyInstance();
    }

    [Fact]
    public void A_symbol_gives_the_names_of_its_sprites_without_their_atlases()
    {
        UIAtlas? atlas = null;
        List<string> sprites = [];
        int calls = 0;
        // Parts are split at "|" and keep what follows their first colon, so "common:gem:2" gives
        // "gem:2" and "odd" gives nothing. The same list goes through all three calls, and the
        // later two must leave its contents as they are.
        foreach (string symbol in (string[])["common:coin|odd|common:gem:2", "nothing", ""])
            ResCommon.instance.getsprite!(symbol, ref atlas, ref sprites, null, () => calls++);
        Assert.Equal(["coin", "gem:2"], sprites);
        Assert.Equal(2, calls);
        Assert.Null(atlas);
    }
}
