/*
 * Checks what a model's renderers show after scripts have changed colour, alpha, shader or texture
 * or started a timed effect, and that the shared materials stay untouched. A change reaches a
 * renderer in one of two ways: through Overrides, which leave the shared material in place, or
 * through copies that belong to the model. SetNormalEffect and SetOriginMat lead back from there.
 * Tests therefore often keep a second model of the same look beside the changed one and compare
 * the two. Effects advance with the stepped frames, 30 of which make up one second by default.
 */
using Client.Actor;
using EbonEngine;

namespace Actor.Tests;

public class ModelMaterialTests
{
    /// <summary>
    /// The shader that a character's or an object's material is expected to have once its alpha has
    /// been changed.
    /// </summary>
    const string Transparent = "J/Model/Scene/ToonTransparent";

    /// <summary>
    /// Covers both ways of changing a material. A colour goes into the overrides, so the renderer
    /// keeps the shared materials. Alpha and texture scale need copies with a transparent shader.
    /// </summary>
    [Fact]
    public void Material_changes_affect_only_one_model_and_can_be_undone() => ModelGame.Play(game =>
    {
        var (changed, other) = (game.Arrive("m", "hero").Skin(), game.Arrive("other", "hero").Skin());
        // Copied into a new array, so that later changes to the renderer's materials cannot alter
        // the reference values.
        Material?[] shared = [.. other.SharedMaterials];
        game.Run("m:ChangeMaterialColor('_Color', Color.New(1, 0, 0, 1))");
        Assert.Equal(shared, changed.SharedMaterials);
        Assert.Equal((Color.Red, null), (changed.Overrides!.GetColor("_Color"), other.Overrides));

        game.Run("m:ChangeMaterialAlpha(0.25) m:ChangeMaterialTextureArg('_MainTex', Vector2.New(2, 2), Vector2.zero)");
        var copies = changed.SharedMaterials;
        Assert.All(copies, static copy => Assert.Equal((Transparent, 0.25f, 2), (copy!.Shader.Name, copy.Color.A, copy.MainTextureScale.X)));
        Assert.All(shared, static material => Assert.Equal(("J/Character/Lit", 1, 1), (material!.Shader.Name, material.Color.A, material.MainTextureScale.X)));
        Assert.Equal([Transparent, "hero_cloth", true, false],
            game.Run("return m:GetCurrentShaderName(), m:GetPartElementMat('cloth').Name, m:MaterialHasProperty('_Color'), m:MaterialHasProperty('_None')"));

        game.Run("m:SetNormalEffect()");
        Assert.Equal(shared, changed.SharedMaterials);
        // The copies belong to the model, so returning to the normal look must destroy them and
        // not merely take them off; comparing with null is true for destroyed engine objects.
        Assert.True(changed.Overrides is null && copies.All(static copy => copy == null));

        // GetMaterials hands out materials that the script may alter freely: the green shows on
        // this model alone, and SetOriginMat takes it back.
        game.Run("local own = m:GetMaterials()[0] assert(own.Name == 'hero_skin') own.Color = Color.New(0, 1, 0, 1)");
        Assert.Equal((Color.Green, Color.White), (changed.SharedMaterial!.Color, other.SharedMaterial!.Color));
        game.Run("m:SetOriginMat()");
        Assert.Equal(Color.White, changed.SharedMaterial!.Color);
        game.Run("m:GetPartElementMat('skin').Color = Color.red m:SetOriginMat()");
        Assert.Equal(Color.White, changed.SharedMaterial!.Color);
    });

