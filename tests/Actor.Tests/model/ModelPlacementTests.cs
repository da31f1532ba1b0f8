/*
 * Checks where models stand, how they turn and how large they are, alone, as riders on mounts or
 * hung on bones. Scripts give the orders under the names passed to Arrive, and the results are
 * read from the engine's transforms. Positions and scales are read right after the script, whereas
 * smooth turns need steps, and new skeletons and effects arrive later and are awaited with
 * StepUntilHeard. Several tests go on with the state that earlier orders left, so the order of
 * their lines matters. The last test uses an Instance directly, without scripts or models.
 */
using System.Numerics;
using Client.Instances;
using EbonEngine;
using static Actor.Tests.ModelSteps;

namespace Actor.Tests;

public class ModelPlacementTests
{
    [Fact]
    public void A_model_is_invisible_until_it_gets_a_position_and_only_one_operation_flips_z() => ModelGame.Play(game =>
    {
        game.WithModels().Run("unplaced = create('slime', says(1)) m = create('slime', says(2)) m:SetPosition(0, 0, 0)");
        game.StepUntilHeard(2);
        // A model that has loaded but has no position waits at the parking place, while one placed
        // before it has loaded appears where it was told to.
        Assert.Equal([ModelHierarchyManager.ParkingPlace, Vector3.Zero], game.Run("return unplaced:GetTransform().Position, m:GetTransform().Position"));
        game.Run("m:SetPosition(1, 2, 3) m:SetPositionByDistance(Vector3.New(1, 1, 1)) m:SetScale(0) unplaced:SetLocalPosition(4, 5, 6)");
        // SetPosition turns z 3 into -3, and the distance is then added as it is: -3 + 1 = -2.
        // GetPosition returns the engine's value, the local position keeps its sign, and a scale
        // of 0 leaves the size at one.
        Assert.Equal([new Vector3(2, 3, -2), new Vector3(2, 3, -2), Vector3.One, new Vector3(4, 5, 6)],
            game.Run("return m:GetPosition(), m:GetTransform().Position, m:GetTransform().LocalScale, unplaced:GetTransform().LocalPosition"));
    });

    [Fact]
    public void A_model_turns_the_short_way_by_a_fixed_angle_per_frame() => ModelGame.Play(game =>
    {
        // The usual turn is 15 degrees per frame: from 350 to 10 it passes 5 and then stops at 10
        // without overshooting. At 100 per frame, the half turn from 10 to 190 goes downwards
        // through 270. A vector that points straight up has no heading and changes nothing, and
        // ImmediateDir cancels the smooth turn ordered just before it.
        var own = game.Arrive("m", "slime").GetTransform()!;
        (string Order, float[] Headings)[] cases =
        [
            ("m:SmoothDir(350)", [350]),
            ("m:SmoothDir(10)", [5, 10, 10]),
            ("m:SetSmoothRotateSpeed(100) m:SmoothDir(190)", [270, 190]),
            ("m:SmoothDir(Vector3.New(1, 0, 0))", [180]),
            ("m:SmoothDir(Vector3.New(0, 1, 0))", [180]),
            ("m:SmoothDir(0) m:ImmediateDir(Vector3.New(0, 0, 1))", [90, 90]),
        ];
        // All orders go to one model, so each case starts from the last heading of the one before,
        // and the speed of 100 stays in force.
        foreach (var (order, headings) in cases)
        {
            game.Run(order);
            foreach (float heading in headings)
            {
                game.Step();
                Near(Angles.FromEuler(new(0, heading, 0)), own.Rotation);
            }
        }
    });

    [Theory]
    [InlineData("m:SetLocalRotate(Vector3.New(60, 0, 0))")]
    [InlineData("m:SetRotateByEuler(Vector3.New(60, 0, 0))")]
    [InlineData("m:GetTransform().EulerAngles = Vector3.New(60, 0, 0)")]
    [InlineData("m:GetTransform().EulerAngles = Vector3.zero m:SetRotate(Vector3.right, 60, 0)")]
    public void A_model_whose_angles_a_script_has_set_gets_its_heading_back_once(string set) => ModelGame.Play(game =>
    {
        var own = game.Arrive("m", "slime").GetTransform()!;
        // RefreshDir applies the heading without waiting for a frame.
        game.Run("m:ImmediateDir(Vector3.New(0, 0, 1)) m:RefreshDir()");
        Near(Angles.FromEuler(new(0, 90, 0)), own.Rotation);
        // The second refresh must add nothing. Applying the heading again would turn the model by
        // 180 degrees instead of 90 within its tilt.
        game.Run($"{set} m:RefreshDir() m:RefreshDir()");
        Near(Angles.About(Vector3.UnitX, 60) * Angles.About(Vector3.UnitY, 90), own.Rotation);
    });

