/*
 * Plays stories through the script object "director" and checks what scripts hear, what the
 * timeline does to models, cameras and sound, and that the game is left as it was. Most tests call
 * NewHero, then LoadCrossing, then play and step frames; the hero comes first because the story
 * takes him as its actor. AsBefore records the state before the story is loaded and returns the
 * check to run after it. Scripts report through a shared list that game.Heard returns and empties,
 * so each reading shows only what was heard since the last one. Many tests repeat one action at
 * different frames, because a story has to survive a stop, pause or destruction at any moment.
 */
using System.Numerics;
using Client.Actor;
using Client.Cutscenes;
using Client.GameUI;
using Client.Render;
using Client.Toolkit;
using EbonEngine;
using static Actor.Tests.ModelSteps;

namespace Actor.Tests;

/// <summary>Scripts play the stories of "content/bundles/story" in the real client.</summary>
public sealed class StoryTests
{
    /// <summary>Enough frames for the two seconds of "crossing".</summary>
    const int Frames = 64;
    /// <summary>
    /// Where SetPosition(5, 0, 1) in NewHero puts the hero: the third coordinate arrives with its
    /// sign reversed.
    /// </summary>
    static readonly Vector3 Home = new(5, 0, -1);

    /// <summary>
    /// In the order in which "crossing" raises them, with "complete" last. Tests cut this list to
    /// the events expected before a stop, so a change to the story's timeline has to be repeated
    /// here.
    /// </summary>
    static readonly string[] allEvents =
    [
        "open,subtitles", "Blink,Ferry/Hero,1,6", "Common,Ferry/Hero,bow,deep", "common_event,say,All aboard",
        "Dissolve,Ferry/Hero,1,3,(1 1 0),(1 0 0.133),0.04,0.3,3", "FadeOut,Ferry/Hero,0,1,2", "screen_effect,spray,1", "close,subtitles", "complete",
    ];

    /// <summary>
    /// Must come before LoadCrossing. The "require" defines the script functions that the other
    /// helpers call; further calls of it have no effect, as Lua loads a module once.
    /// </summary>
    static ModelData NewHero(ModelGame game)
    {
        var hero = game.Arrive("hero", "hero");
        game.Run("require 'stories' hero:SetPosition(5, 0, 1)");
        return hero;
    }

    static Transform LoadCrossing(ModelGame game)
    {
        game.Run("loadCrossing()");
        game.StepUntil("story");
        var root = game.Eval<GameObject>("story").Transform;
        // The horn's clip arrives separately from the story's root. Without this wait, the checks
        // of sound and of loaded assets would depend on how fast it loads.
        game.StepUntil(() => Part<AudioSource>(root, "Horn").Clip is not null);
        return root;
    }

    /// <summary>
    /// A wrong path fails here with a null reference, while a missing component returns null and
    /// fails only where it is used.
    /// </summary>
    static T Part<T>(Transform root, string path) where T : class => root.Find(path)!.Get<T>()!;

    /// <summary>Records the current state, and returns a check that it has been restored.</summary>
    static Action AsBefore(ModelGame game, ModelData hero)
    {
        var body = hero.GetTransform()!;
        var (parent, rotation) = (body.Parent, body.Rotation);
        int components = body.GameObject.Components.Length, cameras = Camera.All.Count;
        // Besides the transform, the hero must have his idle animation back at full speed and no
        // component left over from the story. Inactive cutscenes and paused sounds count as
        // remains too.
        return () =>
        {
            Assert.Same(body, hero.GetTransform());
            Assert.Equal((parent, true, components), (body.Parent, body.GameObject.ActiveInHierarchy, body.GameObject.Components.Length));
            Near(Home, body.Position);
            Near(rotation, body.Rotation);
            Assert.Equal(("stat", 1f), (body.Get<Animator>()!.CurrentState().Name, body.Get<Animator>()!.Speed));
            Assert.Equal((null, cameras), (game.Camera.Shot, Camera.All.Count));
            Assert.Empty(GameObject.FindAll<Cutscene>(includeInactive: true));
            Assert.DoesNotContain(GameObject.FindAll<AudioSource>(), static source => source.Playing || source.Paused);
        };
    }

    [Fact]
    public void A_story_plays_its_cutscenes_in_turn_and_leaves_everything_as_it_was() => ModelGame.Play(static game =>
    {
        var hero = NewHero(game);
        var checkAsBefore = AsBefore(game, hero);
        var root = LoadCrossing(game);
        var (wide, close, ferry) = (Part<Camera>(root, "Wide"), Part<Camera>(root, "Close"), root.Find("Ferry")!);
        // A loaded story must not draw through its cameras before it is played.
        Assert.False(wide.Running || close.Running);

        // The second Play must change nothing. The single effect delegate and the list of events,
        // each heard once, would reveal a story that started twice.
        game.Run("director:InitCamsEffectDelegateAfterLoaded() director:Play() director:Play()");
        Assert.Equal((wide, game.Camera), (game.Camera.Shot, Camera.Main));
        Assert.NotNull(GameObject.Find("UIFadeInOutPanel"));
        Assert.Single(wide.GameObject.GetAll<ImageEffectDelegate>());

        // 18 frames are 0.6 s, within the wide shot: the ferry sails, carries the hero along, and
        // both play the animations of the timeline.
        game.Step(18);
        Assert.Single(game.Draws, static draw => draw.Mesh.Name == "hull");
        Near(new(-1, 0, 0), ferry.Position);
        Near(ferry.Position, hero.GetTransform()!.Position);
        Assert.Equal(("wave", "run"), (ferry.Get<Animator>()!.CurrentState().Name, hero.GetTransform()!.Get<Animator>()!.CurrentState().Name));
        Assert.Equal(0.25f, Assert.Single(wide.GameObject.GetAll<BloomOptimized>()).settings.intensity);
        Assert.True(wide.Get<MotionBlurScreenEffect>()!.Running);

        // Frame 34 lies after the cut. The bloom that the story added to the wide camera has to be
        // gone by then.
        game.Step(16);
        Assert.Same(close, game.Camera.Shot);
        Assert.Null(wide.Get<BloomOptimized>());
        Assert.True(Part<AudioSource>(root, "Water").Playing && Part<AudioSource>(root, "Horn").Playing);

        // At frame 57 the ferry has arrived and turned, the horn has ended and the hero is hidden,
        // all while the story still runs. The restoring check below is therefore not trivially
        // true.
        game.Step(23);
        Near(new(2, 0, 0), ferry.Position);
        Near(Vector3.UnitX, ferry.Forward);
        Assert.False(Part<AudioSource>(root, "Horn").Playing || hero.GetInstanceObj()!.Active);

        game.Step(20);
        Assert.Equal(allEvents, game.Heard);
        Assert.Null(GameObject.Find("UIFadeInOutPanel"));
        checkAsBefore();
    });

