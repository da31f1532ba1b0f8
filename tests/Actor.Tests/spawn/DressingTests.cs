/*
 * Covers characters that are combined from several parts into one mesh, and the later exchange of
 * their parts, skeletons and materials. Most tests spawn the heroes "a" and "b" from one template,
 * request a change by script, and wait for its report with Expect. They then judge the result by
 * vertex counts, which tell the meshes that went into the combination, and by the textures worn. A
 * SlowServer holds downloads back or makes them fail, to test changes that arrive late. Several
 * tests end by destroying their models and calling ReleaseEverything.
 */
using Client.Actor;
using Client.Res;
using EbonEngine;
using static Actor.Tests.SkinningPictureTests;
using static Actor.Tests.Spawning;

namespace Actor.Tests;

/// <summary>Combining parts, and changing parts and materials.</summary>
public class DressingTests
{
    /// <summary>The model "a" has built the template, and "b" is only a copy of it.</summary>
    static void SpawnTwoHeroes(ModelGame game)
    {
        game.UseSpawning();
        game.Run("spawn('a', 'hero') spawn('b', 'hero')");
        game.Expect("a,ready", "b,ready");
    }

    /// <summary>
    /// Looks only in the cache, so a mesh can be asked for only once a model that uses it has been
    /// loaded.
    /// </summary>
    static MeshHolder HolderOf(string mesh) => ModelResourceManager.instance.TryGetCacheMesh(HeroPath(mesh))!;
    /// <summary>
    /// The combined mesh has exactly as many vertices as its parts together, so this sum tells
    /// which parts it contains without looking at a picture.
    /// </summary>
    static int VerticesOf(params string[] meshes) => meshes.Sum(static mesh => HolderOf(mesh).MeshContent!.Get<SkinnedMeshRenderer>()!.SharedMesh!.VertexCount);

    [Fact]
    public void A_combined_character_is_the_same_image_as_its_parts() => ModelGame.Play(static game =>
    {
        game.UseSpawning();
        var empty = Stage(game);
        game.Run("spawn('a', 'hero')");
        game.Expect("a,ready");
        var before = Compare("attack", ("hero_head", "hero_skin"), ("hero_body", "hero_cloth"), ("hero_legs", "hero_cloth"));

        // The parts that share a material are no longer neighbours.
        game.Run("change('a', { { 'body', 'hero_robe', 'hero_red' }, { 'hat', 'hero_hat', 'hero_red' } })");
        game.Expect("a,changed");
        // The body was replaced, the hat added at the end, and head and legs stayed. The legs now
        // lie between the two parts that wear hero_red.
        var after = Compare("run", ("hero_head", "hero_skin"), ("hero_robe", "hero_red"), ("hero_legs", "hero_cloth"), ("hero_hat", "hero_red"));
        Assert.InRange(Differing(before, after), 3000, int.MaxValue);

        Color32[] Compare(string clip, params (string Mesh, string Material)[] parts)
        {
            var skin = game.SkinOf("a");
            skin.Transform.EulerAngles = new(0, 140, 0);
            game.Run($"a:GetAnimateLength('{clip}')");
            skin.GameObject.Get<Animator>()!.Play(clip);
            // Moves the clip on, so that the comparison covers a bent pose. No step follows until
            // both pictures are taken, so they show the same moment.
            game.Step(14);
            var combined = game.Screenshot(0);

            var bones = skin.GameObject.GetAllInChildren<Transform>();
            var loose = Array.ConvertAll(parts, part =>
            {
                var renderer = HolderOf(part.Mesh).MeshContent!.Clone(skin.Transform).Get<SkinnedMeshRenderer>()!;
                // A mesh refers to its bones by index. Filling the array in the order of the
                // mesh's own bone names ties the loose part to the very transforms that move the
                // combined character.
                renderer.Bones = Array.ConvertAll(HolderOf(part.Mesh).BoneContent!, name => bones.First(bone => bone.GameObject.Name == name));
                renderer.SharedMaterial = ModelResourceManager.instance.TryGetCacheMaterial(HeroPath(part.Material));
                renderer.Quality = skin.Quality;
                return renderer;
            });
            // Only one version may be visible in each picture, so the combined one is hidden while
            // the loose parts are drawn.
            skin.Enabled = false;
            var apart = game.Screenshot(0);
            skin.Enabled = true;
            // They hang below the character, so if they stayed they would appear in the next
            // comparison's pictures. They therefore go at once.
            foreach (var renderer in loose) EngineObject.DestroyNow(renderer.GameObject);

            // Two empty pictures would also be equal. This makes sure that the parts are really in
            // view before they are compared with the combined mesh.
            Assert.InRange(Differing(apart, empty), 3000, 40000);
            Assert.InRange(Differing(apart, combined), 0, 5);
            return combined;
        }
    }, openGl: true);