    [Fact]
    public void The_wanted_angles_look_ahead_without_turning_the_model() => ModelGame.Play(game =>
    {
        var own = game.Arrive("m", "slime").GetTransform()!;
        game.Run("m:SetRotate(Vector3.New(1, 0, 0), 60, 0) m:SmoothDir(100)");
        // Read before any frame has passed: the wanted angles hold tilt and heading, the other
        // getter only the heading of 100, and the model itself still has only its tilt.
        var wanted = game.Eval<Vector3>("m:GetWantedEulerAngle()");
        Near(Angles.FromEuler(new(0, 100, 0)), Angles.FromEuler(game.Eval<Vector3>("m:GetWantedEulerAngleWithoutAdjustAngle()")));
        Near(Angles.FromEuler(new(60, 0, 0)), own.Rotation);
        // Seven frames of 15 degrees make 105, enough for the turn of 100; six would make only 90.
        game.Step(7);
        Near(Angles.FromEuler(wanted), own.Rotation);
    });

    [Fact]
    public void A_rider_moves_and_turns_its_mount_and_dismounts_tilted() => ModelGame.Play(game =>
    {
        var (rider, horse) = (game.Arrive("m", "hero"), game.Arrive("horse", "horse"));
        // Both orders go to the rider but act on the mount, since a rider's own place is fixed by
        // the bone and the offset.
        game.Run("assert(m:BindMount(horse, Vector3.New(0, 0.5, 0))) m:SetPosition(3, 0, 4) m:SmoothDir(15)");
        game.Step();
        var own = rider.GetTransform()!;
        Assert.Equal((horse.GetBoneByName("Ride"), new Vector3(0, 0.5f, 0), Layers.Find("Player")),
            (own.Parent, own.LocalPosition, horse.GetInstance().GetLayer()));
        Assert.Equal(new Vector3(3, 0, -4), horse.GetTransform()!.Position);
        Assert.Same(horse.GetInstanceObj(), rider.GetRootObj());

        game.Run("horse:SetFlyMountModel(true) m:SmoothDir(30)");
        game.Step();
        // On a flying mount the rider turns alone: the horse keeps the 15 degrees from before,
        // although the rider was sent to 30.
        Near(Angles.FromEuler(new(0, 15, 0)), horse.GetTransform()!.Rotation);

        // Binding to a missing bone fails, and it also takes the rider off his present mount. He
        // is then back under the common root at the mount's place, with his own size despite the
        // mount's scale of 2, and he keeps his tilt along with his heading of 30.
        game.Run("horse:SetScale(2) assert(not m:BindMount(horse, Vector3.zero, 'Tail'))");
        Near(Vector3.One, own.LossyScale);
        Assert.Equal(1, game.Logged("BindMount : Can't Find bone socket, boneName = Tail"));
        Assert.Equal(("ModelInstanceRoot", new Vector3(3, 0, -4)), (own.Parent!.Name, own.Position));
        Near(Angles.About(Vector3.UnitX, 60) * Angles.About(Vector3.UnitY, 30), own.Rotation);
    });

    /// <summary>The heading that the stand-in was given is neither measured with the figure nor left to the next user of its object.</summary>
    [Fact]
    public void A_figure_that_arrives_turned_has_the_usual_collider_and_leaves_a_straight_object() => ModelGame.Play(static game =>
    {
        // The reference size, measured on a figure that was never turned. Destroying it without
        // pooling keeps its object from being used again below.
        var size = game.Arrive("m", "lantern").GetInstance().Boxcollider!.Size;
        game.Run("m:Destroy(false)");
        var late = game.Arrive("m", "lantern", asStandIn: true);
        game.Run("m:SmoothDir(45)");
        game.Step(5);
        game.Run("m:UseBackNormalRes(says('real'))");
        game.StepUntilHeard();
        Near(size, late.GetInstance().Boxcollider!.Size);
        var used = late.GetInstanceObj();
        // This time the object goes to the pool, and the next model must get that same object with
        // no rotation left on it.
        game.Run("m:Destroy()");
        var next = game.Arrive("next", "lantern");
        Assert.Same(used, next.GetInstanceObj());
        Near(Quaternion.Identity, next.GetTransform()!.Rotation);
    });