    [Fact]
    public void The_end_of_the_game_ends_a_story_without_a_call_to_scripts_that_have_stopped() => ModelGame.Play(static game =>
    {
        NewHero(game);
        LoadCrossing(game);
        game.WatchClientLog();
        // The test ends while the story plays, so the director is shut down with a completion
        // callback still set. That callback belongs to a script environment that is closing and
        // must not be called.
        game.Run("director.onComplete = function() stopped.byThen = true end  director:Play()");
        game.Step(3);
    });

    [Theory]
    [InlineData("director:Stop()")]
    [InlineData("director:Pause() director:Stop() director:Stop() director:Resume()")]
    public void A_story_stopped_in_any_frame_ends_immediately_and_only_once(string stop) => ModelGame.Play(game =>
    {
        // One record serves all rounds, so anything that a single round leaves behind makes a
        // later check fail as well.
        var checkAsBefore = AsBefore(game, NewHero(game));
        // At -1 it has not begun.
        for (int frame = -1; frame < Frames; frame++)
        {
            LoadCrossing(game);
            if (frame >= 0) game.Run("director:Play()");
            game.Step(frame);
            game.Run(stop);
            string[] heard = game.Heard;
            // What was heard is the beginning of the list followed by "complete". With three
            // entries, for example, the first two events have to precede it. In the last frames
            // the story has ended by itself, and the same rule gives the full list.
            Assert.Equal([.. allEvents[..(heard.Length - 1)], "complete"], heard);
            game.Step(2);
            // Reading the list above emptied it, so a second "complete" from a repeated stop or a
            // late frame would appear here.
            Assert.Empty(game.Heard);
            checkAsBefore();
        }
    });

    /// <summary>
    /// The first two scripts stop or pause the story before its end, and its cover is gone once the
    /// next story plays. The empty script lets the timeline run out, and the cover then stays for
    /// the next story.
    /// </summary>
    [Theory]
    [InlineData("director:Stop()", false)]
    [InlineData("director:Pause()", false)]   // until the next one takes its place
    [InlineData("", true)]
    [InlineData("director:SetGuiEventCallback(function(_, event) if event == 'say' then director:Stop() end end)", true)]
    public void A_story_leaves_its_screen_fade_behind_only_if_its_timeline_has_ended_it(string cut, bool staysCovered) => ModelGame.Play(game =>
    {
        NewHero(game);
        // Sixty seconds are far longer than the test runs, so the cover cannot disappear because
        // its own time is up.
        LoadCrossing(game).GameObject.GetInChildren<FadeOutEvent>()!.duration = 60;
        game.Run("director:Play()");
        game.Step(10);
        game.Run(cut);
        game.Step(Frames);
        // The next story begins from its loading callback, and the frame after that gives the old
        // cover time to be destroyed.
        game.Run("director:LoadCinema('gaps', function() next_came = true director:Play() end)");
        game.StepUntil("next_came");
        game.Step();
        Assert.Equal(staysCovered, GameObject.Find("UIFadeInOutPanel") is not null);
    });

    [Fact]
    public void The_scene_does_not_flash_up_between_the_screen_fades_of_two_stories() => ModelGame.Play(static game =>
    {
        NewHero(game);
        LoadCrossing(game).GameObject.GetInChildren<FadeOutEvent>()!.duration = 60;
        // The next story is requested while the first still plays, so the first one's cover has to
        // bridge the time until the second one's fade begins.
        game.Run("director:Play() director:LoadCinema('crossing', function() next_came = true end)");
        game.StepUntil("next_came");
        game.Step(10);   // its actors load
        Assert.Single(GameObject.FindAll<UIFadeInOutPanel>());
        game.Run("director:Play()");
        Assert.Equal(2, GameObject.FindAll<UIFadeInOutPanel>().Count());   // a new one is not drawn before the next frame
        game.Step();
        Assert.Single(GameObject.FindAll<UIFadeInOutPanel>());
        // The new cover has to be nearly opaque in its first drawn frame, the one in which the old
        // cover is already gone.
        Assert.InRange(GameObject.Find("FadeInOutPanel")!.GetInChildren<UITexture>()!.alpha, 0.8f, 1);
    });

