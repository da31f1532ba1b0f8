/*
 * Drives models from Lua snippets and then checks from C# which meshes, materials and textures the
 * engine objects carry. Scripts ask for a spawn or a change, and the answer arrives some frames
 * later as an event such as "a,ready" in the heard list. Tests therefore step the game until the
 * events are there before they look at an object. Expect uses up the events it has met, while
 * StepUntil leaves them in the list, so the first test clears the list by hand between its halves.
 */
using Client.Actor;
using Client.Core;
using Client.Start;
using Client.Update;
using EbonEngine;
using static Actor.Tests.Spawning;

namespace Actor.Tests;

/// <summary>What a look is made of over time: descriptions that change, downloads that fail, updates, and long evenings at the wardrobe.</summary>
public class LookLifeTests
{
    /// <summary>
    /// Loading ends frames after the call, so a spawn must keep the description as it was at that
    /// moment. The one info object gains a hat after b and a cape after c: b must show two
    /// materials, and c three, without the cape.
    /// </summary>
    [Fact]
    public void A_model_wears_what_its_description_said_at_the_call() => ModelGame.Play(static game =>
    {
        game.UseSpawning();
        game.Run("""
            info = looks.hero()
            spawn('a', 'hero', info) spawn('b', 'hero', info)
            info:addPartElement('hat', 'hero_hat', 'hero_red')
            spawn('c', 'hero', info)
            info:addPartElement('cape', 'hero_robe', 'hero_skin')
            """);
        game.StepUntil("#heard == 3");
        Assert.Equal(["hero_skin", "hero_cloth"], game.MaterialsOf("b"));
        Assert.Equal(["hero_skin", "hero_cloth", "hero_red"], game.MaterialsOf("c"));

        // The same rule for a queued change. The shared hat description gets an empty 'legs' part
        // while both changes still wait behind the robe. If the queue read it late, a and b would
        // lose their legs and differ in vertex count from c, which wears the same hat on a
        // complete body.
        game.Run("""
            heard = {}
            hat = look({ { 'hat', 'hero_hat', 'hero_red' } })
            for _, model in ipairs { a, b } do
              model:ChangeElement(look({ { 'hat', 'hero_robe', 'hero_skin' } }), nil)   -- the next change waits until this one has loaded
              model:ChangeElement(hat, function() hear('changed') end)
            end
            hat:addPartElement('legs', '', '')
            """);
        game.Expect("changed", "changed");
        foreach (string model in (string[])["a", "b"]) Assert.Equal(game.SkinOf("c").SharedMesh!.VertexCount, game.SkinOf(model).SharedMesh!.VertexCount);
    });

    /// <summary>
    /// The part name is the key. With 'body' given twice, the robe in hero_red wins, and the
    /// remaining hero_cloth comes from the legs. The later change adds a hat to the parts already
    /// worn, which makes three materials. Names are sorted because the order of the parts is not
    /// under test.
    /// </summary>
    [Fact]
    public void Of_two_parts_with_one_name_the_last_one_is_worn_also_under_a_new_hat() => ModelGame.Play(static game =>
    {
        game.UseSpawning();
        game.Run("""
            function twice() return look({ { 'body', 'hero_body', 'hero_cloth' }, { 'legs', 'hero_legs', 'hero_cloth' }, { 'body', 'hero_robe', 'hero_red' } }, 'hero_bone', 'hero_anim') end
            spawn('a', 'hero', twice()) spawn('b', 'hero', twice())
            """);
        game.Expect("a,ready", "b,ready");
        Assert.Equal(["hero_cloth", "hero_red"], game.MaterialsOf("b").Order());
        game.Run("change('a', { { 'hat', 'hero_hat', 'hero_skin' } }) change('b', { { 'hat', 'hero_hat', 'hero_skin' } })");
        game.Expect("a,changed", "b,changed");
        foreach (string model in (string[])["a", "b"]) Assert.Equal(["hero_cloth", "hero_red", "hero_skin"], game.MaterialsOf(model).Order());
    });

    [Fact]
    public void A_look_whose_download_fails_is_tried_again_while_models_wait() => ModelGame.Play(static game =>
    {
        game.UseSpawning();
        using var server = new SlowServer(Hero + "body") { Fails = true };
        server.Release();
        game.Run("spawn('gone', 'hero')");
        game.Expect("gone,dummy");
        game.StepUntil(() => game.CountLogged("Batch Invalid") == 1);
        game.Run("gone:Destroy()");
        // With its only model destroyed, the look must not be requested again: the count stays at
        // the 4 requests of the first failed round.
        game.Wait(20);
        Assert.Equal(4, server.RequestCount);

        game.Run("spawn('a', 'hero')");
        game.Expect("a,dummy");
        game.StepUntil(() => game.CountLogged("Batch Invalid") == 2);
        // A failed round costs 4 requests, so the new model brings the total to 8. It must still
        // be 8 after this wait and reach 12 soon after the next one: retries are spaced out, and
        // they go on because a is waiting.
        game.Wait(4);
        Assert.Equal(8, server.RequestCount);
        game.Wait(1);
        game.StepUntil(() => server.RequestCount == 12);
        server.Fails = false;
        game.Wait(5);
        game.Expect("a,ready");
    });