    /// <summary>
    /// While an effect runs, the renderer may show materials other than those the script holds. A
    /// dye must come through nevertheless, both on a material fetched before the effect began and
    /// on one fetched during it. The fade goes from 0.5 to 0.5, which holds its alpha steady for
    /// the comparison.
    /// </summary>
    [Theory]
    [InlineData("AvatarManager.GetInstance():CreateAvatar(m, 99, 99, 1, false):SetOpenSelfShadow(true, 0, Vector3.zero, Vector3.zero)", 1)]
    [InlineData("m:SetFadeOutEffect(0.5, 0.5, 5, nil)", 0.5f)]
    [InlineData("m:SetBlinkEffectRimLight(5, 1, Color.black, Color.black)", 1)]
    public void A_dye_through_the_models_own_materials_is_seen_while_an_effect_runs(string effect, float alpha) => ModelGame.Play(game =>
    {
        var (other, skin) = (game.Arrive("other", "hero").Skin(), game.Arrive("m", "hero").Skin());
        game.Run("early = m:GetMaterials()[0] " + effect);
        game.Step(3);
        foreach (string dye in (string[])["early.Color = Color.red", "m:GetMaterials()[0].Color = Color.green"])
        {
            game.Run(dye);
            game.Step(2);
            // The dye itself has alpha 1, but the effect's alpha wins: red under the fade is
            // expected as red with 0.5.
            var expected = (dye.Contains("red") ? Color.Red : Color.Green) with { A = alpha };
            Assert.Equal((expected, Color.White), (skin.SharedMaterial!.Color, other.SharedMaterial!.Color));
        }
    });

    /// <summary>
    /// New clothes bring shared materials with them. A model that already had copies must get
    /// copies of these as well, or the red would show on the other hero.
    /// </summary>
    [Fact]
    public void A_figure_with_materials_of_its_own_gets_own_ones_with_new_clothes() => ModelGame.Play(static game =>
    {
        var (other, skin) = (game.Arrive("other", "hero").Skin(), game.Arrive("m", "hero").Skin());
        game.Run("m:GetCopyMaterials() m:ChangeElement(clothes('hat', 'hero_hat', 'hero_red'), says('changed'))");
        game.StepUntilHeard();
        game.Run("m:GetPartElementMat('skin').Color = Color.red");
        Assert.Equal((Color.Red, Color.White), (skin.SharedMaterial!.Color, other.SharedMaterial!.Color));
    });

    /// <summary>
    /// The original look is the one at the time of the first GetMaterials. An alpha of 0.6 set
    /// before that belongs to it and comes back; one of 0.4 set later, before or after the change
    /// of clothes, is dropped.
    /// </summary>
    [Theory]
    [InlineData("m:GetMaterials()", "m:ChangeMaterialAlpha(0.4)", "", 1)]
    [InlineData("m:GetMaterials()", "", "m:ChangeMaterialAlpha(0.4)", 1)]
    [InlineData("m:GetMaterials()", "m:ChangeMaterialAlpha(0.4)", "m:GetMaterials()", 1)]
    [InlineData("m:ChangeMaterialAlpha(0.6) m:GetMaterials()", "m:ChangeMaterialAlpha(0.4)", "", 0.6f)]
    [InlineData("m:GetMaterials()", "", "m:GetCopyMaterials()[0].Color = Color.clear m:GetMaterials()", 1)]
    public void A_hero_who_has_changed_his_clothes_gets_his_original_look_back(string first, string before, string after, float alpha) => ModelGame.Play(game =>
    {
        var skin = game.Arrive("m", "hero").Skin();
        game.Run($"{first} {before} m:ChangeElement(clothes('hat', 'hero_hat', 'hero_red'), says('changed'))");
        game.StepUntilHeard();
        game.Run($"{after} m:SetOriginMat()");
        HasOriginalLook();
        // Clothes are changed once more after the reset, to show that the dropped alpha is not
        // kept somewhere and applied to the new parts.
        game.Run("m:ChangeElement(clothes('hat', 'hero_hat', 'hero_skin'), says('changed again'))");
        game.StepUntilHeard();
        HasOriginalLook();

        // An original alpha below 1 implies the transparent shader; otherwise the character's own
        // shader must be back.
        void HasOriginalLook() =>
            Assert.All(skin.SharedMaterials, material => Assert.Equal((alpha < 1 ? Transparent : "J/Character/Lit", alpha), (material!.Shader.Name, material.Color.A)));
    });

