/*
 * Checks that the game object of a destroyed model is used again without traces of its last user,
 * and is thrown away when it can't be restored. The tests drive models through Lua snippets:
 * Arrive creates a model under a script global and waits for its success callback, Run changes or
 * destroys it, and Step lets frames pass so that the changes take effect. Afterwards the tests
 * compare object identity, to prove that the pool was really used, and state. Probe turns a whole
 * object into text, and the reset test compares that text with one taken before the first abuse.
 */
using System.Text;
using Client.Actor;
using Client.Fx;
using Client.GameUI;
using Client.Toolkit;
using EbonEngine;

namespace Actor.Tests;

public class ModelPoolTests
{
    /// <summary>
    /// Each entry is a Lua snippet that leaves some kind of state on the model "m". The entries run
    /// in order on the same pooled object, so what one of them leaves behind can also show up in
    /// the round of a later one.
    /// </summary>
    static readonly string[] abuses =
    [
        "m:ChangeMaterialColor('_Color', Color.red) m:ChangeMaterialFloat('_intensity', 3)",
        "m:ChangeMaterialAlpha(0.3) m:GetMaterials()[0].Color = Color.red",
        "m:GetMaterials()[0].Color = Color.red m:GetCopyMaterials()",
        "m:SetFadeOutEffect(1, 0, 5, nil) m:OpenFlashEffect(Color.red, Color.green, 2)",
        "m:SetWaveFadeEffect(1, 1, 5, nil) m:SetBlinkEffect(5, 4)",
        "m:SetDynamicDissloveEffect(0.3, 0, 1, Vector4.New(), DISSOLVE, nil)",
        "m:SetBlinkEffectRimLight(5, 1, Color.red, Color.red)",
        "m:BindMount(horse, Vector3.one) m:SetScale(3) m:SmoothDir(170) m:SetLayer(4)",
        "wing:BindModel(onBone('wing'), m) m:SetFlyMountModel(true) m:SetSmoothRotateSpeed(1) m:SetRotateZ(40)",
        "m:SetHideObject(true)",
        "m:SetAnimation('attack', ONCE, 0, 0.5) m:PauseAnimation() m:RegisterAnimCallback('stat', says('stale'), 2, 0)",
        "m:SetBoundsSize(Vector3.one) m:SetBoundsCenter(Vector3.one) m:SetSkinMeshRenderBounds(Vector3.one, Vector3.one) m:SetSkinMeshRenderAlwaysUpdate(true)",
        "m:SetSkinMeshRenderQuality(4) m:SetCastRecevieShadow(true, 3)",
        "local skin = m:GetInstanceObj():Get('SkinnedMeshRenderer') skin.SortingOrder, skin.OrderInQueue = 7, 7",
        "m:GetInstanceObj():Get('Animator').IgnoresTimeScale = true",
        "m:GetInstanceObj():Get('Animator').Enabled = false",
        "m:OpenCircleShadow(true) m:OpenWeaponTrail() m:ConstantHighLightOn(Color.red) m:OpenHeadLight(4, 1, 10, 0, Color.red, 1, Vector3.up)",
        "m:OpenMotionGhost(true, Color.red, 0.03, 3, 1) m:OpenSkillGhost(0.5, 3, 2, 1, 0.03, 1)",
        "attach(m, 0) attach(m, 1) attach(m, 2)",
        "m:OpenGenGuSystem('head#chest#hips', 'spark', 'spark', 'spark', 'spark', 'spark', 0.1, 1, 3) m:LightenByLevel(2)",
        "local bone = m:GetTransform().Children[0] bone.LocalScale = Vector3.New(2, 2, 2) bone.GameObject.Active = false",
        "local bone = m:GetTransform().Children[0] bone.LocalPosition, bone.GameObject.Name = Vector3.one, 'lost'",
        "m:OpenCircleShadow(true) AvatarManager.GetInstance():CreateAvatar(m, 99, 99, 1, false):SetOpenSelfShadow(true, 0, Vector3.zero, Vector3.zero)",
    ];

    [Theory]
    [InlineData("hero")]
    [InlineData("slime")]
    public void A_pooled_model_is_fully_reset_whatever_its_last_user_did(string look) => ModelGame.Play(game =>
    {
        // The mount and wing snippets use these two globals. The loop destroys only "m", so both
        // stay available through all the rounds.
        game.Arrive("horse", "horse");
        game.Arrive("wing", "wing");
        var model = game.Arrive("m", look);
        var go = model.GetInstanceObj();
        // Probe itself turns the model, opens a shadow and sets a material value, so the first
        // round already has to undo those changes along with the abuse.
        string fresh = Probe(game, model);
        foreach (string abuse in abuses)
        {
            game.Run(abuse);
            game.Step(8);
            game.Run("m:Destroy()");
            // The ModelData must be the same as well, not only its game object. Without the two
            // identity checks a newly built model would pass the comparison of states and prove
            // nothing about the reset.
            Assert.Same(model, game.Arrive("m", look));
            Assert.True(go == model.GetInstanceObj(), "not pooled after " + abuse);
            // The snippet stands on both sides, so it can't affect the result, but a failure
            // message then tells which abuse left its mark.
            Assert.Equal(abuse + fresh, abuse + Probe(game, model));
        }
        // One snippet registers a callback that would report 'stale'. Checking after the last
        // round shows that it didn't fire for a later user of the object either.
        Assert.Empty(game.Heard);
    });