    [Fact]
    public void A_story_paused_in_any_frame_stands_still_and_misses_no_event() => ModelGame.Play(static game =>
    {
        var hero = NewHero(game);
        var checkAsBefore = AsBefore(game, hero);
        var root = LoadCrossing(game);
        game.Run("director:Play()");
        int frames = 0;
        // The story destroys its root when it ends, which makes the root compare equal to null.
        // One round lets the story advance by one frame.
        for (; root != null; frames++)
        {
            // Two pauses are undone by the single Resume below, so pauses are not counted.
            game.Run("director:Pause() director:Pause()");
            // The state consists of the ferry's place, the progress of its and the hero's
            // animations and the number of events heard. The last is read in the script, because
            // game.Heard would empty the list.
            var paused = State();
            game.Step(3);
            Assert.Equal(paused, State());
            Assert.True(Part<AudioSource>(root, "Water").Paused);
            game.Run("director:Resume()");
            Assert.True(Part<AudioSource>(root, "Water").Playing);
            game.Step();
            if (frames == 10) Assert.NotEqual(paused.Item2, State().Item2);   // the ferry's flag waves again
        }
        // Two seconds at 30 frames a second are 60 frames. The three paused frames of each round
        // must not count.
        Assert.InRange(frames, 60, 62);
        Assert.Equal(allEvents, game.Heard);
        checkAsBefore();

        // The hero's idle animation is the game's own until the timeline plays another.
        (Vector3, float, float, int) State() => (root!.Find("Ferry")!.Position, Part<Animator>(root, "Ferry").CurrentState().NormalizedTime,
            frames > 4 ? hero.GetCurrentAnimationNormalizedTime() : 0, game.Eval<int>("#heard"));
    });

    [Fact]
    public void A_script_may_pause_or_stop_from_inside_each_event_however_long_the_frames_are() => ModelGame.Play(static game =>
    {
        var checkAsBefore = AsBefore(game, NewHero(game));
        for (int count = 1; count < allEvents.Length; count++)
        {
            LoadCrossing(game);
            // The script stops the story as soon as the given number of events has been heard,
            // from within the callback of that event.
            game.Run($"onEvent = function() if #heard == {count} then director:Stop() end end director:Play()");
            // Frames of 0.3 s hold several events each, and 12 of them cover 3.6 s, more than the
            // whole story. Events that fall in the same frame after the stop must not be heard.
            game.Step(12, delta: 0.3);
            Assert.Equal([.. allEvents[..count], "complete"], game.Heard);
            checkAsBefore();
        }

        LoadCrossing(game);
        // Each event pauses the story, so each Resume has to yield exactly the next event, even if
        // several are due in one frame. Play is not called in this round: the first Resume starts
        // the story.
        game.Run("onEvent = function() director:Pause() end");
        foreach (string expected in allEvents)
        {
            game.Run("director:Resume()");
            game.Step(12, delta: 0.3);
            Assert.Equal([expected], game.Heard);
        }
        checkAsBefore();
    });

    [Fact]
    public void A_model_destroyed_in_any_frame_is_left_alone_by_the_timeline() => ModelGame.Play(static game =>
    {
        for (int frame = 0; frame < Frames; frame += 4)
        {
            NewHero(game);
            LoadCrossing(game);
            // Without a receiver on it, the hero's object goes to the pool and on to the next hero.
            EngineObject.DestroyNow(game.Eval<ModelData>("hero").GetInstanceObj()!.Get<ModelEffectDelegate>());
            // The story starts only after the delegate has been removed, so the timeline meets a
            // hero whose object can be reused.
            game.Run("director:Play()");
            game.Step(frame);
            game.Run("hero:Destroy()");
            // The new hero may receive the very object that the timeline was moving. For the rest
            // of the story he must stand at home, active and idle.
            var next = NewHero(game).GetTransform()!;
            game.Step(Frames);
            // Losing its actor must not keep the story from ending, nor make it end twice.
            Assert.Single(game.Heard, "complete");
            Near(Home, next.Position);
            Assert.Equal((true, "stat"), (next.GameObject.ActiveInHierarchy, next.Get<Animator>()!.CurrentState().Name));
            game.Run("hero:Destroy()");
        }
    });

    [Fact]
    public void A_paused_model_moves_while_it_acts_in_a_story() => ModelGame.Play(static game =>
    {
        var hero = NewHero(game);
        LoadCrossing(game);
        // The pause was made by a script and belongs to the game. The timeline still has to move
        // the animation while the model acts.
        game.Run("hero:PauseAnimation() director:Play()");
        game.Step(12);
        float before = hero.GetCurrentAnimationNormalizedTime();
        game.Step(3);
        Assert.NotEqual(before, hero.GetCurrentAnimationNormalizedTime());
    });