    [Fact]
    public void A_mount_knows_the_heading_that_its_rider_has_given_it() => ModelGame.Play(static game =>
    {
        game.Arrive("m", "hero");
        var horse = game.Arrive("horse", "horse").GetTransform()!;
        game.Run("m:BindMount(horse, Vector3.zero) m:SmoothDir(90)");
        game.Step(10);
        // The horse's next turn has to start from the 90 degrees that the rider gave it, not from
        // the heading it had before it was mounted.
        game.Run("m:UnBindMount() horse:SmoothDir(30)");
        game.Step(10);
        Near(Angles.FromEuler(new(0, 30, 0)), horse.Rotation);
    });

    [Theory]
    [InlineData("horse:SmoothDir(170) m:BindMount(horse, Vector3.zero)", 0)]
    [InlineData("m:BindMount(horse, Vector3.zero) horse:SmoothDir(170)", 170)]
    public void A_rider_turns_a_mount_that_has_turned_by_itself(string turn, float heading) => ModelGame.Play(game =>
    {
        game.Arrive("m", "hero");
        var horse = game.Arrive("horse", "horse").GetTransform()!;
        game.Run(turn);
        // Twenty frames of 15 degrees cover 300, more than any short way round, so the turn is
        // over. A turn ordered before mounting is dropped in favour of the rider's heading of 0;
        // one ordered afterwards is carried out.
        game.Step(20);
        Near(Angles.FromEuler(new(0, heading, 0)), horse.Rotation);
        game.Run("m:SmoothDir(90)");
        game.Step(20);
        Near(Angles.FromEuler(new(0, 90, 0)), horse.Rotation);
        game.Run("horse:SmoothDir(250)");
        // Three frames leave the horse in the middle of its turn from 90 to 250. The rider's order
        // must replace the rest of that turn, not wait for it or add to it.
        game.Step(3);
        game.Run("m:SmoothDir(60)");
        game.Step(20);
        Near(Angles.FromEuler(new(0, 60, 0)), horse.Rotation);
    });

    /// <summary>He turns by himself, and with the mount when he turns at once.</summary>
    [Theory]
    [InlineData("m:SmoothDir(90)", "m:ImmediateDir(Vector3.New(1, 0, 0))", 180)]
    [InlineData("m:SmoothDir(90)", "m:RefreshDir()", 90)]
    [InlineData("m:SmoothDir(90)", "m:ChangeElement(clothes('body', 'hero_robe', 'hero_red', 'hero_bone'), says('changed'))", 90)]
    [InlineData("horse:SmoothDir(30)", "m:SmoothDir(90)", 90)]
    [InlineData("m:SmoothDir(90)", "horse:SmoothDir(30)", 120)]
    public void A_rider_on_a_flying_mount_and_the_mount_look_where_they_are_told_to(string first, string second, float heading) => ModelGame.Play(game =>
    {
        var rider = game.Arrive("m", "hero");
        var horse = game.Arrive("horse", "horse").GetTransform()!;
        // Riders sit at a right angle to the bone, whose stored rotation is rounded.
        game.Run($"horse:GetBoneByName('Ride').LocalRotation = Quaternion.New(-0.7071, 0, 0, 0.7071) horse:SetFlyMountModel(true) m:BindMount(horse, Vector3.zero) {first}");
        game.Step(20);
        game.Run(second);
        game.Step(20);
        // A rider's own order sets his heading in the world, so 30 for the horse and then 90 for
        // him gives 90. A later turn of the mount carries him along: 90 + 30 = 120.
        LooksTo(heading);
        game.Run("m:SmoothDir(200)");
        game.Step(20);
        LooksTo(200);
        // Once it is free, the horse must reach its own 45 degrees whatever the rider was told
        // before.
        game.Run("m:UnBindMount() horse:SmoothDir(45)");
        game.Step(20);
        Near(Angles.FromEuler(new(0, 45, 0)), horse.Rotation);

        void LooksTo(float angle) => Near(Angles.FromEuler(new(0, angle, 0)), rider.GetTransform()!.Rotation);
    });

