/*
 * Drives models from creation to removal through script snippets and checks what the engine, the
 * registry and the scripts' callbacks then show. A test runs inside ModelGame.Play: the script
 * creates a model and gives it orders, frames are stepped until the callbacks made with says or
 * hear have been heard, and the assertions read the ModelData behind the script variable. Loading
 * takes place during those frames, so an assertion about the figure has to wait for its callback.
 * ModelDataManager.Instance holds the ids, counts and links that several tests compare. Tests that
 * provoke failed loads clear ErrorsFail before they do so.
 */
using System.Numerics;
using Client.Actor;
using Client.GameUI;
using Client.Toolkit;
using EbonEngine;
using static Actor.Tests.ModelSteps;

namespace Actor.Tests;

public class ModelLifeTests
{
    /// <summary>
    /// Position and scale are ordered straight after create, before the look has reported, so this
    /// also proves that a model keeps orders which arrive while it is still loading.
    /// </summary>
    [Fact]
    public void Every_kind_of_look_arrives_placed_scaled_on_its_layer_and_with_its_collider() => ModelGame.Play(game =>
    {
        game.WithModels();
        (string Look, string Layer, string? Animation)[] cases =
        [
            ("hero", "Player", "stat"), ("slime", "Monster", "stat"), ("chest", "ItemObject", null), ("wing", "Player", "stat"),
            ("guard", "NPC", "stat"), ("lantern", "ItemObject", null), ("cart", "ItemObject", null),
        ];
        // The looks take turns under the same script variable and the same scene key 7, so the
        // model of one round has to be destroyed before the next begins.
        foreach (var (look, layer, animation) in cases)
        {
            game.Run($"m = create('{look}', says('here'), 7) m:SetPosition(1, 2, 3) m:SetScale(2)");
            Assert.Equal(["here"], game.StepUntilHeard());
            var model = game.Eval<ModelData>("m");
            var go = model.GetInstanceObj()!;
            // The script's z axis points the other way: position (1, 2, 3) is read from the
            // engine's Transform as (1, 2, -3), while x, y and the uniform scale of 2 arrive
            // unchanged.
            Assert.Equal((new Vector3(1, 2, -3), new Vector3(2), "ModelInstanceRoot"),
                (go.Transform.Position, go.Transform.LocalScale, go.Transform.Parent!.Name));
            // The chest, the lantern and the cart have no animation, so null is expected there;
            // the others start in 'stat' without being told to.
            Assert.Equal((Layers.Find(layer), animation), (go.Layer, model.GetCurrentAnimationName()));
            Assert.Equal(look != "wing", go.Get<BoxCollider>() is not null);
            // The reverse lookup, from engine object to scene key, gives a success flag and the
            // key. The key passes through the script as a number and comes back as a double, hence
            // 7.0 and not 7.
            Assert.Equal([true, 7.0], game.Run("return models:GetSceneKeyByObject(m:GetInstanceObj(), nil)"));
            // Exact boxes are listed for three looks; for the rest the switch yields the zero
            // vector, which skips the size check below.
            Vector3 size = look switch { "slime" => new(0.975f, 1, 1.3f), "chest" => new(0.84f, 0.54f, 0.54f), "cart" => new(1, 0.8f, 0.8f), _ => default };
            if (size != default)
            {
                // It stands on the ground.
                Near(new(0, size.Y / 2, 0), go.Get<BoxCollider>()!.Center);
                // The centre lies at half the height above the model's origin: a slime is 1 high,
                // so its box is centred at 0.5 and its lower face is at 0.
                Near(size, go.Get<BoxCollider>()!.Size);
            }
            game.Run("m:Destroy()");
        }
        // Seven models came and went, so anything above zero means that Destroy left an entry in
        // the registry.
        Assert.Equal(0, game.Eval<int>("models:GetModelDataCount()"));
    });