    /// <summary>
    /// Combines changes in both orders where both can be seen, and checks shader, colour and
    /// overrides in the middle of the effects. Both colours of the flash are red, so its phase does
    /// not matter.
    /// </summary>
    [Fact]
    public void Two_changes_at_once_are_both_seen() => ModelGame.Play(static game =>
    {
        const string Red = " m:ChangeMaterialColor('_Color', Color.red)", Flash = " m:OpenFlashEffect(Color.red, Color.red, 1)";
        const string Alpha = " m:ChangeMaterialAlpha(0.5)", Fade = " m:SetFadeOutEffect(1, 0, 0.6, nil)", Wave = " m:SetWaveFadeEffect(0.2, 5, 0.6, nil)";
        const string Rim = " m:SetBlinkEffectRimLight(5, 1, Color.black, Color.white)";
        const string Dissolve = " m:SetDynamicDissloveEffect(0.05, 0, 1, Vector4.New(), DISSOLVE, nil)";
        const string Portrait = " AvatarManager.GetInstance():CreateAvatar(m, 99, 99, 1, false):SetOpenSelfShadow(true, 0, Vector3.zero, Vector3.zero)";
        const string Rippling = "J/ModelEffect/ModelWave", Dissolving = "J/ModelEffect/DissolveModel";
        Color halfRed = Color.Red with { A = 0.5f }, halfWhite = Color.White with { A = 0.5f };
        (string Shader, Color Color, string[] Scripts)[] cases =
        [
            (Transparent, halfRed, [Red + Alpha, Red + Fade, Fade + Red, Flash + Alpha, Alpha + Flash, Flash + Fade, Fade + Flash]),
            (Transparent, halfWhite, [Rim + Alpha, Alpha + Rim, Rim + Fade, Fade + Rim]),
            (Rippling, halfRed, [Flash + Wave, Wave + Flash]),
            (Rippling, halfWhite, [Rim + Wave, Wave + Rim]),
            (Dissolving, Color.White, [Rim + Dissolve, Dissolve + Rim, Fade + Dissolve, Wave + Dissolve, Portrait + Dissolve]),
            (Dissolving, Color.Red, [Red + Fade + Dissolve, Flash + Wave + Dissolve]),
        ];
        // The rows with a dissolve end with it: its shader replaces the transparent or rippling
        // one and the alpha is back at 1, while a red colour stays.
        foreach (var (shader, color, scripts) in cases)
        {
            foreach (string script in scripts)
            {
                var skin = game.Arrive("m", "hero").Skin();
                game.Run(script);
                // Nine frames are 0.3 s, half of the 0.6 s that fade and wave last, so their alpha
                // is 0.5. The dissolve has reached 9 * 0.05 = 0.45 and is still running.
                game.Step(9);
                // A colour in the overrides hides the material's own, so the material is asked
                // only if there is none.
                var drawn = skin.Overrides!.Has("_Color") ? skin.Overrides.GetColor("_Color") : skin.SharedMaterial!.Color;
                // The script is part of both tuples, so that a failure names the combination. The
                // alpha is rounded because it is the sum of small steps.
                Assert.Equal((script, shader, color), (script, skin.SharedMaterial!.Shader.Name, drawn with { A = MathF.Round(drawn.A, 3) }));
                // Rim and wave leave their values in the overrides even where another effect
                // decides the shader.
                Assert.Equal((script.Contains(Rim), script.Contains(Wave)), (skin.Overrides.Has("_RimColor"), skin.Overrides.Has("_WavePower")));
                game.Run("m:Destroy()");
            }
        }
    });