    /// <summary>
    /// Both directions are needed, because "a" built the template and "b" is a copy, and a change
    /// to either must leave the other alone.
    /// </summary>
    [Theory]
    [InlineData("a", "b")]
    [InlineData("b", "a")]
    public void Parts_are_added_exchanged_and_taken_off_for_one_model_only(string model, string other) => ModelGame.Play(game =>
    {
        SpawnTwoHeroes(game);
        var shared = game.SkinOf(other).SharedMesh!;
        // Three parts give two submeshes, because body and legs share hero_cloth and only the head
        // wears hero_skin.
        Assert.Equal(2, shared.SubMeshCount);

        // An empty material keeps the one worn, so the robe stays in hero_cloth. The hat is new,
        // and legs with neither mesh nor material are taken off. "Body" is capitalised to show
        // that case doesn't matter.
        game.Run($"request = look({{ {{ 'Body', 'hero_robe', '' }}, {{ 'hat', 'hero_hat', 'hero_red' }}, {{ 'legs', '', '' }} }})");
        game.Run($"{model}:ChangeElement(request, function() hear('changed') end)");
        game.StepUntil("#heard > 0");
        var changed = game.SkinOf(model).SharedMesh!;
        Assert.Equal(["hero_cloth", "hero_red", "hero_skin"], game.SkinOf(model).SharedMaterials.Select(TextureOf).Order());
        Assert.Equal(VerticesOf("hero_head", "hero_robe", "hero_hat"), changed.VertexCount);
        // The request belongs to the script and must come back unaltered, with its entry for the
        // removed legs.
        Assert.Equal(3, game.Eval<VisualPropertyInfo>("request").partCount);
        game.Expect("changed");

        // An empty mesh with a material only dyes a part. Robe and hat join the head in hero_skin,
        // which leaves a single material.
        game.Run($"change('{model}', {{ {{ 'body', '', 'hero_skin' }}, {{ 'hat', '', 'hero_skin' }} }})");
        game.Expect($"{model},changed");
        Assert.Equal(["hero_skin"], game.MaterialsOf(model));
        // The mesh made by the first change belongs to this model alone and is destroyed when the
        // second change replaces it. The template's mesh, still worn by the other model, has to
        // survive.
        Assert.True(changed == null);
        Assert.Same(shared, game.SkinOf(other).SharedMesh);
        Assert.Equal(VerticesOf("hero_head", "hero_body", "hero_legs"), shared.VertexCount);

        game.Run("a:Destroy() b:Destroy()");
        TemplateTests.ReleaseEverything(game);
        Assert.DoesNotContain(LiveObjects.All(),
            static asset => asset.Name.EndsWith("_changeElement") || asset.Name.EndsWith("_newMesh"));
    });

    /// <summary>
    /// The missing file is either the mesh of the hat or the texture of its material, so a failure
    /// is tested at both depths.
    /// </summary>
    [Theory]
    [InlineData("a", "hat")]
    [InlineData("b", "hat")]
    [InlineData("b", "red_png")]
    public void A_change_that_fails_leaves_the_look_as_it_was_and_the_next_one_possible(string model, string missing) => ModelGame.Play(game =>
    {
        SpawnTwoHeroes(game);
        var mesh = game.SkinOf(model).SharedMesh;
        // Deleted only after both heroes are ready, so that the failure hits the change and not
        // the spawning.
        File.Delete(ModelGame.FileOf(Hero + missing));
        // Taking off the legs could succeed by itself. It is requested together with the hat to
        // show that a change is applied as a whole or not at all.
        game.Run($"change('{model}', {{ {{ 'legs', '', '' }}, {{ 'hat', 'hero_hat', 'hero_red' }} }})");
        game.AwaitLoads();
        game.Expect();
        Assert.Same(mesh, game.SkinOf(model).SharedMesh);

        // A new part without a mesh cannot be combined.
        game.Run($"change('{model}', {{ {{ 'cape', '', 'hero_skin' }} }})");
        game.AwaitLoads();
        game.Expect();
        game.Run($"change('{model}', {{ {{ 'body', 'hero_robe', '' }} }})");
        game.Expect($"{model},changed");
        // The legs are still there, so neither the failed removal nor the cape was carried over
        // into this change.
        Assert.Equal(VerticesOf("hero_head", "hero_robe", "hero_legs"), game.SkinOf(model).SharedMesh!.VertexCount);
        game.Run("a:Destroy() b:Destroy()");
        TemplateTests.ReleaseEverything(game);
    });

