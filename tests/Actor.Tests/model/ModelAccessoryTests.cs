/*
 * Checks what accompanies a model: ground, plane and head light objects, bone lights, attached
 * effects, ghosts, trails, outlines and things hung on bones. The tests put a model into a Lua
 * global, mostly m, act on it by script, step the game where loading or drawing needs frames, and
 * then inspect engine objects, the model's lists or the draws. Several of them destroy the model,
 * hide it or give it another skeleton in between, to see what ends, what returns and what moves
 * along.
 */
using System.Numerics;
using EbonEngine;
using static Actor.Tests.ModelSteps;

namespace Actor.Tests;

/// <summary>
/// Use2DHeadLight is a static switch, so each test here that opens a head light sets it first and
/// does not rely on the value left by another.
/// </summary>
public class ModelAccessoryTests
{
    [Fact]
    public void The_ground_shadow_is_reused_by_its_model_and_by_the_next() => ModelGame.Play(game =>
    {
        game.WithModels().Run("assert(not create('guard'):OpenCircleShadow(true))");
        var own = game.Arrive("m", "slime").GetTransform()!;
        game.Run("m:OpenCircleShadow(true) m:SetCircleShadowOffsetPosition(Vector3.one) m:OpenCircleShadow(false)");
        var shadow = own.Find("circleShadow_1")!;
        // Closing only deactivates the shadow and leaves the script's offset on it. Opening it
        // again, below, puts the offset back to (0, -0.15, 0).
        Assert.Equal((false, Vector3.One), (shadow.GameObject.Active, shadow.LocalPosition));
        game.Run("m:OpenCircleShadow(true)");
        Assert.Equal((true, new Vector3(0, -0.15f, 0)), (shadow.GameObject.Active, shadow.LocalPosition));
        // The model is enlarged before it goes, so that a scale left on the shadow would show when
        // the next model takes it over.
        game.Run("m:SetScale(4) m:Destroy(false)");

        var next = game.Arrive("m", "chest").GetTransform()!;
        game.Run("m:OpenCircleShadow(true)");
        // The shadow of the slime now hangs below the chest: it is the same object, not a new one,
        // and its size in the world is one again.
        Assert.Same(next, shadow.Parent);
        Near(Vector3.One, shadow.LossyScale);
    });

    /// <summary>
    /// In the 3D case the height 7 is the model's 2 plus the offset's 5. The flat light is expected
    /// at -90 instead.
    /// </summary>
    [Theory]
    [InlineData(true, "HeadLight2D", -90)]
    [InlineData(false, "HeadLight3D", 7)]
    public void The_head_light_follows_the_position_and_ends_with_the_model(bool flat, string name, float height) => ModelGame.Play(game =>
    {
        Client.Core.CommonConst.Use2DHeadLight = flat;
        game.Arrive("m", "slime");
        game.Run("m:SetPosition(1, 2, 3) m:OpenHeadLight(8, 2, 10, 0, Color.red, 2, Vector3.New(0, 5, 0))");
        var light = GameObject.Find(name)!;
        // The z of the script changes its sign in the engine: 3 becomes -3.
        Assert.Equal(new Vector3(1, height, -3), light.Transform.Position);
        game.Run("m:SetPosition(4, 2, 3)");
        Assert.Equal(new Vector3(4, height, -3), light.Transform.Position);
        game.Run("m:CloseHeadLight()");
        Assert.False(light.Active);
        game.Run("m:OpenHeadLight(1, 3, 10, 0, Color.green, 1, Vector3.zero)");
        // The flat light is a mesh and the other a projector, so the material is found in
        // different components. The second argument of OpenHeadLight, here 3, must arrive in it as
        // the intensity.
        var material = flat ? light.Get<MeshRenderer>()!.SharedMaterial! : light.Get<Projector>()!.Material!;
        Assert.Equal((true, 3, Color.Green), (light.Active, material.GetFloat("_intensity"), material.Color));
        Assert.Equal(flat ? new Vector3(2, 2, 1) : Vector3.One, light.Transform.LocalScale);
        game.Run("m:Destroy()");
        game.Step();
        // Both variables still hold references. The engine's own == tells that the objects behind
        // them are destroyed, which a plain null check would not.
        Assert.True(light == null && material == null);
    });