    [Fact]
    public void Hidden_models_are_not_touched_and_wings_never() => ModelGame.Play(static game =>
    {
        game.Arrive("pet", "guard");
        game.Run("function touched() return #models:GetHitEntitysByScreenPos(240, 130, 0, {}) end");
        game.Step();
        // The control for the zeros below: it shows that the point on the screen does hit this
        // figure.
        Assert.Equal(1, game.Eval<int>("touched()"));
        game.Run("pet:SetHideObject(true)");
        Assert.Equal(0, game.Eval<int>("touched()"));
        // The look stays the same and only its kind becomes that of a wing, so the figure still
        // covers the point and the kind alone keeps it from being touched.
        game.Run("pet:Destroy() kinds.guard = kinds.wing");
        game.Arrive("wing", "guard");
        game.Step();
        Assert.Equal(0, game.Eval<int>("touched()"));
    });

    [Fact]
    public void A_rider_keeps_his_own_size_and_grows_with_his_mount() => ModelGame.Play(game =>
    {
        var rider = game.Arrive("m", "hero");
        game.Arrive("horse", "horse");
        game.Run("horse:SetScale(2) m:BindMount(horse, Vector3.zero)");
        // Mounting does not change the rider's size, although the horse already has scale 2. The
        // mount's scale at that moment becomes the measure for later growth.
        Near(Vector3.One, rider.GetTransform()!.LossyScale);
        game.Run("horse:SetScale(4)");
        // From 2 to 4 the horse has doubled since mounting, so the rider doubles too.
        Near(new Vector3(2), rider.GetTransform()!.LossyScale);
        game.Run("m:ChangeElement(clothes('body', 'hero_robe', 'hero_red', 'hero_bone'), says('changed'))");
        game.StepUntilHeard();
        Near(new Vector3(2), rider.GetTransform()!.LossyScale);
        game.Run("m:SetScale(1.5)");
        // His own 1.5 times the mount's growth of 4 / 2 gives 3. Without the mount, only the 1.5
        // remains.
        Near(new Vector3(3), rider.GetTransform()!.LossyScale);
        game.Run("m:UnBindMount()");
        Near(new Vector3(1.5f), rider.GetTransform()!.LossyScale);
        // A mount of scale zero offers nothing to divide by. The rider must still come out with
        // his own finite size once the horse gets a real scale.
        game.Run("horse:GetTransform().LocalScale = Vector3.zero m:BindMount(horse, Vector3.zero) horse:SetScale(1)");
        Near(new Vector3(1.5f), rider.GetTransform()!.LossyScale);
    });

    [Fact]
    public void A_mount_that_the_script_has_moved_stays_there_when_its_rider_gets_a_new_skeleton() => ModelGame.Play(static game =>
    {
        game.Arrive("m", "hero");
        var mount = game.Arrive("horse", "horse").GetTransform()!;
        // The position is given to the horse itself, after mounting. When the rider's skeleton is
        // replaced, the mount must not be put back to where the rider last knew it.
        game.Run("""
            m:BindMount(horse, Vector3.zero) horse:SetPosition(8, 0, 1)
            m:ChangeElement(clothes('body', 'hero_robe', 'hero_red', 'hero_bone'), says('changed'))
            """);
        game.StepUntilHeard();
        Near(new(8, 0, -1), mount.Position);
    });

    [Theory]
    [InlineData("m:BindModel(onBone 'Ride', horse) m:SetPosition(5, 0, 1) horse:SmoothDir(30)")]
    [InlineData("horse:SetFlyMountModel(true) m:BindMount(horse, Vector3.zero)")]
    public void A_model_on_another_one_stays_as_it_was_when_it_gets_a_new_skeleton(string bind) => ModelGame.Play(game =>
    {
        var model = game.Arrive("m", "hero");
        game.Arrive("horse", "horse");
        game.Run($"{bind} m:SmoothDir(100)");
        // Lets both turns end first, so that the place and rotation noted next can change only
        // through the new skeleton.
        game.Step(20);
        var (place, rotation) = (model.GetTransform()!.Position, model.GetTransform()!.Rotation);
        game.Run("m:ChangeElement(clothes('body', 'hero_robe', 'hero_red', 'hero_bone'), says('changed'))");
        game.StepUntilHeard();
        Near(place, model.GetTransform()!.Position);
        Near(rotation, model.GetTransform()!.Rotation);
    });