    /// <summary>
    /// Pins the order within one frame. The script's everyFrame runs first, then the components'
    /// updates, then the success callback of a look that is already loaded. The first model serves
    /// as a clock: its rotation shows which of these stages has been reached.
    /// </summary>
    [Fact]
    public void A_loaded_look_reports_after_the_updates_of_the_frame_in_which_it_was_asked_for() => ModelGame.Play(game =>
    {
        game.Arrive("first", "hero");
        // A component of the first model turns it in its update.
        game.Run("""
            first:AddComponent('ModelRotateHelp', false):SetRotateSpeed(90)
            function report(event) hear(event, math.floor(first:GetTransform().EulerAngles.y + 0.5)) end
            function everyFrame()
              everyFrame = nil
              second = create('hero', function() report('second') end)
              second:SetPosition(0, 0, 0)
              report('asked')
            end
            """);
        // A single step has to suffice, because the look is already in use by the first model. The
        // function clears everyFrame at its start, so the request is made once.
        game.Step();
        // The helper turns by 90 degrees a frame. At the request the angle is still 0; when the
        // callback comes, the update has run and it is 90. A callback made inside create would
        // report 0 twice.
        Assert.Equal(["asked,0", "second,90"], game.Heard);
        // Both models are drawn, in one call for each of the look's two materials.
        Assert.Equal([2, 2], game.Draws.Where(draw => draw.Mesh == game.Eval<ModelData>("first").Skin().SharedMesh).Select(static draw => draw.Places.Length));
    });

    /// <summary>
    /// Scripts can keep handles for longer than the things behind them live. Four kinds are held
    /// here: a model, an effect, an engine object and a component. A dead handle must stay non-nil
    /// and equal to itself, differ from its neighbour in the list, and be accepted by Exists,
    /// Destroy and the registry lookup without an error.
    /// </summary>
    [Fact]
    public void Scripts_may_hold_models_effects_and_widgets_that_no_longer_exist() => ModelGame.Play(game =>
    {
        game.Arrive("m", "slime");
        game.Run("""
            E = EbonEngine
            held = { m, attach(m, 1), m:GetInstanceObj(), E.GameObject.Create("icon"):Add("UISprite") }
            assert(#held == 4)
            for _, one in ipairs(held) do assert(E.EngineObject.Exists(one)) end
            m:Destroy()
            for i = 3, 4 do E.EngineObject.DestroyNow(held[i]) end
            """);
        // The neighbour's index wraps around: i % 4 + 1 makes 2 of 1 and 1 of 4. Many frames are
        // played so that a handle which is recycled or dropped late would be noticed.
        for (int frame = 0; frame < 1000; frame++)
        {
            game.Run("""
                for i, one in ipairs(held) do
                  assert(one ~= nil and one == held[i] and one ~= held[i % #held + 1])
                  assert(not E.EngineObject.Exists(one))
                  assert(models:GetModelDataByObject(one) == nil)
                  E.EngineObject.Destroy(one)
                end
                """);
            // Collects at frames 199, 399, 599, 799 and 999, so the handles are checked both
            // before and after the script's collector has run.
            if (frame % 200 == 199) game.Run("collectgarbage()");
            game.Step();
        }
    });

    /// <summary>
    /// A model's destruction normally takes with it what hangs below it, which would leave the game
    /// without a picture. The camera may stay attached for the moment, but must still be running
    /// after the next frame.
    /// </summary>
    [Fact]
    public void A_main_camera_below_a_model_outlives_it() => ModelGame.Play(static game =>
    {
        game.Arrive("m", "slime");
        var camera = game.Camera;
        camera.Transform.SetParent(game.Eval<ModelData>("m").GetTransform());
        game.Run("m:Destroy()");
        Assert.NotNull(camera.Transform.Parent);   // the next model may take it over, with its place
        game.Step();
        Assert.True(camera.Running);
    });