    [Fact]
    public void A_change_keeps_the_old_look_during_a_download_and_the_model_may_be_destroyed_meanwhile() => ModelGame.Play(static game =>
    {
        SpawnTwoHeroes(game);
        using var server = new SlowServer(Hero + "red_png");
        game.Run("change('a', { { 'body', '', 'hero_red' } }) change('b', { { 'body', '', 'hero_red' } })");
        game.StepUntil(() => server.RequestCount > 0);
        // No report may come while the texture is held back. The model also keeps its old
        // materials and doesn't fall back to the dummy.
        game.Expect();
        Assert.False(game.Eval<bool>("a:IsUsingDummy()"));
        Assert.Equal(["hero_skin", "hero_cloth"], game.MaterialsOf("a"));

        game.Run("b:Destroy()");
        server.Release();
        // Both changes were waiting for the same texture, but only "a" may report, as "b" was
        // destroyed in the meantime.
        game.Expect("a,changed");
        Assert.Equal(["hero_skin", "hero_red", "hero_cloth"], game.SkinOf("a").SharedMaterials.Select(TextureOf));
        game.Run("a:Destroy()");
        TemplateTests.ReleaseEverything(game);
    });

    [Fact]
    public void Clothes_that_could_not_be_downloaded_are_worn_later_unless_others_have_been_put_on() => ModelGame.Play(static game =>
    {
        SpawnTwoHeroes(game);
        game.Run("spawn('c', 'slime')");
        game.Expect("c,ready");
        // With Fails set and Release called, requests are answered at once with an error instead
        // of being held back.
        using var server = new SlowServer(Hero + "hat", "model/monster/slime_red") { Fails = true };
        server.Release();
        game.Run("change('a', { { 'hat', 'hero_hat', 'hero_red' } }) change('b', { { 'hat', 'hero_hat', 'hero_red' } }) c:ChangeMaterial('slime_red')");
        game.AwaitLoads();
        // The change to "a" leaves the hat alone, so the missing hat is still wanted. For "b"
        // another mesh takes the place of the hat, which makes the late one obsolete.
        game.Run("change('a', { { 'legs', '', 'hero_skin' } }) change('b', { { 'hat', 'hero_robe', 'hero_skin' } })");
        game.StepUntil("#heard == 2");
        Assert.Equal(["a,changed", "b,changed"], game.Heard.Order());

        server.Fails = false;
        // The swapped material of "c" is tried again too, without a further call from the script.
        game.StepUntil(() => game.MaterialsOf("c") is ["slime_red"]);
        game.Expect("a,changed");
        Assert.Equal(["hero_cloth", "hero_red", "hero_skin"], game.MaterialsOf("a").Order());
        Assert.Equal(VerticesOf("hero_head", "hero_body", "hero_legs", "hero_hat"), game.SkinOf("a").SharedMesh!.VertexCount);
        Assert.Equal(VerticesOf("hero_head", "hero_body", "hero_legs", "hero_robe"), game.SkinOf("b").SharedMesh!.VertexCount);
        game.Run("a:Destroy() b:Destroy() c:Destroy()");
        TemplateTests.ReleaseEverything(game);
    });

