/*
 * Drives avatars, the portraits that render a model with cameras of their own into a texture on a
 * UI sprite, and checks their slots, input, effects and clean-up. Each test runs inside
 * ModelGame.Play: script snippets create and change avatars, and C# then reads back transforms,
 * layers, cameras, shader globals and logs. Script globals such as m, left and a outlive a single
 * Run, so OpenPortraits or ShowHero has to come before snippets that name them. Changes that need
 * frames to take effect are followed by Step, StepUntil or StepUntilHeard before the asserts.
 */
using System.Collections;
using System.Numerics;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;
using Client.Actor;
using Client.Core;
using Client.GameUI;
using Client.Render;
using Client.Res;
using Client.Toolkit;
using EbonEngine;
using static Actor.Tests.AvatarSteps;
using static Actor.Tests.ModelSteps;

namespace Actor.Tests;

/// <summary>
/// Several expected numbers share one geometry. The first slot puts the model at (-600, -800, 0),
/// and its camera starts at (-600, -799, 10), which is 1 above and 10 along Z. A horizontal drag of
/// 10 turns the model by -10 degrees around Y.
/// </summary>
public class AvatarTests
{
    [Fact]
    public void Slots_are_handed_out_in_turn_and_shared_only_beyond_ten() => ModelGame.Play(static game =>
    {
        var model = game.OpenPortraits();
        // Creating an avatar moves the model into the slot of that avatar, so the X of the one
        // shared model m tells which slot was handed out. Y is -800 in each slot.
        float Create(string global)
        {
            game.Run($"{global} = avatars:CreateAvatar(m, 10, 10, 1, false)");
            Assert.Equal(-800, model.GetPosition().Y);
            return model.GetPosition().X;
        }

        // A missing model and one that has only just been requested both give nil. Neither uses up
        // a slot, as the next avatar still gets -600.
        Assert.True(game.Eval<bool>("avatars:CreateAvatar(nil, 10, 10, 1, false) == nil and avatars:CreateAvatar(create 'slime', 10, 10, 1, false) == nil"));
        Assert.Equal([-600, -660], [Create("a"), Create("b")]);
        game.Run("a:Destroy(true)");
        // Slots lie 60 apart, so slot n is at -600 - 60 * n. Although slot 0 has just been freed,
        // the search goes on from slot 2 (-720) to slot 9 (-1140) and only then wraps round to
        // -600. With b still in slot 1, all ten are now taken.
        Assert.Equal([-720, -780, -840, -900, -960, -1020, -1080, -1140, -600], Enumerable.Range(0, 9).Select(_ => Create("c")));
        Assert.Equal(["avatar count > 10,please check avatar leak!!!"], game.ErrorsOf(() => Assert.Equal(-600, Create("sharing"))));

        // The shared slot is still taken by its first avatar.
        game.Run("avatars:DestroyAvatar(sharing) avatars:DestroyAvatar(b) avatars:DestroyAvatar(b) avatars:DestroyAvatar(nil)");
        // The slot of b is the free one. Had destroying the sharing avatar released slot 0 as
        // well, or had the second destruction of b upset the bookkeeping, another position could
        // come out here.
        Assert.Equal(-660, Create("d"));
        game.Run("avatars:Clear()");
        Assert.Empty(Cameras());
        // Clear also affects whose turn it is: continuing after d would give -720, but the next
        // slot is -660 again.
        Assert.Equal(-660, Create("e"));
        game.Run("CommonConst.AvatarStartXPos, CommonConst.AvatarDeltaPos = -2000, -100");
        // Start and spacing are read when an avatar is created, so scripts can change them at run
        // time. This is slot 2: -2000 + 2 * -100 = -2200.
        Assert.Equal(-2200, Create("f"));
    });

