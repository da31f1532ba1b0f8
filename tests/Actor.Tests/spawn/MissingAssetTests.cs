/*
 * Spoils model bundles on disk or holds back their download, then checks what waiting models show
 * and whether they recover. A bundle that cannot be loaded, or that lacks its mesh, leads to the
 * dummy. One that loads but lacks its material, skeleton, controller or texture still gives a
 * ready model, with a warning in the log. Recovery is driven by demand: once the file is whole,
 * the next spawn or the next use of a clip loads it again, and models that were waiting for the
 * same look are served too.
 */
using Client.Core;
using EbonEngine;
using static Actor.Tests.Spawning;

namespace Actor.Tests;

/// <summary>Bundles that are missing, damaged or still to be downloaded.</summary>
public class MissingAssetTests
{
    /// <summary>
    /// Takes one bundle through three states: deleted, cut in half and whole. The rows cover the
    /// kinds of bundle a look needs, with rapid creation on or off.
    /// </summary>
    [Theory]
    [InlineData("hero", Hero + "body", false)]
    [InlineData("hero", Hero + "cloth", true)]
    [InlineData("hero", Hero + "cloth_png", false)]
    [InlineData("hero", Hero + "skin_png", true)]
    [InlineData("hero", Hero + "bone", true)]
    [InlineData("hero", Hero + "split", false)]
    [InlineData("hero", Hero + "split/stat", true)]
    [InlineData("slime", "model/monster/slime_anim", false)]
    [InlineData("chest", "model/item/chest", false)]
    [InlineData("lantern", "model/item/lantern", false)]
    public void Every_waiting_model_gets_the_dummy_once_and_the_real_look_when_a_later_load_succeeds(
        string kind, string bundle, bool rapid) => ModelGame.Play(game =>
    {
        game.UseSpawning();
        string file = ModelGame.FileOf(bundle);
        byte[] whole = File.ReadAllBytes(file);
        // The flag is spelled out because C# would print it as "True", which Lua reads as an
        // unknown global, that is nil.
        game.Run($"function info() local info = looks.{kind}() info:setRapidCreate({(rapid ? "true" : "false")}) return info end");
        File.Delete(file);
        game.Run($"spawn('a', '{kind}', info()) spawn('b', '{kind}', info())");
        // Even with the file gone, no callback may run inside the spawn call itself; the dummies
        // are reported in later frames.
        Assert.Empty(game.Heard);
        game.Expect("a,dummy", "b,dummy");
        var dummy = game.Eval<Transform>("b:GetTransform()");
        // Half a bundle exists but cannot be loaded. The spawn of c triggers the next attempt, and
        // b must keep the very dummy object it already has when that attempt fails as well.
        File.WriteAllBytes(file, whole[..(whole.Length / 2)]);
        game.Run($"spawn('c', '{kind}', info())");
        game.Expect("c,dummy");
        Assert.Same(dummy, game.Eval<Transform>("b:GetTransform()"));
        Assert.Equal("EmptyDummyGameObject", dummy.GameObject.Name);
        Assert.True(game.Eval<bool>("b:IsUsingDummy()"));

        File.WriteAllBytes(file, whole);
        // The spawn of d makes the attempt that succeeds, and it must also serve b and c, which
        // have waited since the earlier failures. The destroyed a must not be reported.
        game.Run($"a:Destroy() spawn('d', '{kind}', info())");
        game.Expect("b,ready", "c,ready", "d,ready");
        Assert.False(game.Eval<bool>("b:IsUsingDummy()"));
        if (kind != "lantern") Assert.All(game.ObjectOf("b").Get<Renderer>()!.SharedMaterials, static material => Assert.NotNull(TextureOf(material)));
        game.Run("b:Destroy() c:Destroy() d:Destroy()");
        TemplateTests.ReleaseEverything(game);
    });

    /// <summary>
    /// The bundle itself opens well but holds just an unrelated text. Without a mesh there is
    /// nothing to show, so the model ends with the dummy, and the warning must appear once.
    /// </summary>
    [Theory]
    [InlineData("hero", Hero + "body", "GetSkinnedMeshRenderer null")]
    [InlineData("slime", "model/monster/slime_body", "GetSkinnedMeshRenderer null")]
    [InlineData("chest", "model/item/chest", "has no mesh holder")]
    [InlineData("lantern", "model/item/lantern", "TemplateFactory create template failed")]
    public void A_bundle_without_its_mesh_gives_the_dummy(string kind, string bundle, string warning) => ModelGame.Play(game =>
    {
        game.UseSpawning();
        Replace(bundle, Text("something", "else"));
        game.Run($"spawn('a', '{kind}')");
        game.Expect("a,dummy");
        Assert.Equal(1, game.CountLogged(warning));
    });