    [Fact]
    public void What_comes_late_of_a_change_is_what_later_ones_have_left_of_it() => ModelGame.Play(static game =>
    {
        SpawnTwoHeroes(game);
        game.Run("spawn('c', 'hero')");
        game.Expect("c,ready");
        using var server = new SlowServer(Hero + "robe", Hero + "hat") { Fails = true };
        server.Release();
        // What is left of these requests differs. "a" later dyes both parts but still needs the
        // robe, "b" later replaces the robe and keeps only the bundle, and "c" keeps the robe but
        // names another bundle.
        game.Run("""
            change('a', { { 'body', 'hero_robe', 'hero_red' }, { 'legs', '', 'hero_red' } })
            for _, name in ipairs { 'b', 'c' } do change(name, { { 'body', 'hero_robe', 'hero_red' } }, 'hero_bone', 'hero_anim') end
            """);
        game.AwaitLoads();
        game.Run("""
            change('a', { { 'body', '', 'hero_skin' }, { 'legs', '', 'hero_skin' } })
            change('b', { { 'body', 'hero_hat', 'hero_skin' } })
            change('c', { { 'legs', '', 'hero_skin' } }, 'hero_bone', 'hero_split')
            """);
        game.AwaitLoads();
        // The second change of "b" needs the hat, which the server also refuses, so only the other
        // two can report by now.
        Assert.Equal(["a,changed", "c,changed"], game.Heard.Order());

        server.Fails = false;
        game.StepUntil("#heard == 3");
        Assert.Equal(["a,changed", "b,changed", "c,changed"], game.Heard.Order());
        // "b" plays hero_anim from its first request, because the second named no bundle. For "c"
        // the later hero_split wins over hero_anim.
        Assert.Equal([true, false], game.Run("return b:GetAllAnimationLoadCompleted(), c:GetAllAnimationLoadCompleted()"));
        Assert.Equal(VerticesOf("hero_head", "hero_robe", "hero_legs"), game.SkinOf("a").SharedMesh!.VertexCount);
        // The robe arrives with the material of the later change, and the hero_red it was first
        // requested with is gone.
        Assert.Equal(["hero_skin"], game.MaterialsOf("a"));
        Assert.Equal(VerticesOf("hero_head", "hero_hat", "hero_legs"), game.SkinOf("b").SharedMesh!.VertexCount);
    });

    [Fact]
    public void Clothes_that_are_dyed_before_they_could_be_downloaded_come_dyed() => ModelGame.Play(static game =>
    {
        SpawnTwoHeroes(game);
        using var server = new SlowServer(Hero + "hat") { Fails = true };
        server.Release();
        game.Run("change('a', { { 'hat', 'hero_hat', 'hero_red' } })");
        game.AwaitLoads();
        // The hat isn't on the model yet, so its new material has to be remembered for the mesh
        // that is still to come.
        game.Run("change('a', { { 'hat', '', 'hero_skin' }, { 'body', 'hero_robe', 'hero_skin' }, { 'legs', '', 'hero_skin' } })");
        game.Step(5);

        server.Fails = false;
        game.Expect("a,changed");
        Assert.Equal(["hero_skin"], game.MaterialsOf("a"));
        // The hat has arrived and the robe and legs of the later request are in place as well, so
        // neither change was lost.
        Assert.Equal(VerticesOf("hero_head", "hero_robe", "hero_legs", "hero_hat"), game.SkinOf("a").SharedMesh!.VertexCount);
    });

    /// <param name="before">With another change in progress, the clothes are tried again before the robe.</param>
    [Theory]
    [InlineData("")]
    [InlineData("a:ChangeElement(look { { 'head', 'hero_robe', '' } }, nil)")]
    public void Clothes_that_still_do_not_come_hold_up_no_other_callback(string before) => ModelGame.Play(game =>
    {
        SpawnTwoHeroes(game);
        string path = PackedGame.PathOf(Hero + "hat");
        byte[] file = File.ReadAllBytes(ModelGame.FileOf(Hero + "hat"));
        // Mesh and material are both refused. The mesh is supplied by hand below, so that a new
        // attempt can start and then fails on the material.
        using var server = new SlowServer(Hero + "hat", Hero + "red") { Fails = true };
        server.Release();
        game.Run("change('a', { { 'hat', 'hero_hat', 'hero_red' } })");
        game.AwaitLoads();

        ResService.Instance.UpdateResData(path, int.MaxValue, "", file);   // the hat can be tried again, but still has no material
        game.Run(before + " a:ChangeElement(look { { 'body', 'hero_robe', '' } }, function() hear('robe') end)");
        // One frame with a long delta makes the new attempt due without stepping through many
        // frames.
        game.Step(1, delta: 6);
        // The robe reports although the hat is still incomplete. Were the two callbacks tied
        // together, this would wait until the server works again.
        game.Expect("robe");
        server.Fails = false;
        game.Expect("a,changed");
    });