    [Theory]
    [InlineData(1280, 720, true, 1, 300, 400)]
    [InlineData(1280, 1440, false, 1, 600, 400)]
    [InlineData(640, 360, true, 2, 337, 800)]
    public void The_texture_follows_the_screen(int screenWidth, int screenHeight, bool fitWidth, float scale, int width, int height) => ModelGame.Play(game =>
    {
        game.OpenPortraits();
        game.Window.Resize(screenWidth, screenHeight);
        game.Step(2);
        var root = GameUIManager.instance!.uiRootComponent;
        // The root's scaling settings have to be in place before CreateAvatar, because the size of
        // the texture is worked out from them and the screen at that moment.
        root.fitWidth = fitWidth;
        (root.manualWidth, root.manualHeight) = (1280, 720);
        game.Run($"a = avatars:CreateAvatar(m, 300, 200, 10, true, true, {scale})");
        var camera = game.Eval<Camera>("a:GetAvatarCamera()");
        Assert.Equal((width, height), (camera.Target!.Width, camera.Target.Height));
        // The aspect comes from the requested 300 by 200, hence 1.5 in each row, even where the
        // texture has another shape, such as 300 by 400. The picture is therefore stretched in the
        // texture and comes out right on the sprite.
        Assert.Equal((false, 30, 1.5f), (camera.Orthographic, camera.FieldOfView, camera.Aspect));
        Near(new Vector3(-600, -799, 10), camera.Transform.Position);
        Assert.True(game.Eval<bool>("a:IsUseHDR()"));

        // The sprite shows the whole texture, even after the screen has been resized.
        game.Window.Resize(800, 800);
        game.Step(2);
        // The atlas entry has to match the existing texture. If it were computed again from the
        // new 800 by 800 screen, the sprite would show only a part of the texture or reach beyond
        // it.
        var entry = game.Eval<UIAtlas>("a:SetUiSprite(left, false)").GetSprite("playerAvatar")!;
        Assert.Equal((width, height), (entry.width, entry.height));
    });

    [Fact]
    public void A_sprite_that_is_made_for_a_portrait_keeps_its_size_until_it_gets_an_icon() => ModelGame.Play(static game =>
    {
        game.OpenPortraits();
        game.Run("s = UISprite.Create(left.GameObject) show(m, s)");
        game.Step(2);
        // Switching the object off and on runs the sprite's enabling again, which must not replace
        // the portrait's width of 600.
        game.Run("s.GameObject.Active = false s.GameObject.Active = true");
        Assert.Equal(600, game.Eval<int>("s.width"));
        const string Icon = "s.AtlasName = 'plain' s.spriteName = 'white'";
        game.Run(Icon);
        game.StepUntil("s.width < 600");
        // The second round sets the icon in the same snippet as the portrait, without a frame
        // between them, so the portrait's size must not win over an icon that follows at once.
        game.Run("show(m, s)" + Icon);
        game.StepUntil("s.width < 600");
    });

    [Fact]
    public void A_touch_calls_the_scripts_and_a_drag_turns_the_model() => ModelGame.Play(static game =>
    {
        var avatar = game.ShowHero();
        var body = avatar.Shown!.Transform;
        // A drag that no press has preceded is ignored, so the body keeps the identity rotation.
        game.Run("m:SetRotateByEuler(Vector3.zero) a:OnDrag(nil, Vector2.New(10, 0))");
        Near(Quaternion.Identity, body.Rotation);
        game.Step(2);

        var at = game.OnScreen("left");
        game.Window.TouchDown(at.X, at.Y);
        game.Step();
        DragBy50();
        game.Window.TouchUp();
        game.Step();
        Assert.Equal(["click,true", "click,true"], game.Heard);
        // Of the 95 pixels moved, the first 45 only start the drag. The remaining 50 turn the
        // model by one degree each, against the direction of the finger.
        Near(Angles.FromEuler(new(0, -50, 0)), body.Rotation);

        // With isReaponseClose off, the press is no longer reported to the scripts but still
        // permits dragging: -50 - 10 = -60. The vertical 99 has no influence, as only X turns the
        // model.
        game.Run("a.isReaponseClose = false a:OnPress(nil, true) a:OnDrag(nil, Vector2.New(10, 99))");
        Assert.Empty(game.Heard);
        Near(Angles.FromEuler(new(0, -60, 0)), body.Rotation);

        // The script closes the window from inside the press.
        game.Run("a.isReaponseClose = true function OverallOnClickCall() a:Destroy(true) end");
        game.Window.TouchDown(at.X, at.Y);
        game.Step();
        DragBy50();
        Assert.Empty(Cameras());
        // The avatar was destroyed while its own press was being handled, so the drag that follows
        // has to find nothing to turn and the heading stays at -60.
        Near(Angles.FromEuler(new(0, -60, 0)), body.Rotation);

        // The first move only starts the drag.
        void DragBy50()
        {
            game.Window.TouchMove(at.X + 45, at.Y);
            game.Step();
            game.Window.TouchMove(at.X + 95, at.Y);
            game.Step();
        }
    });