    /// <summary>
    /// Each case names the model's look, a script to run before the story and one to run during it.
    /// The outcome must be the same as if no story had been played, whatever the scripts change
    /// about direction, scale, mount, clothes, animation or visibility.
    /// </summary>
    [Theory]
    [InlineData("hero", "", "m:ImmediateDir(Vector3.New(0, 0, 1))")]
    [InlineData("hero", "", "m:SmoothDir(200)")]
    [InlineData("hero", "m:SetRotate(Vector3.right, 30, 0)", "m:ImmediateDir(Vector3.New(0, 0, 1)) m:SetRotateZ(20)")]
    [InlineData("hero", "", "m:SetRotateByEuler(Vector3.New(10, 50, 0))")]
    [InlineData("hero", "", "m:SetScale(2) m:SetPosition(3, 0, 3)")]
    [InlineData("hero", "m:BindMount(horse, Vector3.zero)", "")]
    [InlineData("hero", "m:BindMount(horse, Vector3.zero)", "m:SetPosition(3, 0, 3) m:ImmediateDir(Vector3.New(0, 0, 1))")]
    [InlineData("hero", "m:BindMount(horse, Vector3.zero) horse:SetPosition(8, 0, 1)", "")]
    [InlineData("hero", "m:BindMount(horse, Vector3.zero)", "m:UnBindMount()")]
    [InlineData("hero", "m:BindMount(horse, Vector3.zero) horse:SetScale(2)", "")]
    [InlineData("hero", "horse:SetScale(2) m:BindMount(horse, Vector3.zero)", "horse:SetScale(3) m:SetScale(1.5)")]
    [InlineData("hero", "", "m:BindMount(horse, Vector3.zero)")]
    [InlineData("hero", "", "m:BindMount(horse, Vector3.zero) director:Stop() m:UnBindMount()")]
    [InlineData("hero", "", "dressing = true director:Pause() m:ChangeElement(clothes('body', 'hero_robe', 'hero_red', 'hero_bone'), function() dressing = false director:Resume() end)")]
    [InlineData("hero", "m:RegisterAnimCallback('attack', says('hit'), 2, 0.5) m:SetAnimation('attack', 1, 0, 0)", "")]
    [InlineData("guard_gpu", "m:RegisterAnimCallback('attack', says('hit'), 2, 0.5) m:SetAnimation('attack', 1, 0, 0)", "")]
    [InlineData("hero", "m:PauseAnimation()", "")]
    [InlineData("hero", "m:PauseAnimation()", "director:Pause() director:Resume()")]
    [InlineData("hero", "m:PauseAnimation()", "director:Pause() m:SetAnimation('run', LOOP, 1, 0) director:Resume()")]
    [InlineData("hero", "", "m:SetHideObject(true)")]
    [InlineData("hero", "m:SetHideObject(true)", "m:SetHideObject(false)")]
    [InlineData("cart", "", "m:SetHideObject(true)")]
    [InlineData("cart", "m:SetHideObject(true)", "m:SetHideObject(false)")]
    public void A_model_that_was_in_a_story_is_like_one_that_was_not(string look, string before, string during) => ModelGame.Play(game =>
    {
        Client.Core.CommonConst.OpenAnimationInstance = true;
        var states = new List<string>();
        // The first round runs without a story and gives the expected state; the second adds the
        // story. Scripts and frame counts are the same in both.
        foreach (bool inStory in (bool[])[false, true])
        {
            game.Arrive("horse", "horse");
            game.Arrive("hero", look);
            game.Run($"require 'stories' m = hero m:SetPosition(5, 0, 1) {before}");
            game.Step(20);
            if (inStory) LoadCrossing(game);
            game.Run(inStory ? "director:Play()" : "");
            // The story lasts about 60 frames, so the script that follows still falls within it.
            game.Step(55);
            game.Run(during);
            // "dressing" is unset in most cases and the wait ends at once. It is true only while a
            // change of clothes is loading.
            game.StepUntil("not dressing");
            game.Step(Frames);
            // Counts the "hit" callbacks too, so a story may neither swallow nor repeat the event
            // of a running animation.
            states.Add(Describe(game.Eval<ModelData>("hero")) + Describe(game.Eval<ModelData>("horse")) + game.Heard.Count(static word => word == "hit"));
            // The second round must start with fresh models, not with those the first has already
            // changed.
            game.Run("hero:Destroy() horse:Destroy()");
        }
        Assert.Equal(states[0], states[1]);

        static string Describe(ModelData model)
        {
            var (body, at) = (model.GetInstanceObj()!, model.GetTransform()!);
            var forward = at.Forward;
            // Numbers are rounded to two decimals. The parent's name shows where the model hangs,
            // and the renderers tell whether it is hidden.
            return $"{at.Parent!.Name} {at.Position:F2} {forward:F2} {at.Up:F2} {at.LossyScale:F2} {body.Active} {body.Get<Animator>()?.Speed} "
                + string.Join(' ', model.GetInstance().Renders!.Select(static renderer => renderer.Enabled)) + "\n";
        }
    }, openGl: look == "guard_gpu");

    /// <summary>
    /// Each case gives the script before the story, the one during it and the name of the parent
    /// that the actor has to end up with.
    /// </summary>
    [Theory]
    [InlineData("", "hero:BindMount(horse, Vector3.zero)", "Ride")]
    [InlineData("", "hero:BindModel(onBone 'Ride', horse)", "Ride")]
    [InlineData("hero:BindMount(horse, Vector3.zero)", "hero:UnBindMount()", "ModelInstanceRoot")]
    [InlineData("hero:BindMount(horse, Vector3.zero)", "horse:Destroy()", "ModelInstanceRoot")]
    [InlineData("hero:BindMount(horse, Vector3.zero)",
        "dressing = true horse:ChangeElement(clothes('body', 'hero_robe', '', 'hero_bone'), function() dressing = false end)", "Ride")]
    public void An_actor_who_gets_or_loses_a_seat_elsewhere_stays_in_the_shot_until_the_story_ends(
        string before, string during, string parentAfterwards) => ModelGame.Play(game =>
    {
        game.Arrive("horse", "hero");   // its skeleton can be changed
        var actor = NewHero(game).GetTransform()!;
        game.Run(before);
        LoadCrossing(game);
        game.Run("director:Play()");
        game.Step(12);
        game.Run("director:Pause()");
        // Taken while the story is paused, so a later difference can only come from the script.
        // The comparison is exact for the same reason.
        var shown = (actor.Parent, actor.Position, actor.Rotation);
        game.Run(during);
        game.StepUntil("not dressing");
        Assert.Equal(shown, (actor.Parent, actor.Position, actor.Rotation));
        // The change of seat was put off, not lost: it takes effect as soon as the story gives the
        // actor back.
        game.Run("director:Stop()");
        Assert.Equal(parentAfterwards, actor.Parent!.Name);
    });