    [Fact]
    public void The_head_light_is_the_one_of_the_present_view() => ModelGame.Play(static game =>
    {
        game.Arrive("m", "slime");
        // The view changes there and back, so each kind of light has to replace the other.
        // Inactive objects are counted as well, so a light that was merely switched off would fail
        // the test.
        foreach (var (flat, name) in (ValueTuple<bool, string>[])[(false, "HeadLight3D"), (true, "HeadLight2D"), (false, "HeadLight3D")])
        {
            Client.Core.CommonConst.Use2DHeadLight = flat;
            game.Run("m:OpenHeadLight(8, 2, 10, 0, Color.red, 2, Vector3.New(0, 5, 0))");
            game.Step();
            Assert.Equal([name], GameObject.FindAll<Transform>(includeInactive: true).Where(static one => one.Name.StartsWith("HeadLight")).Select(static one => one.Name));
        }
    });

    [Fact]
    public void The_plane_shadow_leaves_a_destroyed_hero_and_does_not_follow_the_next_user_of_its_model() => ModelGame.Play(static game =>
    {
        var hero = game.Arrive("m", "hero");
        game.Run("CharacterPlaneShadow.CreatePlaneShadow():OpenPlaneShadow(true, Color.black, Vector4.New(0, 1, 0, 0), 1, m)");
        // The matrix leads from the world to the receiver, so its translation is the negative of
        // the target's position: 3 gives -3.
        Assert.Equal(-3, ReceiverAfterMoving("m", 3));
        game.Run("m:Destroy()");
        // The next hero gets the same ModelData object, so a shadow that still held on to it would
        // follow the new user. Moving that one to 5 would then give -5 instead of the unchanged
        // -3.
        Assert.Same(hero, game.Arrive("next", "hero"));
        Assert.Equal(-3, ReceiverAfterMoving("next", 5));

        // The shadows lie on the plane of their target, and are placed when the camera has moved.
        float ReceiverAfterMoving(string model, float x)
        {
            game.Run($"{model}:SetPosition({x}, 0, 0)");
            game.Camera.Transform.Position += Vector3.UnitX;
            game.Step();
            return Shader.Globals.GetMatrix("_World2Receiver").Translation.X;
        }
    });

    [Fact]
    public void Closed_bone_lights_leave_nothing_behind_and_an_empty_name_is_logged() => ModelGame.Play(static game =>
    {
        var model = game.Arrive("m", "hero");
        // The second round would show leftovers of the first as more than three effects.
        for (int time = 0; time < 2; time++)
        {
            game.Run("m:OpenGenGuSystem('armL#armR', 'spark', 'spark', 'spark', '', 'spark', 0.1, 1, 2)");
            game.Step(5);
            Assert.Equal(3, model.GetStaticFxList().Count);
            game.Run("m:CloseGenGuSystem()");
            Assert.Empty(model.GetStaticFxList());
            Assert.Equal(0, Client.Fx.FxManager.Instance.GetTotalEffectCount());
        }
        // One of the names is empty in each of the two openings, which makes two messages.
        Assert.Equal(2, game.Logged("an effect name is empty"));
    });

    [Fact]
    public void Attached_effects_end_by_their_type() => ModelGame.Play(game =>
    {
        var model = game.Arrive("m", "hero");
        // The types 0, 1 and 2 go into the animation, static and play-once lists, in the order in
        // which Counts returns them.
        game.Run("attach(m, 0, says('anim')) aura = attach(m, 1, says('static')) attach(m, 2, says('once'))");
        game.StepUntilHeard(3);
        Assert.Equal((1, 1, 1), Counts());
        // A new animation ends only the effect of type 0. The play-once effect goes by itself some
        // frames later, and the static one stays until it is removed.
        game.Run("m:SetAnimation('run', LOOP, 0, 0)");
        Assert.Equal((0, 1, 1), Counts());
        game.StepUntil(() => model.GetPlayOnceFxList().Count == 0);

        var aura = model.GetStaticFxList()[0].GetGameobject()!;
        game.Run("m:SetHideObject(true)");
        game.Step();
        Assert.Empty(game.Draws);
        game.Run("m:SetHideObject(false) assert(m:RemoveStaticFx(aura)) assert(not m:RemoveStaticFx(nil))");
        Assert.False(aura.Transform.IsChildOf(model.GetTransform()!));

        Client.Core.DebugSwitches.HideAllEffects = true;
        // While the switch is on, attaching returns nil and adds nothing to the lists.
        game.Run("assert(attach(m, 1) == nil)");
        Assert.Equal((0, 0, 0), Counts());

        (int, int, int) Counts() => (model.GetCurrentAnimList().Count, model.GetStaticFxList().Count, model.GetPlayOnceFxList().Count);
    });