    /// <summary>
    /// Separates two refusals. Without a description, CreateModelData returns nil at once and uses
    /// up no id. With a description that does not fit the requested kind, it returns a model with
    /// an id, but building fails with a log line and the success callback stays silent.
    /// </summary>
    [Fact]
    public void Descriptions_that_cannot_be_built_are_refused() => ModelGame.Play(game =>
    {
        // Restarts the counter so that the ids below can be predicted: the first model that is
        // accepted gets 1.
        ModelDataManager.Instance.mIdCount = 0;
        game.WithModels().Run("""
            assert(models:CreateModelData(1, 0, says('no'), nil) == nil)
            m = models:CreateModelData(5, 0, says('no'), looks.slime())
            assert(m:GetId() == 1)
            """);
        game.Step(10);
        Assert.Equal(1, game.Logged("Create MultiSkinObject failed:invalid VisualPropertyInfo sceneKey = 5"));

        // The counter starts again at 1 after the largest int. Id 1 still belongs to m, so the
        // first creation is refused and logged; the next one gets 2.
        ModelDataManager.Instance.mIdCount = int.MaxValue;
        game.Run("assert(create('slime') == nil) assert(create('slime'):GetId() == 2)");
        Assert.Equal(1, game.Logged("A same id model already exist"));
        // A call with the wrong arguments raises a script error. pcall catches it and select(2,
        // ...) picks the message, which must name the method.
        Assert.Contains("invalid arguments to method: ModelDataManager.CreateModelData",
            game.Eval<string>("select(2, pcall(models.CreateModelData, models, 1, 2))"));
        Assert.Empty(game.Heard);
    });

    [Fact]
    public void The_real_object_replaces_the_stand_in_and_keeps_the_requested_state() => ModelGame.Play(game =>
    {
        game.WithModels().Run("m = create('hero', says('success'), 1, true, says('dummy')) m:SetPosition(2, 0, 0)");
        Assert.Equal(["success"], game.StepUntilHeard());
        var model = game.Eval<ModelData>("m");
        var standIn = model.GetTransform()!;
        game.Run("""
            assert(m:IsUsingDummy() and m:GetInstanceObj() == nil)
            assert(m:OpenCircleShadow(true) and m:SetAnimation('run', LOOP, 0, 0))
            m:SetHideObject(true)
            m:ChangeElement(clothes('body', 'hero_robe', 'hero_red'), says('changed'))
            m:UseBackNormalRes(says('real'))
            """);
        Assert.Equal(["real"], game.StepUntilHeard());
        game.Step(2);
        Assert.Empty(game.Heard);
        // The local variable still holds its reference, so this can be true only because the
        // engine's own equality treats a destroyed object as null. Assert.Null would compare the
        // reference and fail.
        Assert.True(standIn == null);
        Assert.Equal(1, game.Logged("Model resources not load complete yet"));
        Assert.Equal(new Vector3(2, 0, 0), model.GetTransform()!.Position);
        Assert.Equal(new Vector3(0, -0.15f, 0), model.GetTransform()!.Find("circleShadow_1")!.LocalPosition);
        Assert.Equal(("run", false), (model.GetInstance().ObjAnimation!.CurrentState().Name, model.Skin().Enabled));
        Assert.Equal(1, ModelDataManager.Instance.LinkCount);
    });

    [Fact]
    public void What_hangs_on_a_stand_in_finds_its_place_on_the_figure() => ModelGame.Play(static game =>
    {
        game.WithModels().Run("""
            m = create('hero', says('stand-in'), 1, true) m:SetPosition(0, 0, 0) m:SmoothDir(730)
            aura = attach(m, 1)
            """);
        game.StepUntilHeard();
        var model = game.Eval<ModelData>("m");
        var windows = GameUIManager.instance!.GameObject;
        Transform name = UITexture.Create(windows).Transform, mark = new GameObject("mark", windows.Transform).Transform;
        foreach (var label in (Transform[])[name, mark]) UIFollowTarget.Create(label, model.GetTransform());
        game.Step(3);
        Assert.Equal(Client.Fx.FxStickMode.TStickMode.Follow, game.Eval<Client.Fx.AttachedFX>("aura").GetStickMode().Mode);
        game.Run("m:UseBackNormalRes(says('real'))");
        game.StepUntilHeard();
        Near(Angles.FromEuler(new(0, 10, 0)), model.GetTransform()!.Rotation);
        // Applying the stored direction again must not add to it: the angle stays at 10 degrees.
        game.Run("m:RefreshDir()");
        Near(Angles.FromEuler(new(0, 10, 0)), model.GetTransform()!.Rotation);
        Assert.Same(model.GetBoneByName("Bip_Prop1"), game.Eval<GameObject>("aura:GetGameobject()").Transform.Parent);

        game.Step(3);
        var before = (name.Position, mark.Position);
        game.Run("m:SetPosition(1, 0, 0)");
        game.Step(2);
        Assert.True(name.Position.X > before.Item1.X && mark.Position.X > before.Item2.X);
    });