    [Fact]
    public void A_mount_that_no_story_has_moved_comes_to_an_actor_who_also_dismounts_there() => ModelGame.Play(static game =>
    {
        var mount = game.Arrive("horse", "horse").GetTransform()!;
        var actor = NewHero(game).GetTransform()!;
        // The horse is only hung under the story's root. No track moves it, so it is free to come
        // to the actor.
        mount.SetParent(LoadCrossing(game));
        game.Run("director:Play()");
        game.Step(12);
        var shown = actor.Position;
        game.Run("director:Pause() hero:BindMount(horse, Vector3.zero)");
        // Unlike in the test above, the actor mounts at once, since the mount can come to where
        // the shot shows him.
        Assert.Equal((shown, "Ride"), (mount.Position, actor.Parent!.Name));
        game.Run("hero:UnBindMount()");
        // On dismounting he stays at the place in the shot and does not return to his home before
        // the story ends.
        Near(shown, actor.Position);
    });

    [Fact]
    public void An_actor_whom_a_script_has_taken_out_of_the_story_mounts_at_once() => ModelGame.Play(static game =>
    {
        game.Arrive("horse", "horse");
        var actor = NewHero(game).GetTransform()!;
        LoadCrossing(game);
        game.Run("director:Play()");
        game.Step(12);
        // The new parent lies outside the story, so the actor is no longer held by it and the
        // mounting need not wait for the end.
        game.Run("hero:GetTransform():SetParent(horse:GetTransform().Parent) hero:BindMount(horse, Vector3.zero)");
        Assert.Equal("Ride", actor.Parent!.Name);
    });

    [Fact]
    public void A_mount_that_no_story_has_moved_comes_to_its_rider() => ModelGame.Play(static game =>
    {
        var mount = game.Arrive("horse", "horse").GetTransform()!;
        var rider = game.Arrive("rider", "hero").GetTransform()!;
        NewHero(game);
        var root = LoadCrossing(game);
        game.Run("rider:SetPosition(8, 0, 0) director:Play()");
        // Both models are put into the story without being moved by it. The horse then goes to the
        // rider at (8, 0, 0), as it would outside a story.
        mount.SetParent(root);
        rider.SetParent(root);
        game.Run("rider:BindMount(horse, Vector3.zero)");
        Near(new(8, 0, 0), mount.Position);
    });

    [Fact]
    public void A_mount_in_a_story_carries_a_new_rider_there_and_then_stands_as_he_did() => ModelGame.Play(static game =>
    {
        var rider = NewHero(game).GetTransform()!;
        var mount = game.Arrive("horse", "horse").GetTransform()!;
        // The story casts whatever "hero" refers to, so this exchange makes the horse its actor
        // and keeps the man as "rider".
        game.Run("rider = hero rider:ImmediateDir(Vector3.New(0, 0, 1)) hero = horse");
        LoadCrossing(game);
        game.Run("director:Play()");
        game.Step(12);
        var shown = mount.Position;
        game.Run("director:Pause() rider:BindMount(horse, Vector3.zero)");
        // The timeline moves the horse, so it stays where the shot has it and the rider comes to
        // it, the reverse of a mount that no story moves.
        Assert.Equal((shown, "Ride"), (mount.Position, rider.Parent!.Name));
        game.Run("director:Stop()");
        // After the story the horse takes over the rider's place and the direction that
        // ImmediateDir gave him, not its own from before.
        Near(Home, mount.Position);
        Near(Vector3.UnitX, mount.Forward);
    });

    /// <summary>
    /// With "nil" no one waits for the change, so the new skeleton has to come after the story.
    /// With a callback that resumes, the paused story can only go on if the change reports back.
    /// </summary>
    [Theory]
    [InlineData("nil")]
    [InlineData("function() director:Resume() end")]
    public void A_new_skeleton_that_could_not_be_downloaded_comes_after_the_story_unless_that_waits_for_it(string callback) => ModelGame.Play(game =>
    {
        game.Arrive("guest", "hero");
        NewHero(game);
        game.UseSpawning();
        // The server fails at first, so that the robe is missing when the story starts, and it is
        // released so that the requests are answered immediately.
        using var server = new Spawning.SlowServer(Spawning.Hero + "robe") { Fails = true };
        server.Release();
        var actors = LoadCrossing(game).Find("Actors");
        var actor = game.ObjectOf("hero");
        // The guest is placed beside the hero under the story's actors but has no part in it. Both
        // ask for the same robe, and the story is paused at its start.
        game.Run($$"""
            guest:GetTransform():SetParent(hero:GetTransform().Parent, true)
            hero:ChangeElement(look({ { 'body', 'hero_robe', '' } }, 'hero_bone', 'hero_anim'), {{callback}})
            change('guest', { { 'body', 'hero_robe', '' } })
            director:Play() director:Pause()
            """);
        game.AwaitLoads();
        server.Fails = false;
        game.StepUntil("table.concat(heard, ' '):find 'guest,changed'");
        // Once the download works, the guest changes during the story and keeps his place in it.
        // The hero's object must still be the old one, because the timeline is using it.
        Assert.Equal((actors, actor), (game.ObjectOf("guest").Transform.Parent, game.ObjectOf("hero")));

        // Five frames of 6 s make 30 s of game time. A story that has been resumed is over by
        // then, while a paused one still waits.
        game.Step(5, delta: 6);
        if (callback == "nil")
        {
            Assert.Same(actor, game.ObjectOf("hero"));
            // Without a callback the story would stay paused for good, so the test has to end it.
            game.Run("director:Stop()");
        }
        game.StepUntil("heard[#heard] == 'complete'");
        // The replacement that was held back has to arrive after "complete".
        game.StepUntil(() => game.ObjectOf("hero") != actor);
    });