    [Fact]
    public void A_mount_that_would_form_a_cycle_is_refused() => ModelGame.Play(game =>
    {
        foreach (string name in (string[])["a", "b", "c"]) game.Arrive(name, "hero");
        // With a on b and b on c, mounting c on a or on itself, or hanging a on c, would close a
        // ring. Each of the three attempts returns false and logs once. The position given to a
        // passes through b to c, the lowest mount.
        game.Run("""
            assert(a:BindMount(b, Vector3.zero) and b:BindMount(c, Vector3.zero))
            assert(not c:BindMount(a, Vector3.zero) and not c:BindMount(c, Vector3.zero) and not c:BindModel(onBone('wing'), a))
            a:SetPosition(1, 0, 0)
            assert(c:GetPosition().x == 1)
            """);
        Assert.Equal(3, game.Logged("the model would carry itself"));
    });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Attached_models_outlive_their_host_and_do_not_move_the_next_user_of_its_object(bool pooled) => ModelGame.Play(game =>
    {
        game.Arrive("host", "hero");
        // One guest for each way of attaching: as a rider, as a model on a bone, and as a bare
        // object.
        var guests = new[] { game.Arrive("rider", "slime"), game.Arrive("wing", "wing"), game.Arrive("held", "chest") };
        // The flag is written out by hand because C# would format it as "True", which is not a
        // boolean in the script.
        game.Run($"""
            assert(rider:BindMount(host, Vector3.zero) and wing:BindModel(onBone('wing'), host))
            assert(host:AttachObject(onBone('Bip_Prop1'), held:GetInstanceObj()))
            host:Destroy({(pooled ? "true" : "false")})
            """);
        var successor = game.Arrive("next", "hero");
        // A rider still tied to his old mount would move the host's object here, and with it the
        // successor that may be using it.
        game.Run("rider:SetPosition(5, 0, 0)");
        Assert.Equal(Vector3.Zero, successor.GetTransform()!.Position);
        Assert.All(guests, static guest => Assert.Equal("ModelInstanceRoot", guest.GetTransform()?.Parent?.Name));
    });

    [Fact]
    public void The_bones_of_what_hangs_on_a_model_are_not_its_own() => ModelGame.Play(static game =>
    {
        game.Arrive("m", "horse");
        game.Arrive("hero", "hero");
        // The hero is hung on the horse through the transform alone, with no binding. The search
        // for bones must still stop at another model's object, and at an effect's object too.
        game.Run("hero:GetTransform():SetParent(m:GetTransform(), false) aura = attach(hero, 1, says 'aura')");
        game.StepUntilHeard();
        game.Run("assert(hero:GetBoneByName 'Bip_Prop1' and not m:GetBoneByName 'Bip_Prop1' and not hero:GetBoneByName(aura:GetGameobject().Name))");
    });

    [Fact]
    public void A_part_that_a_script_links_to_its_model_stays_a_part_and_a_rider_without_a_link_lends_no_bones() => ModelGame.Play(static game =>
    {
        var (model, rider) = (game.Arrive("m", "hero"), game.Arrive("rider", "hero"));
        // The rider has the same bone names as his mount and is found earlier in the hierarchy.
        // With his link removed, a search by name could take his bones for the new hat, which the
        // check on the skin's bones rules out.
        game.Run("""
            rider:BindMount(m, Vector3.zero)   -- "Ride" comes before nearly all bones
            head = m:GetBoneByName('head').GameObject
            models:LinkGameObject2Model(head, m:GetId())
            models:UnLinkGameObject2Model(rider:GetInstanceObj())
            assert(models:GetModelDataByObject(head) == m)
            m:ChangeElement(clothes('hat', 'hero_hat', 'hero_red'), says('hat'))
            """);
        game.StepUntilHeard();
        Assert.Contains(game.Eval<GameObject>("head").Transform, model.Skin().Bones);
        Assert.All(model.Skin().Bones, bone => Assert.False(bone!.IsChildOf(rider.GetTransform()!)));
        game.Run("m:Destroy()");
        game.Step(2);
        // The linked head goes with its model, while the rider who sat on it keeps his object.
        Assert.True(game.Eval<GameObject>("head") == null && rider.GetInstanceObj() != null);
    });

    [Fact]
    public void A_part_of_a_pooled_object_can_be_linked_to_the_next_model() => ModelGame.Play(static game =>
    {
        var go = game.Arrive("m", "slime").GetInstanceObj();
        // Run twice, on the same pooled object. The script variable "part" keeps the child between
        // the runs, so the check in between can ask whether the old link has gone.
        const string Link = "part = m:GetTransform().Children[0].GameObject models:LinkGameObject2Model(part, m:GetId())";
        game.Run(Link + " m:Destroy()");
        Assert.Same(go, game.Arrive("m", "slime").GetInstanceObj());
        Assert.True(game.Eval<bool>("models:GetModelDataByObject(part) == nil"));
        game.Run(Link + " assert(models:GetModelDataByObject(part) == m)");
    });