    [Fact]
    public void A_rider_is_framed_and_turned_by_his_mount() => ModelGame.Play(static game =>
    {
        game.OpenPortraits();
        var horse = game.Arrive("horse", "horse").GetTransform()!;
        game.Run("m:BindMount(horse, Vector3.zero) a = avatars:CreateAvatar(m, 10, 10, 1, false)");
        Near(new Vector3(-600, -799, 10), Cameras().Single().Transform.Position);
        var before = horse.Rotation;
        game.Run("a:OnPress(nil, true) a:OnDrag(nil, Vector2.New(10, 0))");
        // The turn multiplies from the left, so it is applied after the horse's existing rotation,
        // around the vertical axis of the world. Dragging thus adds to the heading the mount
        // already had.
        Near(Angles.FromEuler(new(0, -10, 0)) * before, horse.Rotation);
    });

    [Fact]
    public void A_new_object_or_model_replaces_the_old_one_and_keeps_its_effects() => ModelGame.Play(static game =>
    {
        var avatar = game.ShowHero();
        var hero = avatar.Model!;
        var camera = avatar.GetAvatarCamera();
        game.Run(
            "effects.selfShadow(a, true) effects.softOutline(a, true) m:SetRotateByEuler(Vector3.zero) "
            + "a:OnPress(nil, true) a:OnDrag(nil, Vector2.New(30, 0))");
        // This object stands for an effect hanging on the model. It is there before the clothes
        // change so that the refresh below has to sort it into the effect layer and not into the
        // layer of the body.
        var glow = new GameObject("Glow", new GameObject("BuffEffect/glow", hero.GetTransform()).Transform);
        game.Run("heard = {} m:ChangeElement(clothes('body', 'hero_robe', 'hero_red', 'hero_bone'), says 'dressed')");
        game.StepUntilHeard();
        // New clothes bring a new skin, which starts without the avatar's settings. RefreshAvatar
        // has to apply layer, quality and self-shadow shader again and keep the -30 degrees from
        // the drag.
        Assert.True(game.Eval<bool>("a:RefreshAvatar()"));
        Near(Angles.FromEuler(new(0, -30, 0)), hero.GetTransform()!.Rotation);
        Assert.Equal((CommonConst.AvatarLayer, 2), (hero.Skin().GameObject.Layer, hero.Skin().Quality));
        Assert.Equal(CommonConst.AttachEffectLayer, glow.Layer);
        Assert.All(hero.Skin().SharedMaterials, static material => Assert.Contains("SelfShadow", material!.Shader.Name));

        // The horse has only been requested and is not loaded yet. ChangeModel must refuse it and
        // keep the hero, or the portrait would be left without a model.
        game.Run("a:ChangeModel(create 'horse')");
        Assert.Equal(1, game.Logged("Change avatar model failed, new modeldata have not ready!"));
        Assert.Same(hero, avatar.Model);

        var slime = game.Arrive("slime", "slime");
        game.Run("a:ChangeModel(slime)");
        // Changing the model keeps the same cameras and opened effects and only moves them to the
        // newcomer. The old model has to get its ordinary shader back, since it may live on
        // outside the portrait.
        Assert.Same(camera, avatar.GetAvatarCamera());
        Assert.Equal(["AvatarDepthCamera", "softOutlineAvatarCamera", "UIAvatarCamera"], Cameras().Select(static camera => camera.Name));
        Near(new Vector3(-600, -800, 0), slime.GetTransform()!.Position);
        Assert.Equal(512, slime.Skin().SharedMaterial!.GetTexture("_DepthTexture")!.Width);
        Assert.Equal("J/Character/Lit", hero.Skin().SharedMaterial!.Shader.Name);
        game.Run("a:Destroy(true)");
        Assert.Equal("J/Character/Lit", slime.Skin().SharedMaterial!.Shader.Name);
    });

    [Fact]
    public void Only_objects_with_an_animation_component_are_played_and_resumed() => ModelGame.Play(static game =>
    {
        var avatar = game.ShowHero();
        Assert.False(game.Eval<bool>("a:SetAvatarAnimation('run', LOOP)"));
        Assert.Equal("stat", avatar.Model!.GetCurrentAnimationName());
        avatar.Shown!.Add<Animation>();
        Assert.True(game.Eval<bool>("a:SetAvatarAnimation('run', LOOP)"));
        // The model is set to 'stat' behind the avatar's back. The refresh returns to 'run', so
        // the avatar remembers the animation it was asked for itself instead of reading it from
        // the model.
        game.Run("m:SetAnimation('stat', LOOP, 0, 0) a:RefreshAvatar()");
        Assert.Equal("run", avatar.Model.GetCurrentAnimationName());
    });

