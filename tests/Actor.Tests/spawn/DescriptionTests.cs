/*
 * Checks the descriptions from which models are built: the keys under which looks share a
 * template, the animation bundle that a look names, the list of clips to preload, and the merging
 * of two looks. The descriptions are made by Lua helpers and read back as VisualPropertyInfo, and
 * only the bundle test spawns models.
 */
using Client.Actor;

namespace Actor.Tests;

public class DescriptionTests
{
    [Fact]
    public void Looks_share_a_template_key_only_when_their_assets_and_their_order_agree() => ModelGame.Play(static game =>
    {
        string KeyOf(string parts, string anim = "moves") => game.Eval<VisualPropertyInfo>($"look({parts}, 'bones', '{anim}')").GetMultiSkinTemplateKey();

        string key = KeyOf("{{'a', 'm1', 't1'}, {'b', 'm2', 't2'}}");
        Assert.StartsWith("bones_", key);
        // Only the part names differ here, and they don't count. Mesh, material, order and
        // animation bundle do, as the next checks show.
        Assert.Equal(key, KeyOf("{{'x', 'm1', 't1'}, {'y', 'm2', 't2'}}"));
        Assert.NotEqual(key, KeyOf("{{'b', 'm2', 't2'}, {'a', 'm1', 't1'}}"));
        Assert.NotEqual(key, KeyOf("{{'a', 'm1', 't1'}, {'b', 'm2', 't3'}}"));
        Assert.NotEqual(key, KeyOf("{{'a', 'm1', 't1'}, {'b', 'm3', 't2'}}"));
        Assert.NotEqual(key, KeyOf("{{'a', 'm1', 't1'}, {'b', 'm2', 't2'}}", "other"));
        Assert.StartsWith("slime_body_slime_skin", game.Eval<VisualPropertyInfo>("looks.slime()").GetSingleSkinTemplateKey());

        // The names alone would join to the same text, part by part or all meshes first.
        Assert.NotEqual(KeyOf("{{'a', 'm1', 't1'}, {'b', 'm2_t', 't2'}}"), KeyOf("{{'a', 'm1', 't_t1'}, {'b', 'm2', 't2'}}"));
        // Joined part by part, both looks would read m1_t_m2_t_t2, although the first has the
        // meshes m1 and m2_t and the second m1 and t.
        Assert.NotEqual(KeyOf("{{'a', 'm1', 't'}, {'b', 'm2_t', 't2'}}"), KeyOf("{{'a', 'm1', 't_m2'}, {'b', 't', 't2'}}"));
        var box = game.Eval<VisualPropertyInfo>("look({{ 'body', 'box', 'wood' }})");
        var jointed = game.Eval<VisualPropertyInfo>("look({{ 'body', 'box', 'wood' }}, 'joint')");
        // All four share one mesh and material. The entity type, the kind of key and the extra
        // bone name must each be enough to tell them apart.
        string[] keys =
        [
            box.CopyFor(EntityType.Item).GetNoSkinTemplateKey(), box.CopyFor(EntityType.NPC).GetNoSkinTemplateKey(),
            box.CopyFor(EntityType.Item).GetSingleSkinTemplateKey(), jointed.CopyFor(EntityType.Item).GetSingleSkinTemplateKey(),
        ];
        Assert.Distinct(keys);
    });

    [Fact]
    public void Two_models_of_one_mesh_play_their_own_animation_bundles() => ModelGame.Play(static game =>
    {
        game.UseSpawning();
        game.Run("""
            local weapon = 7
            for name, anim in pairs { a = 'hero_anim', b = 'hero_split' } do
              spawn(name, weapon, look({ { 'body', 'hero_body', 'hero_cloth' } }, 'hero_bone', anim))
            end
            """);
        // Lua's pairs has no fixed order, so the test waits for two reports rather than for a
        // sequence.
        game.StepUntil("#heard == 2");
        // Only the clips of the second bundle are loaded one by one.
        Assert.True(game.Eval<bool>("a:GetAllAnimationLoadCompleted()"));
        Assert.False(game.Eval<bool>("b:GetAllAnimationLoadCompleted()"));
    });

    [Fact]
    public void Preloads_combine_the_look_its_bundle_and_the_global_list_and_a_merge_adds_unnamed_parts() => ModelGame.Play(static game =>
    {
        game.Run("""
            VisualPropertyInfo.AddMustPreLoadAnims({ "die", "stat" })
            VisualPropertyInfo.AddMustPreLoadAnims4SpecificAnim("moves", { "run" })
            VisualPropertyInfo.AddMustPreLoadAnims4SpecificAnim("moves", { "ignored" })
            old = look({ { "Body", "b", "bm" }, { "hair", "h", "hm" } }, "bones", "moves")
            old:setPreLoadAnims({ "stat", "wave" })
            old:setPreLoadAnims(nil)
            old:getPreloadAnims()
            VisualPropertyInfo.AddMustPreLoadAnims({ "late" })
            new = look({ { "HAIR", "h2", "" } })
            VisualPropertyInfo.MergeVisualInfo(new, old)
            new:PrintPartInfo()
            """);
        // The look's own clips come first, then those of its bundle, then the global ones, with
        // the second "stat" dropped. Passing nil cleared nothing, the second list for "moves" was
        // ignored, and "late" came after the first call had settled the result.
        Assert.Equal(["stat", "wave", "run", "die"], game.Eval<VisualPropertyInfo>("old").getPreloadAnims());
        Assert.Equal(1, game.CountLogged("partName: hair, meshRes: h2, materialRes: "));
        Assert.Equal(1, game.CountLogged("partName: body, meshRes: b, materialRes: bm"));
        // Names are compared without regard to case, so "HAIR" keeps its own mesh h2 and the old
        // hair isn't added. Only the body, the bones and the bundle are taken over.
        Assert.Equal(2, game.CountLogged("partName: "));
        Assert.Equal(1, game.CountLogged("BondRes: bones, AnimName: moves"));
    });
}