    [Fact]
    public void After_an_update_new_models_get_the_new_look_and_the_old_one_ends_with_its_last_model() => ModelGame.Play(static game =>
    {
        game.UseSpawning();
        game.Run("spawn('a', 'hero') spawn('b', 'hero')");
        game.Expect("a,ready", "b,ready");
        // This leaves a as the last model of the old look, so that destroying it later must free
        // everything the look held.
        game.Run("b:Destroy()");
        var (old, oldMesh, oldMaterial) = (game.ObjectOf("a"), game.SkinOf("a").SharedMesh!, game.SkinOf("a").SharedMaterials[1]!);

        // The body bundle gets the contents of the hat bundle. A look built from the new files
        // then has another vertex count, which tells c from a.
        File.Copy(ModelGame.FileOf(Hero + "hat"), ModelGame.FileOf(Hero + "body"), overwrite: true);
        UpdateControllerEx.Instance.bHasUpdate = yClientProxy.IsReConnect = true;
        Routines.Start(yClientProxy.Reload());
        game.StepUntil(static () => !UpdateControllerEx.Instance.bHasUpdate);
        game.Step(5);
        game.Run("spawn('c', 'hero')");
        game.Expect("c,ready");
        Assert.Same(oldMesh, game.SkinOf("a").SharedMesh);
        Assert.NotEqual(oldMesh.VertexCount, game.SkinOf("c").SharedMesh!.VertexCount);

        // A change on the old look takes its parts from the new files.
        game.Run("change('a', { { 'hat', 'hero_hat', 'hero_red' } })");
        game.Expect("a,changed");
        // From here on nothing wears the old look, and the wait gives its idle assets time to be
        // destroyed.
        game.Run("a:Destroy()");
        game.Wait(200);
        // These variables still hold references, so the comparison is true only because the
        // engine's == operator treats a destroyed object as null.
        Assert.True(old == null && oldMesh == null && oldMaterial == null);
        // The new look uses materials of the same names, and their textures must survive the end
        // of the old look.
        Assert.Equal(["hero_skin", "hero_cloth"], game.SkinOf("c").SharedMaterials.Select(TextureOf));
        game.Run("c:Destroy()");
        TemplateTests.ReleaseEverything(game);
    });

    [Fact]
    public void An_update_loses_neither_a_model_that_waits_for_its_copy_nor_an_animation_in_use() => ModelGame.Play(static game =>
    {
        game.UseSpawning();
        game.Run("spawn('a', 'hero', looks.hero('hero_anim'))");
        game.Expect("a,ready");
        game.Run("change('a', { { 'hat', 'hero_hat', 'hero_red' } }, 'hero_bone', 'hero_split')");
        game.Expect("a,changed");
        game.Run("spawn('b', 'hero', looks.hero('hero_anim'))");
        // No frame has run since b was requested, so the looks are forgotten while b is still
        // waiting. It must get its object all the same.
        TemplateFactoryManager.GetInstance().ForgetLooks();
        game.Expect("b,ready");

        game.Run("change('a', { { 'hat', 'hero_hat', 'hero_skin' } })");
        game.Expect("a,changed");
        // The last change names no controller, so a goes on with the hero_split it got before.
        // After a wait long enough for idle assets to go, the length of 'run' shows that the
        // controller in use was kept.
        game.Wait(200);
        Assert.Equal(0.6, game.Eval<float>("a:GetAnimateLength('run')"), 0.01);
    });

    [Fact]
    public void Five_hundred_changes_keep_only_what_is_worn() => ModelGame.Play(static game =>
    {
        game.UseSpawning();
        // Each change starts in the callback of the one before. The count picks the hat: 500 gives
        // hero_hat (500 % 4 + 1 = 1) in hero_cloth (500 % 3 + 1 = 3), and 1, the last, gives
        // hero_robe in hero_skin.
        game.Run("""
            spawn('a', 'hero', looks.hero('hero_anim'))
            meshes, materials = { 'hero_hat', 'hero_robe', 'hero_legs', 'hero_head' }, { 'hero_red', 'hero_skin', 'hero_cloth' }
            function wear(count)
              if count == 0 then return hear('done') end
              a:ChangeElement(look({ { 'hat', meshes[count % 4 + 1], materials[count % 3 + 1] } }), function() wear(count - 1) end)
            end
            """);
        game.Expect("a,ready");
        string[] worn = Held();
        game.Run("wear(500)");
        game.Expect("done");
        // Taking the hat off brings the model back to its first outfit, so the resources held must
        // be the same as before the 500 changes.
        game.Run("change('a', { { 'hat', '', '' }, { 'legs', 'hero_legs', '' } })");
        game.Expect("a,changed");
        game.Wait(200);
        ModelResourceManager.instance.ReleaseAllIdleMeshHolder();
        Assert.Equal(worn, Held());
        Assert.Single(LiveObjects.All(), static asset => asset.Name.EndsWith("_changeElement"));
        Assert.DoesNotContain(LiveObjects.All(), static asset => asset is Material { Name: "hero_red" });

        // Names of the resources that someone still references, sorted so that two snapshots can
        // be compared whatever the order of the map.
        static string[] Held() => [.. ModelResourceManager.instance.GetResMap().Where(static entry => entry.Value.refCount > 0).Select(static entry => entry.Key.resName).Order()];
    });
}