    [Theory]
    [InlineData(true, "hero_legs")]
    [InlineData(false, "hero_hat")]
    public void Clothes_that_come_late_neither_hinder_nor_replace_newer_ones(bool hasNewHat, string hat) => ModelGame.Play(game =>
    {
        SpawnTwoHeroes(game);
        string path = PackedGame.PathOf(Hero + "hat");
        byte[] file = File.ReadAllBytes(ModelGame.FileOf(Hero + "hat"));
        using var server = new SlowServer(Hero + "hat") { Fails = true };
        server.Release();
        game.Run("change('a', { { 'hat', 'hero_hat', 'hero_red' } })");
        game.AwaitLoads();

        ResService.Instance.UpdateResData(path, int.MaxValue, "", file);   // by a level pack, for example
        // The newer hat uses the mesh hero_legs, so that the final vertex count, with hero_legs in
        // it twice, shows which hat is worn.
        if (hasNewHat) game.Run("a:ChangeElement(look { { 'body', 'hero_robe', '' } }, nil) a:ChangeElement(look { { 'hat', 'hero_legs', 'hero_skin' } }, nil)");
        game.Step(1, delta: 6);
        game.Run("a:ChangeElement(look { { 'body', 'hero_robe', '' } }, function() hear('robe') end)");
        // The late hat reports in both cases, even where a newer one has taken its place, and it
        // does so before the robe that was requested last.
        game.Expect("a,changed", "robe");
        Assert.Equal(VerticesOf("hero_head", "hero_robe", "hero_legs", hat), game.SkinOf("a").SharedMesh!.VertexCount);
    });

    /// <summary>
    /// The cases are a callback that starts a change while nothing else is going on, one that does
    /// so while the robe is still under way, and one that destroys the model. In the last case the
    /// robe must never report.
    /// </summary>
    [Theory]
    [InlineData("", DyeLegs, "hat", "legs,true")]
    [InlineData(PutOnRobe, DyeLegs, "hat", "robe", "legs,true")]
    [InlineData(PutOnRobe, "a:Destroy()", "hat")]
    public void The_callback_of_clothes_that_come_late_may_begin_another_change_or_destroy_the_model(
        string meanwhile, string inCallback, params string[] heard) => ModelGame.Play(game =>
    {
        SpawnTwoHeroes(game);
        byte[] file = File.ReadAllBytes(ModelGame.FileOf(Hero + "hat"));
        using var server = new SlowServer(Hero + "hat") { Fails = true };
        server.Release();
        // The second snippet runs inside the hat's own callback, so the model is changed or
        // destroyed while the late change is still being reported.
        game.Run($"a:ChangeElement(look {{ {{ 'hat', 'hero_hat', 'hero_skin' }} }}, function() hear('hat') {inCallback} end)");
        game.AwaitLoads();
        ResService.Instance.UpdateResData(PackedGame.PathOf(Hero + "hat"), int.MaxValue, "", file);
        game.Step(1, delta: 6);
        game.Run(meanwhile);
        game.Expect(heard);
    });

    const string PutOnRobe = "a:ChangeElement(look { { 'body', 'hero_robe', '' } }, function() hear('robe') end)";
    /// <summary>
    /// The second value passed to hear tells whether a red material can be found on the model, so
    /// "legs,true" proves that the dye was applied before the callback ran.
    /// </summary>
    const string DyeLegs = "a:ChangeElement(look { { 'legs', '', 'hero_red' } }, function() hear('legs', a:GetPartElementMat('red') ~= nil) end)";

    [Fact]
    public void A_new_skeleton_brings_its_own_animation_bundle_and_the_template_keeps_its_old_one() => ModelGame.Play(static game =>
    {
        game.UseSpawning();
        game.Run("spawn('a', 'hero', looks.hero('hero_anim')) spawn('b', 'hero', looks.hero('hero_anim'))");
        game.Expect("a,ready", "b,ready");
        game.Run("change('a', { { 'hat', 'hero_hat', 'hero_red' } }, 'hero_bone', 'hero_split')");
        game.Expect("a,changed");
        // The clips of hero_split are loaded one by one, so a false here shows that "a" has
        // changed its bundle, while "b" still has the one from the template.
        Assert.False(game.Eval<bool>("a:GetAllAnimationLoadCompleted()"));
        Assert.True(game.Eval<bool>("b:GetAllAnimationLoadCompleted()"));
        Assert.Equal(0.6, game.Eval<float>("a:GetAnimateLength('run')"), 0.01);
    });