    [Theory]
    [InlineData("hero")]
    [InlineData("cart")]
    public void The_effects_of_a_hidden_model_are_hidden_too_and_no_others_return_with_it(string look) => ModelGame.Play(game =>
    {
        // Values for StickMode, which the script below receives as numbers.
        const int OnModel = 4, BesideModel = 5;
        var model = game.Arrive("m", look);
        // With two dollar signs only double braces insert a value, so the single braces of the Lua
        // tables stay as they are. The function shown gives one letter for each effect and looks
        // at the whole hierarchy, so a hidden parent counts too.
        game.Run($$"""
            function aura(mode)
              local info = AttachFxBuildInfo.New()
              info.PSName, info.FxType = 'spark', 1
              info.StickMode:Set(mode, '', Vector3.zero)
              return m:AttachFx(info)
            end
            function shown()
              local text = ''
              for _, fx in ipairs(auras) do text = text .. (fx:GetGameobject().ActiveInHierarchy and 'x' or '-') end
              return text
            end
            auras = { aura({{OnModel}}), aura({{BesideModel}}), aura({{BesideModel}}) }
            """);
        game.StepUntil("shown() == 'xxx'");
        // The third effect is hidden on its own before the model is. The last two are attached
        // while the model is hidden and must not appear, neither at once nor some frames later.
        game.Run($"auras[3]:SetHideObject(true) m:SetHideObject(true) auras[4], auras[5] = aura({OnModel}), aura({BesideModel})");
        Assert.Equal("-----", game.Eval<string>("shown()"));
        game.Step(3);
        Assert.Equal("-----", game.Eval<string>("shown()"));
        game.Run("m:SetHideObject(false)");
        // The third stays hidden because it was hidden by its own call. The two that came during
        // the hiding now appear.
        Assert.Equal("xx-xx", game.Eval<string>("shown()"));
        // This hides the effects alone; the model's own object stays active.
        game.Run("m:HideAllAttachedFx(true)");
        Assert.Equal("-----", game.Eval<string>("shown()"));
        Assert.True(model.GetInstanceObj()!.Active);
    });

    /// <summary>
    /// The accessories are opened once on a model that is already hidden, and once before it is
    /// hidden.
    /// </summary>
    [Theory]
    [InlineData("m:SetHideObject(true) open()")]
    [InlineData("open() m:SetHideObject(true)")]
    public void Nothing_betrays_a_hidden_hero(string hide) => ModelGame.Play(game =>
    {
        game.Arrive("m", "hero");
        Client.Core.CommonConst.Use2DHeadLight = false;
        game.Run("""
            function open()
              m:OpenMotionGhost(false, Color.red, 0.03, 3, 1) m:OpenSkillGhost(0.5, 3, 9, 1, 0.03, 1)
              m:OpenCircleShadow(true) m:OpenHeadLight(8, 2, 10, 0, Color.red, 2, Vector3.zero) m:OpenWeaponTrail() m:ConstantHighLightOn(Color.red)
              m:SetAnimation('attack', LOOP, 0, 0)
            end
            """);
        game.Run(hide);
        // The draws are checked after each frame, so even something that flashes up for a single
        // one is caught.
        for (int i = 0; i < 20; i++)
        {
            game.Step();
            Assert.Empty(game.Draws);
            Assert.Null(GameObject.Find("HeadLight3D"));   // there is no ground that it could fall on
        }
        // A skeleton that arrives during the hiding brings new objects, which must be hidden as
        // well.
        game.Run("m:ChangeElement(clothes('body', 'hero_robe', 'hero_red', 'hero_bone'), says('changed'))");
        game.StepUntilHeard();
        game.Step(5);
        Assert.Empty(game.Draws);
        game.Run("m:SetHideObject(false)");
        // What was opened while hidden, or before, must come back without being opened again.
        game.Step(12);
        Assert.NotNull(GameObject.Find("HeadLight3D"));
        string[] shown = [.. game.Draws.Select(static draw => draw.Call.Shader.Name).Distinct()];
        Assert.Contains("J/ModelEffect/Outline", shown);
        Assert.Contains("J/Particles/Additive", shown);
        Assert.Contains("J/Model/Scene/ToonTransparent", shown);
    });