    [Fact]
    public void An_avatar_can_be_turned_on_each_of_its_sprites_and_stays_turned_in_other_clothes() => ModelGame.Play(static game =>
    {
        game.ShowHero();
        game.Run("a:SetUiSprite(right, true) a:CreateAvatarPreview(right) m:SetRotateByEuler(Vector3.zero)");
        // Both sprites turn the same model, so the headings add up: -10 after the left one, then
        // -20 after the right one. The release in between ends the first drag.
        foreach (var (sprite, heading) in ((string, float)[])[("left", -10), ("right", -20)])
        {
            var listener = game.Eval<UISprite>(sprite).Get<UIEventListener>()!;
            listener.onPress!(listener.GameObject, true);
            listener.onDrag!(listener.GameObject, new(10, 0));
            listener.onPress(listener.GameObject, false);
            Near(Angles.FromEuler(new(0, heading, 0)), game.Eval<ModelData>("m").GetTransform()!.Rotation);
        }
        game.Run("m:SetRotateByEuler(Vector3.New(0, 70, 0))");
        game.Step();
        // The script turned the model after the last drag, so a refresh must accept 70 and not
        // bring back the -20 it knew from dragging.
        game.Run("a:RefreshAvatar()");
        Near(Angles.FromEuler(new(0, 70, 0)), game.Eval<ModelData>("m").GetTransform()!.Rotation);
        game.Run("m:ChangeElement(clothes('body', 'hero_robe', 'hero_red', 'hero_bone'), function() a:RefreshAvatar() hear 'changed' end)");
        game.StepUntilHeard();
        Near(Angles.FromEuler(new(0, 70, 0)), game.Eval<ModelData>("m").GetTransform()!.Rotation);
        game.Run("a:Destroy(true)");
        foreach (string sprite in (string[])["left", "right"]) Assert.Null(game.Eval<UISprite>(sprite).Get<UIEventListener>()!.onDrag);
    });

    /// <summary>
    /// Each row starts from a hero on the first horse, dragged to -30. Rows that only change the
    /// mount must keep that heading, while an explicit turn afterwards wins, as with 70. Turns on
    /// both sides of a change add up: -30 + 20 + 20 = 10.
    /// </summary>
    [Theory]
    [InlineData("m:BindMount(second, Vector3.zero) a:RefreshAvatar()", -30)]
    [InlineData("m:UnBindMount() a:RefreshAvatar()", -30)]
    [InlineData("m:UnBindMount()", -30, true)]
    [InlineData("m:UnBindMount() m:ImmediateDir(Vector3.New(1, 0, 0)) a:RefreshAvatar()", 100)]
    [InlineData("m:UnBindMount() m:SetRotate(Vector3.right, -60, 0) a:RefreshAvatar()", 50)]
    [InlineData("m:SetRotateZ(20) m:BindMount(second, Vector3.zero) m:SetRotateZ(20) a:RefreshAvatar()", 10)]
    [InlineData("m:BindMount(second, Vector3.zero) m:SetRotateByEuler(Vector3.New(0, 70, 0)) a:RefreshAvatar()", 70)]
    [InlineData("m:BindMount(second, Vector3.zero) second:GetTransform().EulerAngles = Vector3.New(0, 70, 0) a:RefreshAvatar()", 70)]
    [InlineData("m:UnBindMount() m:BindMount(second, Vector3.zero) m:UnBindMount()", -30, true)]
    public void A_portrait_is_neither_tipped_over_nor_turned_back_when_the_mount_changes(string change, float heading, bool withNewSkeleton = false) => ModelGame.Play(game =>
    {
        var hero = game.OpenPortraits();
        game.Arrive("first", "horse");
        game.Arrive("second", "horse");
        game.Run("m:SmoothDir(50) m:BindMount(first, Vector3.zero) a = show(m, left)");
        game.Step(10);
        game.Run("m:SetRotateByEuler(Vector3.zero) a:OnPress(nil, true) a:OnDrag(nil, Vector2.New(30, 0))");
        game.Step();
        game.Run(change);
        game.Step();
        // These rows unbind without a refresh of their own, so the avatar first learns of the
        // change when the clothes have been replaced too. It then has to carry the heading over to
        // a new skeleton.
        if (withNewSkeleton)
        {
            game.Run("heard = {} m:ChangeElement(clothes('body', 'hero_robe', 'hero_red', 'hero_bone'), function() a:RefreshAvatar() hear 'changed' end)");
            game.StepUntilHeard();
        }
        // The hero may end up mounted or on foot, so the root object is compared. The whole
        // rotation has to match, which means that a leftover pitch or roll fails as well as a
        // wrong heading.
        Near(Angles.FromEuler(new(0, heading, 0)), hero.GetRootObj()!.Transform.Rotation);
    });