    [Theory]
    [InlineData("m:RegisterAnimCallback('attack', says('over'), 1, 1) m:SetAnimation('attack', ONCE, 0, 0)", "stat", 0)]
    [InlineData("m:SetAnimation('attack', ONCE, 0, 0)", "attack", 1)]
    [InlineData("m:SetAnimation('attack', ONCE, 0, 0) m:PauseAnimation()", "attack", 0)]
    public void An_animation_that_a_stand_in_was_told_to_play_is_not_replayed(string order, string clip, float time) => ModelGame.Play(game =>
    {
        game.WithModels().Run("m = create('guard', says('stand-in'), 1, true) m:SetPosition(0, 0, 0)");
        game.StepUntilHeard();
        game.Run(order);
        // Forty frames outlast the attack, so it ends before the figure is even requested.
        game.Step(40);
        game.Run("m:UseBackNormalRes(says('real'))");
        game.StepUntilHeard();
        var state = game.Eval<ModelData>("m").GetInstance().ObjAnimation!.CurrentState();
        Assert.Equal(clip, state.Name);
        // The normalized time can run past 1 after the end of a clip, so it is capped before the
        // comparison.
        Assert.Equal(time, Math.Min(state.NormalizedTime, 1), 0.1);
    });

    [Fact]
    public void A_missing_file_shows_the_stand_in_once_and_the_real_look_can_be_requested_again() => ModelGame.Play(game =>
    {
        string file = ModelGame.FileOf("model/monster/slime_body");
        File.Move(file, file + ".away");
        game.ErrorsFail = false;
        game.WithModels().Run("m = create('slime', says('success'), 1, false, says('dummy'))");
        Assert.Equal(["dummy"], game.StepUntilHeard());
        var standIn = game.Eval<Transform>("m:GetTransform()");
        game.Step(20);
        Assert.Empty(game.Heard);
        Assert.True(game.Eval<bool>("m:IsUsingDummy()") && standIn != null);
        Assert.Same(standIn, game.Eval<Transform>("m:GetTransform()"));

        // The file has to be back before the request, since this request is what triggers the new
        // load.
        File.Move(file + ".away", file);
        game.Run("m:UseBackNormalRes(says('real'))");
        Assert.Equal(["real", "success"], game.StepUntilHeard(2));
    });

    /// <summary>
    /// Emptying the material names makes a description that throws while it is applied. The
    /// exception must end that change alone: if the model still counted as busy, the hat that is
    /// ordered right after it would be refused.
    /// </summary>
    [Fact]
    public void A_part_change_that_throws_blocks_no_other() => ModelGame.Play(game =>
    {
        game.Arrive("m", "hero");
        game.Run("m:ChangeElement(clothes('legs', 'hero_legs', 'hero_red'), says('legs')) torn = clothes('hat', 'hero_hat', 'hero_red')");
        game.StepUntilHeard();
        ((List<string>)game.Eval<VisualPropertyInfo>("torn").materialName).Clear();
        game.Run("m:ChangeElement(torn, says('torn')) m:ChangeElement(clothes('hat', 'hero_hat', 'hero_red'), says('hat'))");
        Assert.Equal(["hat"], game.StepUntilHeard());
        Assert.Equal(1, game.Logged("Error: ModelData ChangeElement failed"));
    });

    /// <summary>
    /// The animation callback runs while the registry goes through its models. Changes to the
    /// registry wait until that pass is over: the destroyed model is still found by its id, the new
    /// one is not yet, and the destroyed model's handle already refuses calls. A second callback
    /// for the same clip takes the place of the first, so 'never' is not heard.
    /// </summary>
    [Fact]
    public void Models_created_and_destroyed_inside_the_frame_pass_join_and_leave_after_it() => ModelGame.Play(game =>
    {
        game.Arrive("a", "hero");
        game.Run("""
            local id = a:GetId()
            a:RegisterAnimCallback('stat', says('never'), 1, 0)
            a:RegisterAnimCallback('stat', function()
              a:Destroy()
              b = create('hero', says('b'))
              hear(models:GetModelData(id) ~= nil, models:GetModelData(b:GetId()) ~= nil, (pcall(a.GetId, a)))
            end, 1, 0)
            """);
        Assert.Equal(["true,false,false", "b"], game.StepUntilHeard(2));
        Assert.Equal(1, game.Eval<int>("models:GetModelDataCount()"));
    });