    [Fact]
    public void A_weapon_trail_returns_with_the_bone_that_a_skeleton_had_lacked() => ModelGame.Play(static game =>
    {
        var model = game.Arrive("m", "hero");
        game.Run("m:OpenWeaponTrail()");
        model.GetBoneByName("Bip_Prop1")!.GameObject.Name = "hook"; // which the new skeleton does not have
        Assert.Empty(TrailAfter("hero_robe"));
        Assert.Single(TrailAfter("hero_body"));
        game.Run("m:CloseWeaponTrail()");
        // After the closing a change of skeleton must not bring the trail back, though the attack
        // is played again.
        Assert.Empty(TrailAfter("hero_robe"));

        // Changes the body, plays the attack anew on the new skeleton and returns the trail meshes
        // drawn nine frames later.
        object[] TrailAfter(string body)
        {
            game.Run($"m:ChangeElement(clothes('body', '{body}', 'hero_red', 'hero_bone'), says('changed'))");
            game.StepUntilHeard();
            game.Run("m:SetAnimation('attack', ONCE, 0, 0)");
            game.Step(9);
            return [.. game.Draws.Where(static draw => draw.Mesh.Name == "WeaponTrail")];
        }
    });

    [Fact]
    public void A_constant_outline_shows_after_a_flashing_one_that_has_ended() => ModelGame.Play(static game =>
    {
        game.Arrive("m", "hero");
        // All three calls run without a frame between them, so the flashing outline has had no
        // chance to be drawn before the constant one replaces it.
        game.Run("m:FlashHighLightOn(Color.red, Color.red, 1) m:ConstantHighLightOff() m:ConstantHighLightOn(Color.green)");
        game.Step();
        Color[] colors = [.. game.Draws.Where(static draw => draw.Call.Shader.Name == "J/ModelEffect/Outline")
            .Select(static draw => draw.Call.Material.GetColor("_OutlineColor")).Distinct()];
        Assert.Equal([Color.Green], colors);
    });

    [Fact]
    public void What_hangs_on_the_bones_moves_to_a_new_skeleton_or_ends() => ModelGame.Play(static game =>
    {
        var model = game.Arrive("m", "hero");
        game.Arrive("sword", "lantern");
        game.Run("""
            aura = attach(m, 1, says('aura'))
            sword:BindModel(onBone('Bip_Prop1', Vector3.up), m)
            torch, nest = EbonEngine.GameObject.Create('torch'), EbonEngine.GameObject.Create('nest')
            m:AttachObject(onBone('handL', Vector3.up), torch)
            m:AttachObject(onBone('head', Vector3.up), nest)
            """);
        game.StepUntilHeard();
        var old = model.GetInstanceObj();
        model.GetBoneByName("head")!.GameObject.Name = "antlers"; // which the new skeleton does not have
        game.Run("m:ChangeElement(clothes('body', 'hero_robe', 'hero_red', 'hero_bone'), says('changed'))");
        game.StepUntilHeard();
        game.Step();
        Assert.True(old == null);
        // The bone is looked up after the change, so it belongs to the new skeleton; being on a
        // bone of the same name in the old one would not do.
        foreach (string thing in (string[])["aura:GetGameobject()", "sword:GetInstanceObj()"])
            Assert.Same(model.GetBoneByName("Bip_Prop1"), game.Eval<GameObject>(thing).Transform.Parent);
        var torch = game.Eval<GameObject>("torch").Transform;
        // The torch moves to the bone of the same name and keeps the offset it was attached with.
        Assert.Equal((model.GetBoneByName("handL"), Vector3.UnitY), (torch.Parent, torch.LocalPosition));
        // The nest hung on the renamed bone, for which the new skeleton has no counterpart, so it
        // is destroyed.
        Assert.True(game.Eval<GameObject>("nest") == null);
    });

    /// <summary>
    /// The effects report in reverse order of attaching, so c reacts while a and b are still
    /// waiting. Removing a therefore leaves "c b", and removing all leaves only "c". An effect
    /// attached during the reaction is heard last.
    /// </summary>
    [Theory]
    [InlineData("m:RemoveAllAttachedFX()", "c")]
    [InlineData("m:Destroy()", "c")]
    [InlineData("m:RemoveStaticFx(a)", "c b")]
    [InlineData("m:RemoveStaticFx(c) attach(m, 1, says('d'))", "c b a d")]
    public void An_effects_callback_may_change_the_list_that_is_being_iterated(string reaction, string heard) => ModelGame.Play(game =>
    {
        game.Arrive("m", "hero");
        game.Run($"a = attach(m, 1, says('a')) b = attach(m, 1, says('b')) c = attach(m, 1, function() hear('c') {reaction} end)");
        game.StepUntil("#heard > 0");
        // The further frames let the other callbacks come, including those that the reaction
        // should have prevented.
        game.Step(3);
        Assert.Equal(heard, string.Join(' ', game.Heard));
        // A failure while the list is iterated is looked for in the log, since the words heard
        // alone might still be right.
        Assert.Equal(0, game.Logged("ModelData Update failed"));
    });
}