    [Fact]
    public void What_follows_a_destroyed_model_does_not_go_on_with_the_next_one_that_gets_its_object() => ModelGame.Play(static game =>
    {
        var go = game.Arrive("m", "slime").GetInstanceObj()!;
        game.Run("m:SetPosition(1, 0, 0)");
        var windows = GameUIManager.instance!.GameObject;
        Transform name = UITexture.Create(windows).Transform, mark = new GameObject("mark", windows.Transform).Transform;
        var bolt = new GameObject("bolt").Add<ChainLightingFx>();
        bolt.GameObject.Add<LineRenderer>();
        // The labels follow a child of the model while the bolt follows its root, so both a part
        // and the whole object are covered.
        foreach (var label in (Transform[])[name, mark]) UIFollowTarget.Create(label, go.Transform.Children[0]);
        bolt.SetChainTarget(default, go.Transform, default);
        game.Step(3);
        var places = (name.Position, bolt.targetPos);

        // Destroying and creating in one script run leaves the followers no frame in between to
        // notice that their target was gone. The new model stands at x = -1 instead of 1, so a
        // follower that went on would visibly move.
        game.Run("m:Destroy() m = create('slime', says('next')) m:SetPosition(-1, 0, 0)");
        Assert.Equal(["next"], game.StepUntilHeard());
        game.Step(3);
        Assert.Same(go, game.Eval<ModelData>("m").GetInstanceObj());
        Assert.Equal(places, (name.Position, bolt.targetPos));
        // The plain object is destroyed with the model it followed, whereas the UITexture survives
        // and merely stays where it was.
        Assert.True(mark == null);

        // Following the reused object must still work when it is asked for anew. Both then move to
        // the side of the new model.
        name.Get<UITexture>()!.SetFollowTarget(go.Transform, false);
        bolt.SetChainTarget(default, go.Transform, default);
        game.Step(3);
        Assert.True(name.Position.X < places.Item1.X && bolt.targetPos.X == -1);
    });

    [Fact]
    public void A_bolt_to_a_part_of_its_own_model_stays_there_when_the_object_is_used_again() => ModelGame.Play(static game =>
    {
        game.Arrive("m", "slime");
        // The first model is created only so that its template exists. Components added to the
        // template are carried by the copies made from it, here with a target inside the same
        // object.
        var template = GameObject.Find("ModelTemplatePool")!.Transform.Children[0];
        template.GameObject.Add<LineRenderer>();
        template.GameObject.Add<ChainLightingFx>().targetTrans = template.Children[0];
        // The first round takes a new copy and the second one uses it again. The bolt has to end
        // at x = 1 and then at x = 2, so its inner target must survive the return to the pool.
        for (int x = 1; x <= 2; x++)
        {
            var tower = game.Arrive("tower", "slime").GetInstanceObj()!;
            game.Run($"tower:SetPosition({x}, 0, 0)");
            game.Step(2);
            Assert.Equal(x, tower.Get<ChainLightingFx>()!.targetPos.X);
            game.Run("tower:Destroy()");
        }
    });

    [Theory]
    [InlineData("m:AddComponent('ModelRotateHelp', false)")]
    [InlineData("m:AttachObject(onBone(m:GetTransform().Children[0].Name), EbonEngine.GameObject.Create('torch'))")]
    [InlineData("m:ChangeMaterial('slime_red')")]
    public void An_object_that_cannot_be_restored_is_destroyed(string abuse) => ModelGame.Play(game =>
    {
        var model = game.Arrive("m", "slime");
        var go = model.GetInstanceObj();
        game.Run(abuse);
        // The new material need not be there when the call returns. Destroying the model earlier
        // would test an object that had not been changed yet.
        if (abuse.Contains("slime_red")) game.StepUntil(() => model.Skin().SharedMaterial!.Name == "slime_red");
        game.Run("m:Destroy()");
        game.Step();
        // The variable still holds its reference, so this is true only through the engine's own
        // comparison, which treats a destroyed object as null.
        Assert.True(go == null);
    });

    /// <summary>Turns the model and opens its shadow, so that leftover state shows, and describes its whole object.</summary>
    static string Probe(ModelGame game, ModelData model)
    {
        game.Run("m:SmoothDir(40) m:OpenCircleShadow(true)");
        game.Step(2);
        var text = new StringBuilder();
        foreach (var component in model.GetInstanceObj()!.GetAllInChildren<Component>(includeInactive: true))
        {
            // Numbers are rounded so that tiny differences in a pose don't count. Materials appear
            // with their instance ids, so an equal looking copy in place of the model's own
            // material would fail the comparison.
            text.Append($"\n{component.GetType().Name} {(component as Behaviour)?.Running} ").Append(component switch
            {
                Transform t => $"{t.Name} {t.Parent!.Name} {t.GameObject.Active} {t.GameObject.Layer} "
                    + $"{t.LocalPosition:F2} {t.LocalRotation.ToEuler():F0} {t.LocalScale:F2}",
                SkinnedMeshRenderer s =>
                    $"{string.Join(' ', s.SharedMaterials.Select(static m => (m!.InstanceId, m.Color)))} {s.Overrides?.Count} {s.LocalBounds} "
                    + $"{s.Quality} {s.UpdateWhenOffscreen} {s.ShadowCasting} {s.ReceiveShadows} {s.SortingOrder} {s.OrderInQueue}",
                BoxCollider box => $"{box.Center} {box.Size}",
                Animator a => $"{a.Speed} {a.CullingMode} {a.IgnoresTimeScale} {a.CurrentState().Name} {a.CurrentState().NormalizedTime:F2}",
                _ => "",
            });
        }
        // Setting a value first makes sure that there are overrides to count. One left over from
        // an earlier user would raise the number.
        game.Run("m:ChangeMaterialFloat('_Probe', 1)");
        return $"{text}\n{model.Skin().Overrides!.Count} {game.Eval<string>("m:GetCurrentAnimationName()")} "
            + $"{GameObject.Find("TempGameObjectRoot")!.Transform.Children.Count}";
    }
}