    [Fact]
    public void The_next_user_of_a_destroyed_model_is_not_touched() => ModelGame.Play(static game =>
    {
        game.OpenPortraits();
        var first = game.Arrive("guard", "guard");
        var go = first.GetInstanceObj()!;
        game.Run("a = show(guard, left) effects.selfShadow(a, true) guard:Destroy()");
        Assert.False(game.Eval<bool>("a:RefreshAvatar()"));

        var next = game.Arrive("guard", "guard");
        // These two checks secure the premise: the pool hands out the same model and the same
        // object again. Without that reuse, the old avatar could not disturb the new user and the
        // rest would prove nothing.
        Assert.Same(first, next);
        Assert.Same(go, next.GetInstanceObj());
        Assert.DoesNotContain(go.GetAllInChildren<Renderer>(), static renderer => renderer.GameObject.Layer == CommonConst.AvatarLayer);
        var rotation = go.Transform.Rotation;
        // The avatar still refers to the recycled model. Its drag must not turn the new guard, and
        // its Destroy must not put back old materials, which would undo the alpha of 0.5.
        game.Run("guard:ChangeMaterialAlpha(0.5) a:OnPress(nil, true) a:OnDrag(nil, Vector2.New(10, 0)) a:Destroy(true)");
        Near(rotation, go.Transform.Rotation);
        Assert.Equal(0.5f, next.Skin().SharedMaterial!.Color.A);
    });

    [Fact]
    public void A_destroyed_avatar_leaves_the_sprite_to_its_successor() => ModelGame.Play(static game =>
    {
        game.ShowHero();
        // Collider and sprite calls that come before a sprite is known are logged and have no
        // further effect, so b stays usable for the steps below.
        game.Run("b = avatars:CreateAvatar(m, 10, 10, 1, false) b:SetBoxColliderInfo(Vector3.zero, Vector3.one) b:SetUiSprite(nil, true)");
        Assert.Equal(1, game.Logged("Set Avatar info error: mUISprite is null, use SetUiSprite before SetBoxColliderInfo !!!"));
        Assert.Equal(1, game.Logged("Create avatar failed, uiSprite is null"));

        // The older avatar is destroyed after b has taken over the sprite. Its clean-up may only
        // remove what still belongs to it, so b's atlas, handlers and collider have to survive.
        game.Run("atlas = b:SetUiSprite(left, true) b:CreateAvatarPreview(left) b:SetBoxColliderInfo(Vector3.up, Vector3.one) a:Destroy(true)");
        var sprite = game.Eval<UISprite>("left");
        var listener = game.Eval<UIEventListener>("b:GetEventListener()");
        Assert.Same(game.Eval<UIAtlas>("atlas"), sprite.atlas);
        Assert.True(listener is { onPress: not null, onDrag: not null });
        Assert.Equal(Vector3.UnitY, sprite.Get<BoxCollider>()!.Center);
        game.Run("b:Destroy(true)");
        Assert.Null(sprite.atlas);
        Assert.True(listener is { onPress: null, onDrag: null });
    });