    /// <summary>
    /// The knight is drawn as three meshes, two skins and a sword. A change that reached only the
    /// first renderer would leave the others with their old look.
    /// </summary>
    [Theory]
    [InlineData("m:SetHideObject(true)", "", 0)]
    [InlineData("m:ChangeMaterialAlpha(0.5)", Transparent, 3)]
    [InlineData("m:SetFadeOutEffect(1, 0, 3, nil)", Transparent, 3)]
    [InlineData("m:SetBlinkEffectRimLight(3, 1, Color.black, Color.red)", "J/ModelEffect/RimLight", 3)]
    [InlineData("m:SetDynamicDissloveEffect(0.01, 0, 1, Vector4.New(), DISSOLVE, nil)", "J/ModelEffect/DissolveModel", 3)]
    [InlineData("m:ChangeMaterialColor('_Color', Color.red)", "J/Character/Lit", 3)]
    [InlineData("m:GetMaterials()", "J/Character/Lit", 3)]
    public void A_change_applies_to_both_skins_and_the_sword_and_the_normal_look_returns_to_all(string change, string shader, int parts) =>
        ModelGame.Play(game =>
    {
        game.Arrive("m", "knight");
        game.Step();
        game.Run(change);
        game.Step(2);
        // Hiding is the case with 0 parts. Without this count the checks below would pass for it,
        // and for a model lost by mistake, because they hold for an empty list.
        Assert.Equal(parts, game.Draws.Select(static draw => draw.Mesh).Distinct().Count());
        Assert.All(game.Draws, draw => Assert.Equal(shader, draw.Call.Shader.Name));
        // One distinct alpha for the whole model; with nothing drawn there is none.
        Assert.Equal(parts > 0 ? 1 : 0, game.Draws.Select(static draw => draw.Material.Color.A).Distinct().Count());
        // Matches the two changes that end in a red colour, the rim light and the plain colour,
        // which both work through overrides.
        if (change.Contains("red)")) Assert.All(game.Draws, static draw => Assert.NotNull(draw.Call.Overrides));

        game.Run("m:SetHideObject(false) m:SetNormalEffect()");
        game.Step(2);
        Assert.Equal(Enumerable.Repeat("J/Character/Lit", 3), game.Draws.Select(static draw => draw.Call.Shader.Name));
        Assert.All(game.Draws, static draw => Assert.True(draw.Material != null && draw.Call.Overrides is null));
    });

    /// <summary>
    /// The sword belongs to the skeleton and not to the clothes. Changing the hat must neither
    /// replace its renderer nor undo its alpha, and the normal look must bring back the very
    /// material it had before.
    /// </summary>
    [Fact]
    public void The_sword_of_a_skeleton_keeps_its_material_when_the_clothes_change() => ModelGame.Play(static game =>
    {
        game.WithModels().Run("""
            kinds.armed = 1
            looks.armed = function() return look({ { 'head', 'hero_head', 'hero_skin' }, { 'hat', 'hero_hat', 'hero_red' } }, 'armed_bone', 'hero_split') end
            """);
        var sword = game.Arrive("m", "armed").GetTransform()!.Find("sword")!.Get<MeshRenderer>()!;
        var steel = sword.SharedMaterial;
        game.Run("m:ChangeMaterialAlpha(0.4) m:ChangeElement(clothes('hat', 'hero_hat', 'hero_skin'), says('changed'))");
        game.StepUntilHeard();
        game.Step();
        Assert.Equal(0.4f, sword.SharedMaterial!.Color.A);
        game.Run("m:SetNormalEffect()");
        Assert.Same(steel, sword.SharedMaterial);
    });

    /// <summary>
    /// Two materials are requested in a row and the second cannot be loaded. The first must be
    /// shown all the same, even though it was no longer the latest request.
    /// </summary>
    [Fact]
    public void A_new_material_stays_when_the_next_one_is_missing() => ModelGame.Play(static game =>
    {
        var skin = game.Arrive("m", "slime").Skin();
        game.ErrorsFail = false;
        game.Run("m:ChangeMaterial('slime_red') m:ChangeMaterial('slime_lost')");
        game.StepUntil(() => skin.SharedMaterial!.Name == "slime_red");
    });