    /// <summary>
    /// The counterpart for assets a model can do without: it is reported as ready, and the log
    /// names what was not found.
    /// </summary>
    [Theory]
    [InlineData("hero", Hero + "cloth", "Model materil is null ! matPath = model/characters/hero_cloth")]
    [InlineData("hero", Hero + "bone", "MultiSkinObjectSpawn's bone is null")]
    [InlineData("hero", Hero + "split", "Load animatiorController failed")]
    [InlineData("slime", "model/monster/slime_bone", "SingleSkinObjectSpawn's characterBase is null")]
    [InlineData("chest", "model/item/chest_wood", "Model materil is null ! matPath = model/item/chest_wood")]
    public void A_bundle_without_its_material_skeleton_or_controller_gives_a_model_without_it(
        string kind, string bundle, string warning) => ModelGame.Play(game =>
    {
        game.UseSpawning();
        Replace(bundle, Text("something", "else"));
        game.Run($"spawn('a', '{kind}') spawn('b', '{kind}')");
        game.Expect("a,ready", "b,ready");
        Assert.NotEqual(0, game.CountLogged(warning));
        // Playing an animation must not throw even when the skeleton or the controller is the
        // missing piece; the check for logged exceptions at the end covers this.
        game.Run("a:SetAnimation('run', 2, 1, 0) a:Destroy() b:Destroy()");
        TemplateTests.ReleaseEverything(game);
        Assert.Equal(0, game.CountLogged("Exception"));
    });

    /// <summary>
    /// The dummy that a shows stems from broken legs. When b loads the repaired bundle, a must
    /// become a full model too, fit for a later change.
    /// </summary>
    [Fact]
    public void A_model_whose_own_parts_could_not_be_combined_can_change_those_that_another_has_loaded() => ModelGame.Play(static game =>
    {
        game.UseSpawning();
        byte[] whole = File.ReadAllBytes(ModelGame.FileOf(Hero + "legs"));
        Replace(Hero + "legs", Text("something", "else"));
        game.Run("spawn('a', 'hero')");
        game.Expect("a,dummy");
        // The file is restored only when no model bundle is open, so that b reads the whole file
        // and not the damaged one still in use.
        game.StepUntil(static () => !TemplateTests.IsAnyModelBundleOpen());
        File.WriteAllBytes(ModelGame.FileOf(Hero + "legs"), whole);
        game.Run("spawn('b', 'hero')");
        game.Expect("a,ready", "b,ready");
        game.Run("change('a', { { 'hat', 'hero_hat', 'hero_red' } })");
        game.Expect("a,changed");
    });

    [Fact]
    public void A_change_to_a_missing_skeleton_leaves_the_character_as_it_was() => ModelGame.Play(static game =>
    {
        game.UseSpawning();
        game.Run("spawn('a', 'hero')");
        game.Expect("a,ready");
        var worn = game.ObjectOf("a");
        // The robe's bundle has no skeleton.
        game.Run("change('a', { { 'hat', 'hero_hat', 'hero_skin' } }, 'hero_robe')");
        // The logged message marks the end of the failed change. No event may follow it, and a
        // must still have the same object, without the hat.
        game.StepUntil(() => game.CountLogged("bone is null, boneName=model/characters/hero_robe") > 0);
        game.Expect();
        Assert.Same(worn, game.ObjectOf("a"));
        game.Run("a:Destroy()");
        TemplateTests.ReleaseEverything(game);
    });

    /// <summary>
    /// A look must not wait forever for a texture that will never come. The material stays without
    /// one, hence the null beside hero_skin.
    /// </summary>
    [Theory]
    [InlineData("absent", "Load mainText bytes from bundle failed! matName = hero_cloth, texName=hero_cloth ")]
    [InlineData("header", "A model texture is damaged. matName = hero_cloth")]
    [InlineData("pixels", "TexDecoder request Exception")]
    public void A_missing_texture_blocks_neither_this_look_nor_the_next_one_with_its_material(string damage, string message) => ModelGame.Play(game =>
    {
        game.UseSpawning();
        var bundle = Client.Res.SyncResLoader.LoadBundle(Hero + "cloth_png.ebon3d", out _)!;
        // The bytes are copied into an array because the bundle is closed, with its assets, before
        // they are used.
        byte[] image = bundle.Load<TextAsset>("hero_cloth")!.Bytes.ToArray();
        bundle.Close(keepLoaded: false);
        // "absent" stores the full image under another name, "header" cuts off the first 8 bytes,
        // and "pixels" keeps just the first 40.
        Replace(Hero + "cloth_png", new TextAsset(damage == "absent" ? "other" : "hero_cloth", damage == "header" ? image[8..] : image[..40]));

        game.Run("spawn('a', 'hero')");
        game.Expect("a,ready");
        Assert.Equal(["hero_skin", null], game.SkinOf("a").SharedMaterials.Select(TextureOf));
        Assert.NotEqual(0, game.CountLogged(message));
        // Another controller makes this a different look with the same material. It must not hang
        // on the texture that failed for the first one.
        game.Run("spawn('b', 'hero', looks.hero('hero_anim'))");
        game.Expect("b,ready");
    });