    /// <summary>
    /// Destroying the model from its own callback returns the ModelData to the pool, and the
    /// creation that follows takes the same instance. Its state must be reset in time, or the new
    /// callback would be lost.
    /// </summary>
    [Fact]
    public void A_success_callback_may_destroy_its_model_and_get_it_again_from_the_pool() => ModelGame.Play(game =>
    {
        game.WithModels().Run("a = create('slime', function() a:Destroy() b = create('slime', says('b')) end)");
        // Read before any frame is played, because the callback destroys this model as soon as the
        // look arrives.
        var first = game.Eval<ModelData>("a");
        Assert.Equal(["b"], game.StepUntilHeard());
        Assert.Same(first, game.Eval<ModelData>("b"));
    });

    /// <summary>
    /// The null in the effect list makes the step of the first model throw. The second model must
    /// still finish its turn to 15 degrees in the same frame, and the registry must still be able
    /// to remove it.
    /// </summary>
    [Fact]
    public void A_model_whose_step_throws_stops_no_other() => ModelGame.Play(game =>
    {
        var broken = game.Arrive("a", "slime");
        var sound = game.Arrive("b", "slime");
        ((List<Client.Fx.AttachedFX>)broken.GetStaticFxList()).Add(null!);
        game.Run("b:SmoothDir(15)");
        game.ErrorsOf(() => game.Step());
        ((List<Client.Fx.AttachedFX>)broken.GetStaticFxList()).Clear();
        Assert.Equal(1, game.Logged("ModelData Update failed"));
        Assert.Equal(15, sound.GetTransform()!.EulerAngles.Y, 0.01f);
        Assert.True(game.Eval<bool>("models:RemoveModelData(b:GetId())"));
    });

    /// <summary>
    /// Goes through three failures and then a chain. The empty part is rejected at once, the
    /// missing hat keeps the model busy while it loads, and the third request is refused because of
    /// that. Once the load has failed, the model is free again and its mesh is unchanged.
    /// </summary>
    [Fact]
    public void Part_changes_can_be_chained_and_a_failed_one_blocks_no_other() => ModelGame.Play(game =>
    {
        var model = game.Arrive("m", "hero");
        int vertices = model.Skin().SharedMesh!.VertexCount;
        game.ErrorsFail = false;
        game.Run("""
            m:ChangeElement(clothes('hat', '', ''), says('invalid'))
            m:ChangeElement(clothes('hat', 'no_such_hat', 'hero_red'), says('missing'))
            m:ChangeElement(clothes('hat', 'hero_hat', 'hero_red'), says('too early'))
            """);
        Assert.Equal((1, 1), (game.Logged("ChangeElement failed:invalid VisualPropertyInfo"), game.Logged("The previous changeElement not finish yet")));
        game.StepUntil(() => game.Logged("Batch Invalid:Batch name = ChangeElementSpawn") > 0);
        game.Step(10);
        Assert.Equal(vertices, model.Skin().SharedMesh!.VertexCount);

        game.Run("""
            m:ChangeMaterialAlpha(0.5)
            m:ChangeElement(clothes('hat', 'hero_hat', 'hero_red'), function()
              hear('hat')
              m:ChangeElement(clothes('body', 'hero_robe', 'hero_red'), says('robe'))
            end)
            """);
        // The robe is ordered inside the hat's callback, which works because a change counts as
        // finished before its callback is called.
        Assert.Equal(["hat", "robe"], game.StepUntilHeard(2));
        var (go, mesh) = (model.GetInstanceObj()!, model.Skin().SharedMesh!);
        Assert.True(mesh.VertexCount > vertices && game.Eval<bool>("m:HaveChangedFashion()"));
        // The alpha was set before the clothes changed, so the materials that came with the new
        // parts must have it too.
        Assert.All(model.Skin().SharedMaterials, static material => Assert.Equal(0.5f, material.OrNull()?.Color.A));
        game.Run("m:Destroy()");
        game.Step();
        // A model with changed clothes has a mesh of its own. Object and mesh must both be gone a
        // frame after Destroy, or each dressed model would leave a mesh behind.
        Assert.True(go == null && mesh == null);
    });