    [Fact]
    public void Effect_cameras_render_in_order_and_only_the_first_clears() => ModelGame.Play(static game =>
    {
        var main = game.ShowHero().GetAvatarCamera()!;
        static string[] Order() => [.. Cameras().Select(static camera => $"{camera.Name} {camera.Depth} {camera.Clear}")];

        game.Run("effects.mirror(a, true) a:OpenBloomEffect(0, 0, 0.25, 1, 1, 1) effects.softOutline(a, true) effects.selfShadow(a, true)");
        // Effects are opened in another order than they render in, so the order must come from the
        // depths. The main camera clears only depth here, because clearing color would wipe what
        // the mirror camera has drawn before it.
        string[] expected = ["AvatarDepthCamera -9 Color", "softOutlineAvatarCamera -8 Color",
            "mirrorAvatarCamera -6 Nothing", "BloomMaskCamera -5 Color", "UIAvatarCamera -5 Depth"];
        Assert.Equal(expected, Order());
        Assert.Equal(24, main.Target!.DepthBits);
        // An effect opened on an inactive avatar must not start a camera. Once it is closed again,
        // reactivation has to restore exactly the earlier list.
        game.Run("a:SetActive(false) effects.shadow(a, true)");
        Assert.Empty(Order());
        game.Run("effects.shadow(a, false) a:SetActive(true)");
        Assert.Equal(expected, Order());

        game.Run("effects.shadow(a, true) a:SetOpenShadow(true, GREEN, Vector4.New(0, 1, 0, 0), 0, true) "
            + "a:ReCreateHDRFullTexture() a:SetCameraPosition(Vector3.one)");
        Assert.Equal(new Color(1, 0, 0, 0.5f), Shader.Globals.GetColor("_UIShadowColor"));
        Assert.Equal(TextureFormat.RgbaHalf, main.Target!.Format);
        // Four of the six running cameras draw into the portrait itself. When its texture is
        // created anew, each of them has to switch to the new one, or its effect would vanish from
        // the picture.
        Assert.Equal(4, Cameras().Count(camera => camera.Target == main.Target));
        // The given position is an offset from the usual place: (-600, -799, 10) plus (1, 1, 1).
        // The same four cameras must move together to keep their images aligned.
        Assert.Equal(4, Cameras().Count(static camera => camera.Transform.Position == new Vector3(-599, -798, 11)));

        game.Run("a:SetOpenMirror(true, 0, false, true, false, -2, 1, true)");
        Assert.Equal(1, game.Logged("fadeHeight can't be small or equal zero"));
        // The height of -2 is refused with a log message, yet the mirror still opens with a fade
        // length of 1, which ends 1 above the floor at -800.
        Assert.Equal((1, -799), (Shader.Globals.GetFloat("_WorldPosMirrorFadeLength"), Shader.Globals.GetFloat("_WorldPosMirrorFadeHeight")));

        game.Run("effects.softOutline(a, false) effects.selfShadow(a, false) effects.mirror(a, false)");
        // With the outline gone, the shadow camera is the first to draw and takes over clearing
        // the color. When it closes too, that duty falls back to the main camera.
        Assert.Equal(["shadowAvatarCamera -7 Color", "BloomMaskCamera -5 Color", "UIAvatarCamera -5 Depth"], Order());
        game.Run("effects.shadow(a, false)");
        Assert.Equal(ClearMode.Color, main.Clear);
    });

    [Fact]
    public void Attached_effects_stay_out_of_the_outline() => ModelGame.Play(static game =>
    {
        var hero = game.OpenPortraits();
        game.Run("attach(m, 1, says 'attached')");
        game.StepUntilHeard();
        var spark = hero.GetInstanceObj()!.GetInChildren<ParticleSystem>()!.GameObject;
        game.Run("a = show(m, left)");
        Assert.Equal(CommonConst.AvatarLayer, spark.Layer);
        // The effect shares the avatar's layer until the outline opens, and then needs a layer of
        // its own. The refresh assigns layers anew, so it has to respect the open outline.
        foreach (string step in (string[])["effects.softOutline(a, true)", "a:RefreshAvatar()"])
        {
            game.Run(step);
            Assert.Equal(CommonConst.AttachEffectLayer, spark.Layer);
        }
    });

    /// <summary>
    /// Mounting and the round shadow may come before or after the portrait is created, and both
    /// orders must end with the same layers and position.
    /// </summary>
    [Theory]
    [InlineData("a = show(m, left) m:BindMount(horse, Vector3.zero) m:OpenCircleShadow(true)")]
    [InlineData("m:BindMount(horse, Vector3.zero) m:OpenCircleShadow(true) a = show(m, left)")]
    public void The_portrait_of_a_rider_shows_his_mount_and_his_shadow(string order) => ModelGame.Play(game =>
    {
        game.OpenPortraits();
        var horse = game.Arrive("horse", "horse");
        game.Run(order);
        game.Step(2);
        Assert.Equal(CommonConst.AvatarLayer, horse.Skin().GameObject.Layer);
        Assert.Equal(CommonConst.AvatarLayer, GameObject.Find("circleShadow_1")!.Layer);
        Near(new Vector3(-600, -800, 0), horse.GetTransform()!.Position);
        game.Run("effects.shadow(a, true)");
        Assert.Equal(-800, Shader.Globals.GetFloat("_AvatarShadowOffsetY"), 0.01f);
    });