    /// <summary>
    /// The server holds the bundle back until Release, so the looks stay unfinished for as long as
    /// the test needs.
    /// </summary>
    [Theory]
    [InlineData(Hero + "body")]
    [InlineData(Hero + "cloth_png")]
    [InlineData(Hero + "split/stat")]
    public void Models_show_the_dummy_during_a_download_also_those_that_come_later(string bundle) => ModelGame.Play(game =>
    {
        game.UseSpawning();
        using var server = new SlowServer(bundle);
        game.Run("CommonConst.ModelUseEmptyDummyGameObject = false spawn('a', 'hero') spawn('b', 'hero')");
        Assert.Empty(game.Heard);
        game.Expect("a,dummy", "b,dummy");
        // With the empty dummy switched off, the placeholder is a visible object with a mesh
        // renderer.
        Assert.NotNull(game.Eval<Transform>("b:GetTransform()").GameObject.Get<MeshRenderer>());

        // The builder leaves, and another look needs the same bundle.
        game.Run("""
            a:Destroy()
            spawn('c', 'hero')
            spawn('d', 'hero', look({ { "head", "hero_hat", "hero_skin" }, { "body", "hero_body", "hero_cloth" } }, "hero_bone", "hero_split"))
            """);
        game.Expect("c,dummy", "d,dummy");

        server.Release();
        // The dummies were used up by the Expect calls above, so three events mean that b, c and d
        // are ready. Their order is open, hence the sorting.
        game.StepUntil("#heard == 3");
        Assert.Equal(["b,ready", "c,ready", "d,ready"], game.Heard.Order());
        foreach (string model in (string[])["b", "d"]) Assert.Equal(["hero_skin", "hero_cloth"], game.SkinOf(model).SharedMaterials.Select(TextureOf));
    });

    /// <summary>
    /// The configured path has no file behind it, and the spawn must still end with an object
    /// instead of waiting. It is reported as ready, not as a dummy.
    /// </summary>
    [Fact]
    public void A_missing_dummy_is_an_empty_object() => ModelGame.Play(static game =>
    {
        game.UseSpawning();
        game.Run("""
            CommonConst.ModelUseEmptyDummyGameObject = false
            ModelDataManager.GetInstance():SetModelDefaultResPath(3, "model/prefab/none.ebon3d")
            spawn('a', 'slime', nil, true)
            """);
        game.Expect("a,ready");
        Assert.Equal("Empty_DummyObj", game.Eval<Transform>("a:GetTransform()").GameObject.Name);
    });

    [Fact]
    public void A_split_clip_that_is_missing_is_tried_again_when_it_is_next_played() => ModelGame.Play(static game =>
    {
        game.UseSpawning();
        game.Run("spawn('a', 'hero')");
        game.Expect("a,ready");
        string file = ModelGame.FileOf(Hero + "split/attack");
        File.Move(file, file + ".away");
        // The clip is loaded during the call, as no frame runs between these two queries. A
        // missing clip has length 0, and that result must not be remembered, or the second query
        // would give 0 as well.
        Assert.Equal(0, game.Eval<float>("a:GetAnimateLength('attack')"));
        File.Move(file + ".away", file);
        Assert.Equal(1, game.Eval<float>("a:GetAnimateLength('attack')"), 0.01);
    });

    /// <summary>
    /// Both properties of the material name the same texture, so one load has to fill two places.
    /// </summary>
    [Fact]
    public void A_texture_on_two_properties_is_on_both_before_the_model_appears() => ModelGame.Play(static game =>
    {
        game.UseSpawning();
        var material = new Material(Client.Res.ShaderManager.Instance.FindShader("J/Particles/Additive")) { Name = "hero_cloth" };
        Replace(Hero + "cloth", material, Text("hero_cloth_info", """{ "_MainTex": "hero_cloth_png", "_MaskTex": "hero_cloth_png" }"""));
        CommonConst.TextureDecodeInThreadSizeThreshold = 1;
        game.Run("spawn('a', 'hero', look({ { 'body', 'hero_body', 'hero_skin' }, { 'legs', 'hero_legs', 'hero_skin' } }, 'hero_bone', 'hero_anim'))");
        game.Expect("a,ready");
        // The part names no mesh, just a new material, which then appears as the second entry of
        // the renderer.
        game.Run("change('a', { { 'legs', '', 'hero_cloth' } })");
        // Stops at the first frame in which the change is reported, so a texture that arrived
        // later on either property would be noticed.
        game.StepUntil("#heard > 0");
        var worn = game.SkinOf("a").SharedMaterials[1]!;
        Assert.Equal("hero_cloth", TextureOf(worn));
        Assert.Same(worn.MainTexture, worn.GetTexture("_MaskTex"));
        game.Run("a:Destroy()");
        TemplateTests.ReleaseEverything(game);
    });
}