    /// <summary>
    /// A lantern has no skin, and its colour is written into a material instance of its own, as the
    /// red in the material itself shows. It also lacks the fade: the request is logged and its
    /// callback is not called.
    /// </summary>
    [Fact]
    public void A_rigid_model_changes_its_own_instances_and_is_not_pooled() => ModelGame.Play(game =>
    {
        var (changed, other) = (game.Arrive("m", "lantern").GetSingleRender()!, game.Arrive("other", "lantern").GetSingleRender()!);
        game.Run("m:ChangeMaterialColor('_Color', Color.New(1, 0, 0, 1)) m:SetBlinkEffectRimLight(0.1, 2, Color.black, Color.white)");
        Assert.Equal(("J/ModelEffect/RimLight", Color.White), (changed.SharedMaterial!.Shader.Name, other.SharedMaterial!.Color));
        // Five frames are about 0.17 s, longer than the rim light's 0.1 s. The normal shader is
        // back by then, with the red that was set before the effect.
        game.Step(5);
        Assert.Equal((other.SharedMaterial.Shader, Color.Red), (changed.SharedMaterial.Shader, changed.SharedMaterial.Color));
        game.Run("m:SetFadeOutEffect(1, 0, 1, says('never')) m:Destroy()");
        game.Step();
        // A pooled object would still exist after Destroy. This one was altered, so it must be
        // gone.
        Assert.True(changed == null && game.Logged("not support FadeOutEffect") == 1);
    });

    /// <summary>
    /// The hero hangs directly on the root of the other model, so a search through all renderers
    /// below that root would find his as well. His materials must not be copied, listed or
    /// destroyed with those of the model that carries him.
    /// </summary>
    [Theory]
    [InlineData("lantern")]
    [InlineData("cart")]
    [InlineData("guard_gpu")]
    public void Reading_the_materials_of_a_model_takes_nothing_from_what_it_carries(string look) => ModelGame.Play(game =>
    {
        // Has to come before the model is created, because the guard_gpu look depends on it.
        AnimationTests.AllowGpuSkinning();
        game.Arrive("m", look);
        var carried = game.Arrive("hero", "hero").Skin();
        game.Run("""
            m:OpenCircleShadow(true)
            assert(hero:BindModel(onBone(m:GetTransform().Name), m))
            materials = m:GetMaterials()
            """);
        var worn = carried.SharedMaterials;
        Assert.DoesNotContain(worn, game.Eval<Material?[]>("materials").Contains);
        game.Run("m:Destroy()");
        game.Step();
        // The hero's materials must have survived the other model's end and still be the shared
        // ones; a copy would have 'Instance' in its name.
        Assert.All(worn, static material => Assert.True(material != null && !material.Name.Contains("Instance")));

        // The next model gets the same shadow.
        var next = game.Arrive("m", "slime");
        game.Run("m:OpenCircleShadow(true)");
        // The ground shadow's material is shared between models. If the first model had treated it
        // as its own, it would have been destroyed with that model and the slime's shadow would
        // have none.
        Assert.True(next.GetTransform()!.Find("circleShadow_1")!.GameObject.Get<Renderer>()!.SharedMaterial != null);
    });

    /// <summary>
    /// Asking again a frame later must return the same materials; fresh copies would cut the script
    /// off from those it already holds.
    /// </summary>
    [Fact]
    public void A_GPU_skinned_model_has_one_copy_of_its_materials() => ModelGame.Play(static game =>
    {
        AnimationTests.AllowGpuSkinning();
        game.Arrive("m", "guard_gpu");
        var materials = game.Eval<Material?[]>("m:GetMaterials()");
        Assert.NotEmpty(materials);
        game.Step();
        Assert.Equal(materials, game.Eval<Material?[]>("m:GetMaterials()"));
    });