    [Fact]
    public void Missing_shaders_are_logged_and_stop_nothing() => ModelGame.Play(static game =>
    {
        // The shader tables are private, so reflection is used to take entries out of both of
        // them, which makes later lookups come back empty.
        static void Lose(params string[] shaders)
        {
            foreach (string table in (string[])["mShaderDic", "shaderNamePath"])
                foreach (string shader in shaders)
                    ((IDictionary)typeof(ShaderManager).GetField(table, BindingFlags.NonPublic | BindingFlags.Instance)!
                        .GetValue(ShaderManager.Instance)!).Remove(shader);
        }

        // The portrait is created while its own shader is still there, so this half tests lost
        // effect shaders alone. The cameras still open, and only log messages report the loss.
        game.ShowHero();
        Lose("J/ModelEffect/planarShadow", "J/ModelEffect/DepthTexture", "J/ModelEffect/ReflectionModelWorldPos",
            "Hidden/Highlighted/Opaque", "Hidden/Highlighted/Cut");
        const string OpenAll =
            "for _, open in pairs { effects.shadow, effects.selfShadow, effects.fadingMirror, effects.softOutline, effects.outline, effects.border } "
            + "do open(a, true) end";
        game.Run(OpenAll);
        game.Step();
        Assert.Equal(5, Cameras().Length);
        Assert.Equal(4, game.Logged("shader is null"));

        Lose("J/UI/UIHeadMask");
        // Now the shader of the portrait itself is missing, so the avatar has to be created again
        // to notice. No camera starts, and each later call has to cope with the absent material.
        game.Run($"a:Destroy(true) a = show(m, left) {OpenAll} a:OpenBloomEffect(0, 0, 0, 1, 1, 1) a:ReCreateHDRFullTexture()");
        game.Step();
        Assert.Empty(Cameras());
        Assert.Equal(1, game.Logged("FullAvatarMat is null, avatar OpenModelOutLine failed."));
        Assert.Equal(1, game.Logged("FullAvatarMat is null, avatar OpenBorderTransparent failed."));
    });

    [Fact]
    public void An_avatar_with_all_effects_allocates_nothing_per_frame() => ModelGame.Play(static game =>
    {
        long Allocated()
        {
            // These frames let loading and first-time allocations settle before measuring. The
            // result includes what the game itself allocates, so the test compares it with a run
            // without an avatar and not with zero.
            game.Step(30);
            // The minimum over several frames, because background loads finish in some of them.
            return Enumerable.Range(0, 20).Min(_ =>
            {
                long before = GC.GetAllocatedBytesForCurrentThread();
                game.Step();
                return GC.GetAllocatedBytesForCurrentThread() - before;
            });
        }

        game.OpenPortraits();
        long without = Allocated();
        game.Run("""
            a = show(m, left) effects.shadow(a, true) effects.selfShadow(a, true) effects.fadingMirror(a, true) effects.softOutline(a, true)
            a:OpenBloomEffect(0, 0, 0, 1, 1, 1) light:Enable() light:SetMainRoleTsf(m:GetTransform())
            """);
        Assert.InRange(Allocated(), 0, without);
    }, openGl: true);

    [Fact]
    public void Any_order_of_calls_leaves_nothing_behind() => ModelGame.Play(static game =>
    {
        game.OpenPortraits();
        game.Arrive("slime", "slime");
        // The fixed seed makes the random sequence repeatable. Effects fill 6 of the 16 entries
        // and so are picked most often. Destroy leaves the dead avatar in its place, so later
        // calls hit it until the last entry replaces it.
        game.Run("""
            local names = { 'mirror', 'fadingMirror', 'shadow', 'softOutline', 'selfShadow', 'outline', 'border' }
            local function flip() return math.random(2) == 1 end
            local function effect(a) effects[names[math.random(#names)]](a, flip()) end
            local calls = {
              effect, effect, effect, effect, effect, effect,
              function(a) a:OpenBloomEffect(0, 0, 0.25, 1, 1, 1) end,
              function(a) a:ReCreateHDRFullTexture() end,
              function(a) a:SetActive(flip()) end,
              function(a) a:RefreshAvatar() end,
              function(a) a:ChangeModel(flip() and m or slime) end,
              function(a) a.ShowSingleColor = flip() end,
              function(a) a:SetUiSprite(right, true) a:CreateAvatarPreview(right) end,
              function(a) a:SetCameraPosition(Vector3.up) a:GetImageEffect() end,
              function(a) a:Destroy(flip()) end,
              function(a, i) avatars:DestroyAvatar(a) shown[i] = show(m, left) end,
            }
            function churn()
              shown = shown or { show(m, left), show(slime, right) }
              for _ = 1, 10 do local i = math.random(2) calls[math.random(#calls)](shown[i], i) end
            end
            math.randomseed(7)
            """);
        // The table holds its keys weakly, so watching an avatar doesn't keep it alive. If an
        // entry is left after the collection at the end, something still refers to that avatar.
        ConditionalWeakTable<object, object?> seen = [];
        void Watch()
        {
            for (int i = 1; i <= 2; i++) seen.TryAdd(game.Eval<MyAvatar>($"shown[{i}]"), null);
        }
        (int Borrowed, int Objects, string[] Materials) After(int frames)
        {
            game.Run("everyFrame = churn");
            for (; frames > 0; frames--)
            {
                game.Step();
                Watch();
            }
            // The scripts have to let go of the avatars before anything is counted, hence the
            // cleared globals and the script-side collection. The frames after it give delayed
            // destruction time to finish.
            game.Run("everyFrame = nil shown = nil avatars:Clear() collectgarbage()");
            game.Step(3);
            return (RenderTexture.BorrowedCount, LiveObjects.GameObjects().Count(static go => go.Name.Contains("Avatar") || go.Name.Contains("Camera")),
                [.. LiveObjects.All().OfType<Material>().Select(static material => material.Name)
                    .Where(static name => Regex.IsMatch(name, "UIHeadMask|Highlighted|FastBloom|hero|slime")).Order()]);
        }

        // Zero frames run no churn but do go through the same clean-up, so the baseline and the
        // result after 300 frames, or 3000 random calls, are comparable.
        var before = After(0);
        var after = After(300);
        Assert.Equal(before.Borrowed, after.Borrowed);
        Assert.Equal(before.Objects, after.Objects);
        Assert.Equal(before.Materials, after.Materials);
        GC.Collect();
        Assert.Empty(seen);
        // An error inside a script is logged with its traceback and doesn't fail the test by
        // itself, so the log is searched for one.
        Assert.Equal(0, game.Logged("stack traceback"));
    });