    [Theory]
    [InlineData(0)]
    [InlineData(20)]
    public void A_voice_whose_clip_arrives_late_is_heard_from_where_the_story_is(int pausedFrames) => ModelGame.Play(game =>
    {
        game.Run("require 'stories' director:LoadCinema('voice', function(root) story = root end)");
        game.StepUntil("story");
        var voice = Part<AudioSource>(game.Eval<GameObject>("story").Transform, "Voice");
        game.Run("director:Play()");
        game.Step(15);
        // The clip is requested half a second after the start, so the timeline has already passed
        // the beginning of the voice.
        game.Run("director:LoadCinemaAudio('Voice', 'sound/story/horn')");
        if (pausedFrames > 0)
        {
            game.Run("director:Pause()");
            // In the paused case the clip arrives during the pause, and its arrival alone must not
            // start the sound.
            game.StepUntil(() => voice.Clip is not null);
            game.Step(pausedFrames);
            Assert.False(voice.Playing);
            game.Run("director:Resume()");
        }
        game.Step(5);
        // The story stands still until the clip is decoded, which may take longer than it lasts.
        Assert.True(SpinWait.SpinUntil(() => { game.Step(delta: 0); return voice.Clip is { LoadState: AudioLoadState.Loaded }; }, 20_000));
        // Starts at 20 for the 15 and 5 frames already played. The paused frames and those without
        // duration are left out, as the story stood still in them.
        int frames = 20;
        for (; voice.Playing; frames++) game.Step();
        // If the voice joined at the story's current position, it ends as though it had started
        // with the story, so all frames together make up the clip's length. Starting from its
        // beginning instead would take about half a second longer.
        Assert.Equal(voice.Clip!.Length, frames * ModelGame.FrameSeconds, 0.1f);
    });

    [Fact]
    public void Only_the_newest_request_for_a_story_counts_and_a_stop_cancels_it() => ModelGame.Play(static game =>
    {
        // The second request replaces the first while that is still loading, so "first" must never
        // be heard.
        game.Run("""
            require 'stories'
            director:LoadCinema('crossing', function() hear 'first' end)
            director:LoadCinema('gaps', function(root) hear 'second' story = root end)
            """);
        Assert.Equal(["second"], game.StepUntilHeard());
        // The story loaded before has to be destroyed by the time the callback of the next one
        // runs.
        game.Run("director:LoadCinema('voice', function() hear('third', EbonEngine.EngineObject.Exists(story)) end)");
        Assert.Equal(["third,false"], game.StepUntilHeard());
        // The stop comes while the story loads: its callback is dropped, but the completion
        // callback is called once.
        game.Run("""
            director.onComplete = function() hear 'complete' end
            director:LoadCinema('crossing', function() hear 'fourth' director:Play() end)
            director:Stop()
            """);
        // Waits until the cancelled load is over too, because only then is it certain that
        // "fourth" will not follow.
        game.AwaitLoads();
        Assert.Equal(["complete"], game.Heard);
        Assert.Empty(GameObject.FindAll<Cutscene>(includeInactive: true));
    });

    [Theory]
    [InlineData("")]
    [InlineData("hero:BindMount(horse, Vector3.zero)")]
    public void An_aura_without_rotation_and_a_head_light_stay_with_a_hero_whom_a_story_carries(string before) => ModelGame.Play(game =>
    {
        var horse = game.Arrive("horse", "horse");
        var hero = NewHero(game);
        // Chooses the light that exists as an object in the scene, whose position the loop below
        // reads.
        Client.Core.CommonConst.Use2DHeadLight = false;
        game.Run(before);
        game.Run("""
            local info = AttachFxBuildInfo.New()
            info.PSName, info.FxType, info.SucCallBack = 'spark', 1, says 'aura'
            info.StickMode:Set(5, '', Vector3.New(0, 1, 0))
            aura = hero:AttachFx(info)
            hero:OpenHeadLight(8, 2, 10, 0, Color.red, 2, Vector3.up)
            """);
        game.StepUntilHeard();
        LoadCrossing(game);
        game.Run("director:Play()");
        // Keeps the smallest value of each coordinate seen so far, starting from where the hero
        // stands at first.
        var farthest = Home;
        for (int frame = 0; frame < Frames; frame++)
        {
            game.Step();
            // A rider's effects are placed by his mount.
            var place = (hero.GetTransform()!.Parent!.Name == "Ride" ? horse : hero).GetTransform()!.Position;
            // The story hides the hero towards its end, and the effects of a hidden model are not
            // checked.
            if (!hero.GetInstanceObj()!.Active) continue;
            // The aura was attached with an offset of one upwards, so it has to be at that
            // distance from its carrier in each frame.
            Near(place + Vector3.UnitY, game.Eval<GameObject>("aura:GetGameobject()").Transform.Position);
            if (frame == 50) Near(new(2, 1, 0), GameObject.Find("HeadLight3D")!.Transform.Position);
            farthest = Vector3.Min(farthest, place);
        }
        // The hero starts at x = 5. Having been left of -1 proves that the story really carried
        // him, so the checks were made on a moving target.
        Assert.True(farthest.X < -1);
    });