    /// <summary>
    /// Changes without a callback queue up, and one with a callback may join them at the end. After
    /// that the model counts as busy until the callback has been called, so the last request is
    /// refused. The second case puts a failing change in front, which must not hold up the rest.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("m:ChangeElement(clothes('hat', 'no_such_hat', 'hero_red'), nil)")]
    public void Part_changes_without_a_callback_take_effect_in_turn(string failing) => ModelGame.Play(game =>
    {
        var (model, other) = (game.Arrive("m", "hero"), game.Arrive("other", "hero"));
        int vertices = other.Skin().SharedMesh!.VertexCount;
        game.ErrorsFail = false;
        game.Run($"""
            {failing}
            m:ChangeElement(clothes('hat', 'hero_hat', 'hero_red'), nil)
            m:ChangeElement(clothes('legs', '', 'hero_red'), nil)
            m:ChangeElement(clothes('body', 'hero_hat', 'hero_skin'), nil)
            m:ChangeElement(clothes('body', 'hero_robe', 'hero_red', 'hero_bone'), says('dressed'))
            m:ChangeElement(clothes('hat', '', 'hero_skin'), says('refused'))
            """);
        Assert.Equal(["dressed"], game.StepUntilHeard());
        game.Step(10);
        // The other hero shares the original mesh; its vertex count shows that the changes were
        // not made to the shared one.
        Assert.Equal((vertices, 1), (other.Skin().SharedMesh!.VertexCount, game.Logged("The previous changeElement not finish yet")));

        var next = game.Arrive("next", "hero");
        // Orders the end result in one go for comparison. The body appears once, as the robe,
        // because the later of the two body changes wins.
        game.Run("next:ChangeElement(look({ { 'hat', 'hero_hat', 'hero_red' }, { 'legs', '', 'hero_red' }, { 'body', 'hero_robe', 'hero_red' } }), says('next'))");
        Assert.Equal(["next"], game.StepUntilHeard());
        Assert.Equal(next.Skin().SharedMesh!.VertexCount, model.Skin().SharedMesh!.VertexCount);
        Assert.Equal(next.Skin().SharedMaterials, model.Skin().SharedMaterials);
    });

    /// <summary>
    /// The fourth argument of clothes brings a new skeleton, so the rider's whole object is
    /// replaced. What hangs on the old bones has to move to the bones of the same name first, or it
    /// would be destroyed with them, and the rider itself must return to the horse's 'Ride' bone.
    /// </summary>
    [Fact]
    public void A_rider_that_gets_a_new_skeleton_stays_in_the_saddle_and_its_wings_survive() => ModelGame.Play(game =>
    {
        var (rider, horse, wing) = (game.Arrive("m", "hero"), game.Arrive("horse", "horse"), game.Arrive("wing", "wing"));
        var pet = game.Arrive("pet", "slime");
        var old = rider.GetInstanceObj();
        game.Run("""
            m:OpenCircleShadow(true)
            assert(m:BindMount(horse, Vector3.zero) and wing:BindModel(onBone('wing'), m) and m:AttachObject(onBone('pf'), pet:GetInstanceObj()))
            m:ChangeElement(clothes('body', 'hero_robe', 'hero_red', 'hero_bone'), says('changed'))
            """);
        game.StepUntilHeard();
        game.Step();
        Assert.True(old == null);
        Assert.Equal(["wing", "pf"], ((ModelData[])[wing, pet]).Select(static guest => guest.GetTransform()?.Parent?.Name));
        Assert.All([wing, pet], guest => Assert.True(guest.GetTransform()!.IsChildOf(rider.GetTransform()!)));
        Assert.Same(horse.GetBoneByName("Ride"), rider.GetTransform()!.Parent);
        // The exact list of children shows that the shadow moved over once and that no remains of
        // the old skeleton are attached.
        Assert.Equal(["hips", "circleShadow_1"], rider.GetTransform()!.Children.Select(static child => child.Name));
        Near(Quaternion.Identity, horse.GetTransform()!.Rotation);
    });