    /// <summary>
    /// The colour reaches the cart's own renderers but not those of the guard attached to its root.
    /// The guard has overrides for other purposes, so the check looks for the colour in particular.
    /// </summary>
    [Fact]
    public void A_model_that_carries_another_one_gets_its_own_colour() => ModelGame.Play(static game =>
    {
        AnimationTests.AllowGpuSkinning();
        var (model, carried) = (game.Arrive("m", "cart"), game.Arrive("guard", "guard_gpu"));
        game.Run("assert(guard:BindModel(onBone(m:GetTransform().Name), m)) m:ChangeMaterialColor('_Color', Color.red)");
        game.Step();
        Assert.All(model.GetInstance().Renders, static renderer => Assert.Equal(Color.Red, renderer.SharedMaterial!.Color));
        Assert.All(carried.GetInstance().Renders, static renderer => Assert.False(renderer.Overrides!.Has("_Color")));
    });

    [Fact]
    public void The_normal_effect_restores_an_object_of_several_meshes() => ModelGame.Play(static game =>
    {
        var renders = game.Arrive("m", "cart").GetInstance().Renders;
        // Notes the materials before the change, since the comparison at the end needs the very
        // same objects in the same order.
        var shared = Array.ConvertAll([.. renders], static renderer => renderer.SharedMaterial);
        game.Run("m:ChangeMaterialColor('_Color', Color.red) m:ChangeMaterialAlpha(0.5) m:SetNormalEffect()");
        Assert.Equal(shared, renders.Select(static renderer => renderer.SharedMaterial));
    });

    /// <summary>
    /// An alpha change copies the material that is currently shown, so the copy keeps the name
    /// slime_red. The normal look, however, is that of the original description, and the swap is
    /// undone with the rest.
    /// </summary>
    [Fact]
    public void A_swapped_material_is_the_one_that_later_changes_start_from() => ModelGame.Play(game =>
    {
        var skin = game.Arrive("m", "slime").Skin();
        game.Run("m:ChangeMaterial('slime_red')");
        game.StepUntil(() => skin.SharedMaterial!.Name == "slime_red");
        game.Run("m:ChangeMaterialAlpha(0.5)");
        Assert.Equal(("slime_red", 0.5f), (skin.SharedMaterial!.Name, skin.SharedMaterial.Color.A));
        game.Run("m:SetNormalEffect()");
        Assert.Equal("slime_skin", skin.SharedMaterial!.Name);
    });

    /// <summary>
    /// A second fade replaces the first, whose callback is dropped. When a fade ends, the materials
    /// are restored before its callback is called, so the callback reads the normal shader and can
    /// start the next fade.
    /// </summary>
    [Fact]
    public void A_fade_takes_its_step_from_its_first_frame_restores_the_materials_and_may_be_chained() => ModelGame.Play(game =>
    {
        var skin = game.Arrive("m", "hero").Skin();
        game.Run("""
            m:ChangeMaterialColor('_Color', Color.New(1, 0, 0, 1))
            m:SetFadeOutEffect(1, 0, 9, says('replaced'))
            m:SetFadeOutEffect(1, 0, 2, function()
              hear(m:GetSingleRender().SharedMaterial.Shader.Name)
              m:SetFadeOutEffect(0, 1, 0.2, says('back'))
            end)
            """);
        game.Step(6, 1 / 60.0);
        Assert.Equal(Transparent, skin.SharedMaterial!.Shader.Name);
        // The alpha falls by 1/60 a frame, which is a default frame of 1/30 s out of 2 s: six
        // frames leave 0.9. If these shorter frames of 1/60 s were measured one by one, it would
        // be 0.95.
        Assert.Equal(0.9f, skin.SharedMaterial.Color.A, 0.001f);
        // The red override hides the material's colour, so the fade has to write its alpha there
        // too, or it would not be seen.
        Assert.Equal(0.9f, skin.Overrides!.GetColor("_Color").A, 0.001f);
        Assert.Equal(["J/Character/Lit", "back"], game.StepUntilHeard(2));
        Assert.Equal(Color.Red, skin.Overrides.GetColor("_Color"));
    });