    /// <summary>
    /// -1 stands for a story that has not been played when its root is destroyed.
    /// </summary>
    [Theory]
    [InlineData(-1)]
    [InlineData(10)]
    [InlineData(40)]
    public void A_story_whose_root_is_destroyed_ends_and_gives_the_screen_back(int frame) => ModelGame.Play(game =>
    {
        NewHero(game);
        var root = LoadCrossing(game);
        if (frame >= 0) game.Run("director:Play()");
        game.Step(frame);
        EngineObject.Destroy(root.GameObject);
        game.Step();
        // One that has not begun ends when it is to play.
        Assert.Equal(frame >= 0, game.Eval<bool>("heard[#heard] == 'complete'"));
        // For a story that had already ended this must do nothing, and for one that had not begun
        // it brings the end. Either way "complete" is heard exactly once.
        game.Run("director:Play()");
        game.Step(Frames);
        Assert.Single(game.Heard, "complete");
        Assert.Null(game.Camera.Shot);
    });

    [Fact]
    public void Stories_leave_no_objects_behind() => ModelGame.Play(static game =>
    {
        NewHero(game);
        game.Step(200); // the UI fills its pools over the first frames
        // The first story may fill pools and caches, so the count after it is the reference. The
        // next two stories must not add to it.
        int afterFirst = PlayAndCount();
        Assert.Equal([afterFirst, afterFirst], (int[])[PlayAndCount(), PlayAndCount()]);

        int PlayAndCount()
        {
            LoadCrossing(game);
            game.Run("director:Play()");
            game.Step(Frames + 10);
            // Templates are left out of the count.
            return LiveObjects.GameObjects().Count(static go => !go.IsTemplate);
        }
    });

    [Theory]
    [InlineData(-1)]
    [InlineData(20)]
    [InlineData(Frames)]
    public void A_story_that_has_ended_keeps_no_bundle_asset_or_script_callback(int frames) => ModelGame.Play(game =>
    {
        NewHero(game);
        // The table has weak keys, so it records the functions without keeping them alive. An
        // entry that is still there after a collection is held by something else.
        game.Run("watched = setmetatable({}, { __mode = 'k' }) function watch(f) watched[f] = true return f end");
        LoadAndCheckAssets();
        // The story "absent" cannot be loaded, and the error that this logs is part of the test.
        game.ErrorsFail = false;
        game.Run("""
            local name = 'story'
            director.onComplete = watch(function() hear(name) end)
            director:SetGuiEventCallback(watch(function() return name end))
            director:SetModelEffectCallback(watch(function() return name end))
            director:LoadCinema('absent', watch(function() return name end))
            """);
        if (frames >= 0) game.Run("director:Play()");
        game.Step(frames);
        // The completion callback is not cleared here, so ending the story has to release it.
        // "story" is cleared because it would keep the root reachable.
        game.Run("director:Stop() director:SetGuiEventCallback(nil) director:SetModelEffectCallback(nil) story = nil");
        game.StepUntil(() => !LiveObjects.All().Exists(static bundle => bundle is AssetBundle && bundle.Name.Contains("story")));

        game.Run("jit.flush()"); // compiled code may hold a function that it has called
        // collectgarbage returns 0, which counts as true in Lua, so the expression goes on to ask
        // whether the table still has an entry.
        Assert.False(game.Eval<bool>("collectgarbage() and next(watched) ~= nil"));
        // A worker holds a sound for as long as it decodes it.
        game.StepUntil(() =>
        {
            // Repeated in each round, because an asset becomes free only when its last holder lets
            // go, at a time that the test cannot know.
            GC.Collect();
            return !StoryAssets().Any();
        }, "the story's assets are freed");

        // Not inline: a local variable would keep the root alive.
        void LoadAndCheckAssets()
        {
            LoadCrossing(game);
            // Shows that the names can be found while the story is loaded. Without this, an empty
            // result at the end would prove nothing.
            Assert.Equal(["horn", "hull", "paint", "waves"], StoryAssets());
            Assert.Contains(LiveObjects.All(), static bundle => bundle is AssetBundle && bundle.Name.Contains("story"));
        }

        static string[] StoryAssets() =>
            [.. LiveObjects.All().Select(static asset => asset.Name).Intersect(["horn", "hull", "paint", "waves"]).Order()];
    });

    [Fact]
    public void A_story_whose_root_was_destroyed_unplayed_does_not_end_the_next_one() => ModelGame.Play(static game =>
    {
        // The callback destroys the root before the story is played, so the director is left with
        // a story that has neither begun nor ended.
        game.Run("require 'stories' director:LoadCinema('crossing', function(root) EbonEngine.GameObject.Destroy(root) hear('gone') end)");
        game.StepUntilHeard();
        game.Run("""
            director:SetGuiEventCallback(hear)
            director.onComplete = function() hear('complete') end
            director:LoadCinema('gaps', function() director:Play() end)
            """);
        // The next story must play in full. A late end of the destroyed one would put a "complete"
        // too early in this list.
        Assert.Equal(["open,first", "open,second", "complete"], game.StepUntilHeard());
    });

    [Theory]
    [InlineData(18)]
    [InlineData(28)]
    public void A_lent_camera_gets_its_own_bloom_back(int frames) => ModelGame.Play(game =>
    {
        NewHero(game);
        // The camera has a bloom of its own, with an intensity that the story does not use, so a
        // value that was not restored would be noticed.
        var bloom = game.Camera.GameObject.Add<BloomOptimized>();
        bloom.settings.intensity = 3;
        game.Camera.Transform.SetParent(LoadCrossing(game));
        // Names the game's camera as the actor for the wide shot, so the story's tracks change
        // this bloom and not one of their own.
        game.Run("director:InitCamsEffectDelegateAfterLoaded() director:SetCinemaActor('Cutscene/Wide', 'Main Camera') director:Play()");
        // 18 frames are 0.6 s, when the changed bloom still runs, and 28 are 0.93 s, when the
        // story has closed it.
        game.Step(frames);
        // The story changes it at 0.2 s and closes it at 0.8 s.
        Assert.Equal((0.25f, frames < 24), (bloom.settings.intensity, bloom.Running));
        game.Run("director:Stop()");
        game.Step(2);
        Assert.Equal((3f, true), (bloom.settings.intensity, bloom.Running));
    });