    /// <summary>
    /// The result is an engine array, which the script reads from 0 to Length - 1, unlike its own
    /// tables, which start at 1.
    /// </summary>
    [Fact]
    public void Picking_finds_the_models_under_a_screen_point_except_on_excluded_layers() => ModelGame.Play(game =>
    {
        game.WithModels().Run("""
            create('hero', says(1), 11):SetPosition(1, -1.2, 0)
            create('guard', says(2), 12):SetPosition(1.5, -1.8, -2)   -- behind him
            function pick(x, layers)
              local keys, found = models:GetHitEntitysByScreenPos(x, 77, 0, layers), {}
              for i = 0, keys.Length - 1 do found[#found + 1] = keys[i] end
              return table.concat(found, ' ')
            end
            """);
        game.StepUntilHeard(2);
        // At x = 309 both figures are hit. Excluding the hero's layer leaves the guard, key 12,
        // and at x = 171 there is nobody. The doubled braces stand for single ones in the
        // interpolated string.
        Assert.Equal(["11 12", "12", ""], game.Run($"return pick(309, {{}}), pick(309, {{ {Layers.Find("Player")} }}), pick(171, {{}})"));
    });

    /// <summary>
    /// A value that is not a number is logged once and the defaults remain, 2 for the main role and
    /// 1 for a weapon. Starting the scripts reads the table again, so the 4 for monsters reaches a
    /// slime's renderer.
    /// </summary>
    [Fact]
    public void Skin_quality_comes_from_the_scripts_table_or_from_defaults() => ModelGame.Play(game =>
    {
        var registry = ModelDataManager.Instance;
        game.Run("SkinQualityConfig = { NPC = 'many' }");
        registry.ReadModelDataSkinQuality();
        Assert.Equal((1, 2, 1),
            (game.Logged(" ReadModelDataSkinQuality error , "), registry.GetSkinQuality(EntityType.MainRole), registry.GetSkinQuality(EntityType.Weapon)));
        game.Run("SkinQualityConfig = { Monster = 4 }");
        Client.Start.yClientProxy.StartLua();
        Assert.Equal(4, game.Arrive("m", "slime").Skin().Quality);
    });

    /// <summary>
    /// The shop is opened twice but logged once, as the option is switched on between the two
    /// calls.
    /// </summary>
    [Fact]
    public void The_log_can_show_which_script_creates_a_model() => ModelGame.Play(game =>
    {
        game.WithModels().Run("""
            function openShop() m = create('chest', says('open')) end
            openShop()
            ModelDataManager.PrintCreateDeleteStack = true
            openShop()
            """);
        Assert.Equal(1, game.Logged("in function 'openShop'"));
    });

    /// <summary>
    /// Names outside the supported set give nil, even those of existing types, and adding a
    /// component twice returns the first one.
    /// </summary>
    [Fact]
    public void Components_are_added_by_name() => ModelGame.Play(game =>
    {
        var model = game.Arrive("m", "chest");
        game.Run("""
            assert(m:AddComponent('System.Diagnostics.Process', false) == nil and m:AddComponent('MeshHolder', false) == nil)
            m:SetRotate(Vector3.New(1, 0, 0), 60, 0)
            turner = m:AddComponent('ModelRotateHelp', false)
            assert(m:AddComponent('ModelRotateHelp', false) == turner)
            turner:SetRotateSpeed(-5)
            m:AddComponent('Rigidbody', false)
            m:ChangeToNormalWorld()
            """);
        game.Step(4);
        game.Run("turner:EnableRotate(false)");
        game.Step(4);
        // The helper turns by -5 degrees a frame: four frames make -20, and the four after
        // EnableRotate(false) add nothing. The tilt of 60 degrees about x is kept.
        Near(Angles.FromEuler(new(60, -20, 0)), model.GetTransform()!.Rotation);
        Assert.True(model.GetInstanceObj()!.Get<Rigidbody>() is { IsKinematic: true, UseGravity: false });
    });

    [Fact]
    public void Scripts_set_the_options_that_all_models_share() => ModelGame.Play(static game =>
    {
        game.Run("ModelData.AdjustAngleFor2D = 30 ModelDataManager.PrintCreateDeleteStack = true");
        Assert.Equal((30, true), (ModelData.AdjustAngleFor2D, ModelDataManager.PrintCreateDeleteStack));
    });
}