    /// <summary>
    /// SetNormalEffect removes the materials of a running fade. The same fade started again must
    /// set up new ones and begin anew: 15 frames are half of its second, hence 0.5, and its
    /// callback comes once.
    /// </summary>
    [Fact]
    public void A_fade_that_has_lost_its_materials_shows_again_when_it_is_restarted() => ModelGame.Play(game =>
    {
        var skin = game.Arrive("m", "hero").Skin();
        foreach (string fade in (string[])["m:SetFadeOutEffect(1, 0, 1, says('over'))", "m:SetWaveFadeEffect(0.2, 5, 1, says('over'))"])
        {
            game.Run($"{fade} m:SetNormalEffect() {fade}");
            game.Step(15);
            Assert.NotEqual("J/Character/Lit", skin.SharedMaterial!.Shader.Name);
            Assert.Equal(0.5f, skin.SharedMaterial.Color.A, 0.01f);
            Assert.Equal(["over"], game.StepUntilHeard());
        }
    });

    [Fact]
    public void Flash_rim_wave_and_dissolve_run_their_course() => ModelGame.Play(game =>
    {
        var skin = game.Arrive("m", "hero").Skin();
        var shared = skin.SharedMaterial;
        game.Run("m:OpenFlashEffect(Color.black, Color.New(1, 0, 0, 1), 2)");
        // Thirty frames lie between the first and the last sample, and the flash is back at the
        // same point of its cycle after them.
        float[] reds = [.. Enumerable.Range(0, 31).Select(_ => After(1, () => skin.Overrides!.GetColor("_Color").R))];
        Assert.True(reds.Min() < 0.01f && reds.Max() > 0.99f && MathF.Abs(reds[0] - reds[30]) < 0.01f);
        game.Run("m:CloseFlashEffect()");
        Assert.Null(After(2, () => skin.Overrides));

        game.Run("m:SetBlinkEffectRimLight(0.4, 3, Color.black, Color.white)");
        // The rim light lasts 0.4 s, which is 12 frames: it is at its brightest after 7 and over
        // after 13.
        Assert.Equal(1, After(7, () => skin.Overrides!.GetColor("_RimColor").R), 0.001f);
        Assert.Same(shared, After(6, () => skin.SharedMaterial));

        game.Run("m:SetWaveFadeEffect(0.2, 5, 1, says('wave'))");
        Assert.Equal(0.5f, After(15, () => skin.SharedMaterial!.Color.A), 0.001f);
        Assert.Equal(["wave"], game.StepUntilHeard());
        Assert.Same(shared, skin.SharedMaterial);

        // Without its texture the dissolve cannot start, so its callback must stay silent.
        game.ErrorsOf(() => game.Run("m:SetDynamicDissloveEffect(1, 0, 1, Vector4.New(), 'none.ebon3d', says('never'))"));
        game.Run("m:SetDynamicDissloveEffect(-0.25, 1, 0, Vector4.New(), DISSOLVE, says('dissolved'))");
        // From 1, four steps of -0.25 reach 0. The callback waits for the frame after that, so
        // nothing has been heard yet.
        Assert.Equal((0, 0), After(4, () => (skin.Overrides!.GetFloat("_Disslove"), game.Heard.Length)));
        Assert.Equal(["dissolved"], After(1, () => game.Heard));
        // Unlike the wave, a finished dissolve keeps its shader, so that the model does not
        // reappear; SetNormalEffect ends that state.
        Assert.Equal(("J/ModelEffect/DissolveModel", shared!.MainTexture), (skin.SharedMaterial!.Shader.Name, skin.SharedMaterial.MainTexture));

        // Takes a function and not a value, because the overrides have to be read after the frames
        // have been played.
        T After<T>(int frames, Func<T> read)
        {
            game.Step(frames);
            return read();
        }
    });