    [Fact]
    public void Riders_weapons_and_effects_find_a_socket_that_a_script_has_added_and_stay_there_on_a_new_skeleton() => ModelGame.Play(static game =>
    {
        var model = game.Arrive("m", "hero");
        game.Arrive("rider", "slime");
        game.Arrive("sword", "lantern");
        // The first search for the socket fails before it exists. That miss must not be
        // remembered, or the later search and all three attachments would fail.
        game.Run("""
            assert(not m:GetBoneByName 'socket')
            local socket = EbonEngine.GameObject.Create('socket').Transform
            socket:SetParent(m:GetBoneByName('handL'), false)
            assert(m:GetBoneByName 'socket' == socket)
            assert(rider:BindMount(m, Vector3.zero, 'socket') and sword:BindModel(onBone('socket'), m))
            local info = AttachFxBuildInfo.New()
            info.PSName, info.FxType, info.SucCallBack = 'spark', 1, says 'aura'
            info.StickMode:Set(1, 'socket', Vector3.zero)
            aura = m:AttachFx(info)
            """);
        // The effect must have arrived before the skeleton is changed, or it would not be among
        // the things that have to move over.
        game.StepUntilHeard();
        game.Run("m:ChangeElement(clothes('body', 'hero_robe', 'hero_red', 'hero_bone'), says('changed'))");
        game.StepUntilHeard();
        game.Step(2);
        // The socket belongs to no figure's skeleton, so it has to be carried over to the same
        // hand, together with all that hangs on it.
        Assert.Equal("handL", model.GetBoneByName("socket")!.Parent!.Name);
        foreach (string thing in (string[])["rider:GetInstanceObj()", "sword:GetInstanceObj()", "aura:GetGameobject()"])
            Assert.Same(model.GetBoneByName("socket"), game.Eval<GameObject>(thing).Transform.Parent);
    });

    [Fact]
    public void An_instance_replaces_its_object_in_place_and_finds_components_of_inactive_objects() => ModelGame.Play(game =>
    {
        var (parent, old, plain, turned) = (new GameObject(), new GameObject(), new GameObject(), new GameObject());
        var instance = new Instance();
        // Without an object the scale reads as zero, and replacing returns the previous object,
        // here null.
        Assert.Equal((Vector3.Zero, null), (instance.Scale, instance.ReplaceInstanceObject(old)));
        instance.Parent(parent.Transform, Vector3.One);
        instance.LocalRotate = Angles.FromEuler(new(0, 40, 0));
        instance.Scale = new(2);
        // Parent, position, rotation and scale pass to the new object. As this one has no rotation
        // of its own, it takes the 40 degrees.
        Assert.Same(old, instance.ReplaceInstanceObject(plain));
        Near(new(0, 40, 0), plain.Transform.LocalEulerAngles);
        // An object that brings its own rotation keeps it: -10 reads back as 350, not 40. It still
        // takes the parent, the position and the scale.
        turned.Transform.LocalEulerAngles = new(-10, 0, 0);
        instance.ReplaceInstanceObject(turned);
        Near(new(350, 0, 0), turned.Transform.LocalEulerAngles);
        Assert.Equal((parent.Transform, Vector3.One, new Vector3(2)), (turned.Transform.Parent, instance.LocalPos, instance.Scale));

        var child = new GameObject("bone", turned.Transform) { Layer = 9 };
        var grandchild = new GameObject("bone", child.Transform);
        var (skin, animator) = (grandchild.Add<SkinnedMeshRenderer>(), child.Add<Animator>());
        // Deactivated before the searches, so they have to look through inactive objects. Of two
        // bones with the same name the outer one is found, and 255 stands for a name that does not
        // exist.
        instance.SetActive(false);
        instance.SetLayer(9);
        Assert.Equal((skin, animator, child.Transform, 255),
            (instance.Renderer, instance.ObjAnimation, instance.GetBoneByName("bone"), instance.GetBoneIDByName("none")));
        // The layer is set on the object itself, and the grandchild keeps layer 0.
        Assert.Equal((9, 0, false), (turned.Layer, grandchild.Layer, turned.Active));
    });
}