    [Fact]
    public void Parts_are_never_bound_to_the_bones_of_a_model_that_is_carried() => ModelGame.Play(static game =>
    {
        SpawnTwoHeroes(game);
        var own = game.SkinOf("a").Bones;
        // "Ride" comes before nearly all of the carrier's bones.
        game.ObjectOf("b").Transform.SetParent(game.ObjectOf("a").Transform.Find("hips/Ride"));
        // The legs get the mesh they already have, which still forces a new combination and with
        // it a new search for bones by name. The carried hero has bones of the same names below
        // "a", and they must not be picked.
        game.Run("change('a', { { 'legs', 'hero_legs', '' } })");
        game.Expect("a,changed");
        Assert.Equal(own, game.SkinOf("a").Bones);
    });

    [Fact]
    public void A_missing_bone_shifts_no_other_and_a_mesh_on_the_skeleton_is_not_overwritten() => ModelGame.Play(static game =>
    {
        game.UseSpawning();
        // The skeleton is altered before the first spawn, so that the template is built from it:
        // one bone has another name, and the renderer already has a mesh of three vertices.
        var skeleton = SyncResLoader.LoadGameObjectFromBundle(Hero + "bone.ebon3d")!;
        skeleton.Transform.Find("hips/chest/armL/handL")!.GameObject.Name = "renamed";
        skeleton.Get<SkinnedMeshRenderer>()!.SharedMesh = new Mesh { Name = "own", Vertices = new System.Numerics.Vector3[3], Triangles = [0, 1, 2] };
        Replace(Hero + "bone", skeleton, skeleton.Get<SkinnedMeshRenderer>()!.SharedMesh!);
        game.Run("spawn('a', 'hero')");
        game.Expect("a,ready");

        string?[] names = [.. ((string[])["hero_head", "hero_body", "hero_legs"]).SelectMany(static mesh => HolderOf(mesh).BoneContent!)];
        // The missing bone has to leave a gap in its place. If it were left out, the bones after
        // it would move up and the vertices would follow the wrong ones.
        Assert.Equal(names.Select(static name => name == "handL" ? null : name), game.SkinOf("a").Bones.Select(static bone => bone?.GameObject.Name));
        Assert.NotEqual(0, game.CountLogged("has no bone handL"));
        // The cached skeleton still has its own three vertices, so the combined mesh was not
        // written into the shared asset.
        Assert.Equal(3, ModelResourceManager.instance.TryGetCacheBone(HeroPath("hero_bone"))!.Get<SkinnedMeshRenderer>()!.SharedMesh!.VertexCount);
    });

    [Fact]
    public void A_look_with_too_many_parts_gets_the_dummy() => ModelGame.Play(static game =>
    {
        game.UseSpawning();
        // The parts have different names but the same mesh and material, so only their number
        // matters. The limit lies between the two calls, as 19 parts are combined and 20 give the
        // dummy.
        game.Run("""
            function crowded(count)
              local parts = {}
              for i = 1, count do parts[i] = { "hat" .. i, "hero_hat", "hero_skin" } end
              return look(parts, "hero_bone", "hero_anim")
            end
            spawn('a', 'hero', crowded(19))
            """);
        game.Expect("a,ready");
        game.Run("spawn('b', 'hero', crowded(20))");
        game.Expect("b,dummy");
    });