    /// <summary>
    /// A finished dissolve leaves its shader and its value of 1 on the model. A new shader or alpha
    /// replaces the shader, a dye or a float keeps it, and the float alone changes the value.
    /// </summary>
    [Theory]
    [InlineData("m:ChangeMaterialShader(ShaderManager.GetInstance():FindShader 'J/Character/UILit')", "J/Character/UILit", 1, 1)]
    [InlineData("m:ChangeMaterialAlpha(0.5)", Transparent, 0.5f, 1)]
    [InlineData("local all = m:GetMaterials() for i = 0, 1 do all[i].Color = Color.New(1, 1, 1, 0.25) end", "J/ModelEffect/DissolveModel", 0.25f, 1)]
    [InlineData("m:ChangeMaterialFloat('_Disslove', 0.5)", "J/ModelEffect/DissolveModel", 1, 0.5f)]
    public void A_dissolved_model_can_be_changed_until_it_gets_its_normal_look(
        string change, string shader, float alpha, float dissolved) => ModelGame.Play(game =>
    {
        var other = game.Arrive("other", "hero").Skin();
        var skin = game.Arrive("m", "hero").Skin();
        game.Run("m:SetDynamicDissloveEffect(0.25, 0, 1, Vector4.New(), DISSOLVE, says('dissolved'))");
        game.StepUntilHeard();
        game.Run(change);
        game.Step(2);
        Assert.All(skin.SharedMaterials, material => Assert.Equal((shader, alpha), (material!.Shader.Name, material.Color.A)));
        Assert.Equal(dissolved, skin.Overrides!.GetFloat("_Disslove"));

        game.Run("m:SetNormalEffect()");
        Assert.Equal(other.SharedMaterials, skin.SharedMaterials);
        Assert.Null(skin.Overrides);
        // Checks a newly created hero as well, in case the dissolve had leaked into what models of
        // this look share.
        Assert.Equal(other.SharedMaterials, game.Arrive("next", "hero").Skin().SharedMaterials);
    });

    /// <summary>
    /// The effects last about three frames: 0.1 s, or steps of 0.4 from 0 to 1. Destroying the
    /// model after 0 to 5 frames thus hits them before, at and after their end. Their callback may
    /// itself renew the model, so both ways of handing it on are covered.
    /// </summary>
    [Theory]
    [InlineData("m:SetFadeOutEffect(1, 0, 0.1, done)")]
    [InlineData("m:SetWaveFadeEffect(0.1, 5, 0.1, done)")]
    [InlineData("m:SetDynamicDissloveEffect(0.4, 0, 1, Vector4.New(), DISSOLVE, done)")]
    public void An_effect_never_reaches_the_next_user_of_its_model(string start) => ModelGame.Play(game =>
    {
        var shared = game.Arrive("keeper", "hero").Skin().SharedMaterials;
        for (int frames = 0; frames < 6; frames++)
        {
            game.Arrive("m", "hero");
            game.Run($"ended = 0 function renew() m:Destroy() m = create('hero') end function done() ended = ended + 1 renew() end {start}");
            game.Step(frames);
            int ended = game.Eval<int>("ended");
            // Destroys the current model and creates a hero at once, which may get the same pooled
            // object while the effect is still under way.
            game.Run("renew()");
            game.Step(6);
            var skin = game.Eval<ModelData>("m").Skin();
            Assert.Equal(shared, skin.SharedMaterials);
            // The six frames since the renewal would have let a surviving effect finish and count
            // again, so an unchanged counter shows that it died with its model.
            Assert.True(skin.Overrides is null && ended <= 1 && ended == game.Eval<int>("ended"));
            game.Run("m:Destroy()");
        }
    });
}