    [Fact]
    public void The_game_may_quit_in_the_middle_of_a_story() => ModelGame.Play(static game =>
    {
        NewHero(game);
        LoadCrossing(game);
        // Nothing is asserted after the last step: leaving the test in mid-story shuts the game
        // down, and the test passes if that raises no error.
        game.Run("director:Play()");
        game.Step(20);
    });

    [Fact]
    public void The_games_camera_can_be_lent_to_a_story() => ModelGame.Play(static game =>
    {
        NewHero(game);
        var root = LoadCrossing(game);
        // Moves the root away from the origin, so a camera that came back with a position relative
        // to it would be in the wrong place.
        root.Position = Vector3.UnitX;
        var position = game.Camera.Transform.Position;
        game.Camera.Transform.SetParent(root);
        // Two of the requests do not fit: one names an object that does not exist, and the other
        // gives a shot for a track of actors. The story has to play regardless.
        game.Run("""
            director:InitCamsEffectDelegateAfterLoaded()
            director:SetCinemaShot('Cutscene/shot1', 'Main Camera')
            director:SetCinemaActor('Cutscene/Wide', 'Main Camera')
            director:SetCinemaActor('Cutscene/Ferry', 'Nobody')
            director:SetCinemaShot('Ferry', 'Wide')
            director:Play()
            """);
        game.Step(18);
        // No camera is recorded as the shot, because the game's camera takes part itself, and the
        // story's bloom runs on it.
        Assert.Equal((true, null), (game.Camera.Get<BloomOptimized>()!.Running, game.Camera.Shot));
        game.Run("director:Stop()");
        // The camera is read two frames after the stop, which leaves time for the components added
        // by the story to be removed.
        game.Step(2);
        Assert.Equal((true, null, position), (game.Camera.Running, game.Camera.Transform.Parent, game.Camera.Transform.Position));
        // The chain yields the first component that still exists, so it is null only if all three
        // are gone.
        Assert.Null(game.Camera.Get<BloomOptimized>() ?? (object?)game.Camera.Get<MotionBlurScreenEffect>() ?? game.Camera.Get<ImageEffectDelegate>());
    });

    [Fact]
    public void The_completion_callback_may_begin_the_next_story() => ModelGame.Play(static game =>
    {
        // The first completion callback sets a new one and loads the next story while the first is
        // just ending. The root must still be active at that moment, and the new callback must not
        // be cleared along with the old.
        game.Run("""
            require 'stories'
            director:SetGuiEventCallback(hear)
            local function play(root) story = root director:Play() end
            director.onComplete = function()
              hear('one', story.ActiveInHierarchy)
              director.onComplete = function() hear('two') end
              director:LoadCinema('gaps', play)
            end
            director:LoadCinema('gaps', play)
            """);
        Assert.Equal(["open,first", "open,second", "one,true", "open,first", "open,second", "two"], game.StepUntilHeard(6));
        // A completion callback serves one story and is then dropped.
        Assert.True(game.Eval<bool>("director.onComplete == nil"));
    });

    [Fact]
    public void A_story_that_ends_while_the_next_one_loads_leaves_it_the_completion_callback() => ModelGame.Play(static game =>
    {
        // The first story's callback replaces the completion callback, requests the second story
        // and only then plays the first. When the first one ends, the callback already belongs to
        // the second and must be neither called nor cleared.
        game.Run("""
            director = OlvistaMgr.New()
            director.onComplete = function() hear('first ends') end
            director:LoadCinema('gaps', function(root)
              director.onComplete = function() hear('second ends') end
              director:LoadCinema('gaps', function() hear('second begins, the first is there: ' .. tostring(EbonEngine.EngineObject.Exists(root))) director:Play() end)
              director:Play()
            end)
            """);
        Assert.Equal(["second begins, the first is there: false", "second ends"], game.StepUntilHeard(2));
    });

    /// <summary>
    /// Each case gives the story, the words that a script hears in order and a text that the log
    /// has to contain. The "broken" story still loads and completes, whereas "empty" loads but
    /// never reports an end.
    /// </summary>
    [Theory]
    [InlineData("absent", "", "Batch Invalid:Batch name = CinemaLoader")]
    [InlineData("misnamed", "", "has no object of that name")]
    [InlineData("broken", "loaded complete", "Cutscene do not have cutscene component, Cutscene2")]
    [InlineData("empty", "loaded", "")]
    public void A_faulty_story_plays_as_far_as_it_can(string name, string heard, string logged) => ModelGame.Play(game =>
    {
        game.ErrorsFail = false;
        game.Run($$"""
            require 'stories'
            director.onComplete = function() hear('complete') end
            director:LoadCinema('{{name}}', function() hear('loaded') director:Play() end)
            """);
        // Waits for the logged text and, if anything is to be heard, for the first word. The five
        // frames after it give "complete" time to come and would reveal a word too many.
        game.StepUntil(() => game.Logged(logged) > 0 && (heard == "" || game.Eval<int>("#heard") > 0));
        game.Step(5);
        Assert.Equal(heard, string.Join(' ', game.Heard));
    });
}