    /// <summary>
    /// GetMaterials decides what SetOriginMat goes back to. Called before the change it gives
    /// slime_skin, and called after it gives slime_red, even if that material is still on its way.
    /// The flag chooses between a download that is held back and one that has already failed.
    /// </summary>
    [Theory]
    [InlineData(false, "a:ChangeMaterial('slime_red')", "a:SetNormalEffect()", "slime_skin")]
    [InlineData(true, "a:ChangeMaterial('slime_red')", "a:SetNormalEffect()", "slime_skin")]
    [InlineData(false, "a:GetMaterials() a:ChangeMaterial('slime_red')", "a:SetOriginMat()", "slime_skin")]
    [InlineData(true, "a:GetMaterials() a:ChangeMaterial('slime_red')", "a:SetOriginMat()", "slime_skin")]
    [InlineData(true, "a:ChangeMaterial('slime_red') a:GetMaterials()", "a:SetOriginMat()", "slime_red")]
    [InlineData(false, "a:ChangeMaterial('slime_red') a:GetMaterials() a:ChangeMaterial('slime_green')", "a:SetOriginMat()", "slime_red")]
    public void A_look_that_a_script_restores_also_ends_a_later_change_that_is_still_to_come(
        bool hasFailed, string change, string restore, string worn) => ModelGame.Play(game =>
    {
        game.UseSpawning();
        game.Run("spawn('a', 'slime') spawn('b', 'slime')");
        game.Expect("a,ready", "b,ready");
        using var server = new SlowServer("model/monster/slime_red") { Fails = hasFailed };
        if (hasFailed) server.Release();
        // "b" asks for the same material and restores nothing. Once it wears slime_red, the
        // download has certainly arrived, and "a" could have been given it too.
        game.Run($"{change} b:ChangeMaterial('slime_red')");
        if (hasFailed) game.AwaitLoads();
        else game.StepUntil(() => server.RequestCount > 0);
        game.Run(restore);

        server.Fails = false;
        server.Release();
        game.StepUntil(() => game.MaterialsOf("b") is ["slime_red"]);
        // Gives a change that wrongly lived on a few more frames to show itself.
        game.Step(8);
        Assert.Equal([worn], game.MaterialsOf("a"));
    });

    [Fact]
    public void A_look_that_a_script_restores_after_minutes_still_has_its_texture() => ModelGame.Play(static game =>
    {
        game.UseSpawning();
        game.Run("spawn('a', 'slime')");
        game.Expect("a,ready");
        game.Run("a:ChangeMaterial('slime_red')");
        game.StepUntil(() => game.MaterialsOf("a") is ["slime_red"]);
        // GetMaterials makes slime_red the look to return to. After the next swap no model wears
        // it any more, so it must be kept for that purpose alone during the long wait.
        game.Run("a:GetMaterials() a:ChangeMaterial('slime_skin')");
        game.Wait(150);
        game.Run("a:SetOriginMat()");
        Assert.Equal("slime_red", TextureOf(game.SkinOf("a").SharedMaterial));
        game.Run("a:Destroy()");
        TemplateTests.ReleaseEverything(game);
    });

    [Fact]
    public void A_swapped_material_comes_with_its_texture_and_the_last_swap_wins() => ModelGame.Play(static game =>
    {
        game.UseSpawning();
        game.Run("spawn('a', 'slime') spawn('b', 'slime')");
        game.Expect("a,ready", "b,ready");
        game.Run("a:ChangeMaterial('slime_red')");
        game.StepUntil(() => game.MaterialsOf("a") is ["slime_red"]);
        Assert.Equal("slime_red", TextureOf(game.SkinOf("a").SharedMaterial));
        Assert.Equal(["slime_skin"], game.MaterialsOf("b"));

        // A cached one is applied within the call, and is not mistaken for the end of a part change. A missing one changes nothing.
        game.Run("change('b', { { 'body', 'slime_body', '' } }) b:ChangeMaterial('slime_red')");
        // The part change has not reported yet, which shows that the material swap neither waited
        // for it nor set off its callback.
        Assert.Empty(game.Heard);
        Assert.Equal(["slime_red"], game.MaterialsOf("b"));
        game.Run("b:ChangeMaterial('none')");
        game.Step(10);
        Assert.Equal(["slime_red"], game.MaterialsOf("b"));

        // The earlier models ended in slime_red. A new one has to start with the material of its
        // look.
        game.Run("a:Destroy() b:Destroy() spawn('c', 'slime')");
        game.Expect("c,ready");
        Assert.Equal(["slime_skin"], game.MaterialsOf("c"));
        game.Wait(100);
        // After the wait slime_red may have to be loaded again and could arrive after slime_skin.
        // The order of the calls decides, not the order of arrival.
        game.Run("c:ChangeMaterial('slime_red') c:ChangeMaterial('slime_skin')");
        game.Step(20);
        Assert.Equal(["slime_skin"], game.MaterialsOf("c"));
        // A swap that fails must not block or undo the valid one requested after it.
        game.Run("c:ChangeMaterial('none') c:ChangeMaterial('slime_red')");
        game.StepUntil(() => game.MaterialsOf("c") is ["slime_red"]);
    });
}