    [Fact]
    public void The_debug_helper_pushes_its_fields_to_the_avatar() => ModelGame.Play(static game =>
    {
        var avatar = game.ShowHero();
        var main = avatar.GetAvatarCamera()!;
        var helper = main.GameObject.Add<AvatarDebugHelper>();
        helper.Init(avatar);
        helper.SetShadowArg(Color.White, new(0, 2, 0, 0), 0.3f);
        helper.SetMirrorArg(0, true, true, 2, 0.5f);
        helper.SetSoftOutlineArg();
        helper.SetBloomArg();
        helper.SetSelfShadowArg(true);
        game.Step();
        // The setters only store values in the helper's fields. While enableDebug is off, none of
        // them reaches the avatar, so its main camera is the only one.
        Assert.Single(Cameras());

        helper.intensity = 0.6f;
        helper.enableDebug = true;
        game.Step();
        Assert.Equal(6, Cameras().Length);
        // The light direction was given as (0, 2, 0, 0) and arrives with length 1.
        Assert.Equal((Color.White, Vector4.UnitY), (Shader.Globals.GetColor("_UIShadowColor"), Shader.Globals.GetVector("_UIShadowLightDirection")));
        Assert.Equal((2, 0.5f, 0.6f), (Shader.Globals.GetFloat("_WorldPosMirrorFadeLength"), Shader.Globals.GetFloat("_MirrorAlpha"),
            main.Get<BloomOptimized>()!.settings.intensity));
        helper.shadowFallOff = 0.7f;
        helper.openDebugCamera = true;
        helper.farclip = 33;
        game.Step();
        Assert.Equal((0.7f, 33), (Shader.Globals.GetFloat("_UIShadowFallOff"), main.Far));
        var place = main.Transform.Position;
        // The offset is relative, so raising it by 1 lifts the camera by 1 from where it was,
        // while eulerAngle sets the rotation outright.
        helper.offset += Vector3.UnitY;
        helper.eulerAngle = new(0, 90, 0);
        helper.openBoderTransparent = true;
        game.Step();
        Near(place + Vector3.UnitY, main.Transform.Position);
        Near(Angles.FromEuler(new(0, 90, 0)), main.Transform.Rotation);
        Assert.Equal("J/UI/UIHeadMaskAlphaBlend", game.Eval<UISprite>("left").atlas!.spriteMaterial!.Shader.Name);

        helper.openShadow = helper.openMirror = helper.openSoftOutline = helper.openBloom = helper.openSelfShadow = false;
        game.Step();
        Assert.Equal(["BloomMaskCamera", "UIAvatarCamera"], Cameras().Select(static camera => camera.Name));
        // Switching bloom off disables its component but leaves it on the camera, so it has to be
        // checked through Enabled and not by its absence.
        Assert.False(main.Get<BloomOptimized>()!.Enabled);
    });
}
