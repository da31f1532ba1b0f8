/*
 * Drives one model per client through Lua and checks which clip plays, how far it is and which
 * callbacks were heard. Time advances only with Step, normally by 1/30 second a frame, so a count
 * of frames translates directly into a normalized time: 10 frames of "attack" are 1/3. Reading
 * Heard also empties it, so each assertion covers only what was recorded since the previous read.
 * Many tests run on both "guard" and "guard_gpu", because the two looks animate through different
 * back ends that scripts should not have to tell apart.
 */
using Client.Core;
using EbonEngine;

namespace Actor.Tests;

/// <summary>Playing animations and their callbacks, from Lua. "attack" takes 30 frames.</summary>
public class AnimationTests
{
    /// <summary>The recording device fails the probe of vertex textures.</summary>
    internal static void AllowGpuSkinning() => HardWareQuality.canOpen = true;

    [Fact]
    public void Requesting_a_loop_again_does_not_restart_it_and_a_cross_fade_reports_the_new_clip() => ModelGame.Play(static game =>
    {
        var animator = game.Arrive("m", "hero").GetInstanceObj()!.Get<Animator>()!;
        Assert.Equal("stat", game.Eval<string>("m:GetCurrentAnimationName()"));
        // The third argument asks for a blend, which is still running six frames later; the fourth
        // is the normalized time to start at.
        Assert.True(game.Eval<bool>("m:SetAnimation('run', LOOP, 1, 0)"));
        game.Step(6);
        Assert.True(animator.InTransition());
        Assert.False(game.Eval<bool>("m:SetAnimation('run', LOOP, 0, 0)"));
        // Six frames are 0.2 seconds of a clip of 0.6, hence 1/3. Had the refused request
        // restarted the loop, this would be 0.
        Assert.Equal(1 / 3f, game.Eval<float>("m:GetCurrentAnimationNormalizedTime()"), 0.001);

        // Unlike the repeated LOOP request, ONCE restarts the clip that is already playing, here
        // at its middle and without a blend.
        Assert.True(game.Eval<bool>("m:SetAnimation('run', ONCE, 0, 0.5)"));
        Assert.False(animator.InTransition());
        Assert.Equal(0.5f, game.Eval<float>("m:GetCurrentAnimationNormalizedTime()"));
        Assert.False(game.Eval<bool>("m:SetAnimation('', ONCE, 0, 0)"));
    });

    [Fact]
    public void A_split_clip_is_loaded_on_request_and_a_missing_one_is_only_remembered() => ModelGame.Play(static game =>
    {
        var model = game.Arrive("m", "hero");
        var animator = model.GetInstanceObj()!.Get<Animator>()!;
        Assert.Contains(animator.Controller!.Clips, static clip => clip.Name == "attack_tmp");
        // The controller holds a clip of this name, yet scripts get the length 0 for it.
        Assert.Equal(0, game.Eval<float>("m:GetAnimateLength('attack_tmp')"));
        Assert.Equal(0.6f, game.Eval<float>("m:GetAnimateLength('run')"));

        game.Run("m:SetAnimation('attack', ONCE, 0, 0.5)");
        // A frame of zero seconds applies the pose without moving the time on from 0.5.
        game.Step(1, 0);
        Assert.True(model.GetBoneByName("Bip_Prop1")!.Position.Y - model.GetBoneByName("chest")!.Position.Y > 0.2f, "the arm is raised");

        Assert.True(game.Eval<bool>("m:SetAnimation('swim', ONCE, 0, 0)"));
        // The request for the missing clip succeeds and its name is reported, but the animator
        // stays in the clip it had.
        Assert.Equal(("swim", "attack"), (game.Eval<string>("m:GetCurrentAnimationName()"), animator.CurrentState().Name));
        Assert.Null(game.Eval<string>("m:RegisterAnimCallback('swim', says('never'), 1, 0)"));
    });

    [Theory]
    [InlineData("guard")]
    [InlineData("guard_gpu")]
    public void Callbacks_fire_at_their_time_and_only_loop_callbacks_fire_again_in_the_next_play(string look) => ModelGame.Play(game =>
    {
        // Without this, "guard_gpu" would not move at all. The switch is static, but it cannot
        // leak into other tests because the job has its own process.
        AllowGpuSkinning();
        game.Arrive("m", look);
        // The third argument is 1 for a callback that is used up when it fires and 2 for one that
        // fires in every play; the fourth is the normalized time. With 30 frames, "hit" is due at
        // frame 15, between the checks after 14 and 17 frames, and "end" at frame 30.
        game.Run("""
            m:RegisterAnimCallback('attack', says('end'), 1, 1)
            m:RegisterAnimCallback('attack', says('hit'), 2, 0.5)
            m:UnRegisterAnimCallback(m:RegisterAnimCallback('attack', says('dropped'), 2, 0.1))
            m:SetAnimation('attack', ONCE, 0, 0)
            """);
        game.Step(14);
        Assert.Empty(game.Heard);
        game.Step(3);
        Assert.Equal(["hit"], game.Heard);
        game.Step(30);
        Assert.Equal(["end"], game.Heard);

        game.Run("m:SetAnimation('attack', ONCE, 0, 0)");
        game.Step(14);
        Assert.Empty(game.Heard);
        game.Step(31);
        // "end" was used up in the first play, so only the loop callback is left.
        Assert.Equal(["hit"], game.Heard);

        // The final true replaces the callbacks registered for this clip before, so "hit" is
        // silent from here on.
        game.Run("m:RegisterAnimCallback('attack', says('only'), 1, 0.2, true) m:SetAnimation('attack', ONCE, 0, 0)");
        game.Step(45);
        Assert.Equal(["only"], game.Heard);
    });

    [Fact]
    public void A_callback_at_the_start_fires_in_the_next_frame_and_a_new_list_rearms_the_current_one() => ModelGame.Play(static game =>
    {
        game.Arrive("m", "guard");
        // The animation is requested from within a frame, and the function removes itself so that
        // the loop is requested once only.
        game.Run("m:RegisterAnimCallback('run', says('start'), 2, 0) function everyFrame() everyFrame = nil m:SetAnimation('run', LOOP, 0, 0) end");
        game.Step();
        Assert.Empty(game.Heard);
        game.Step();
        Assert.Equal(["start"], game.Heard);
        game.Step(40);
        // The loop keeps running, but even a loop callback fires only once per play.
        Assert.Empty(game.Heard);

        // Registering for a clip that had no callbacks yet rearms those of the playing one, so
        // "start" comes again without a new play.
        game.Run("m:RegisterAnimCallback('attack', says('other'), 1, 0)");
        game.Step();
        Assert.Equal(["start"], game.Heard);
    });

    /// <summary>"second" is registered last, so it fires first.</summary>
    [Theory]
    [InlineData("", "second first")]
    [InlineData("m:SetAnimation('run', LOOP, 0, 0)", "second")]
    [InlineData("m:SetAnimation('swim', LOOP, 0, 0)", "second")]
    [InlineData("m:SetAnimation('attack', ONCE, 0, 0)", "second first")]
    [InlineData("m:UnRegisterAnimCallback(first) m:UnRegisterAnimCallback(second)", "second")]
    [InlineData("m:RegisterAnimCallback('attack', says('next'), 1, 0.9, true)", "second next")]
    [InlineData("m:UnRegisterAnimCallback(second) m:RegisterAnimCallback('attack', says('next'), 1, 0.9)", "second first next")]
    [InlineData("m:Destroy()", "second")]
    public void A_callback_may_change_everything_while_the_list_is_iterated(string inside, string heard) => ModelGame.Play(game =>
    {
        game.Arrive("m", "guard");
        // Both are due at frame 15, and "second" runs the inserted script before "first" has had
        // its turn. Leaving the clip or replacing its callbacks therefore silences "first", while
        // restarting "attack" does not. Unregistering works at once for "first", and "second" may
        // even remove itself.
        game.Run($"""
            first = m:RegisterAnimCallback('attack', says('first'), 1, 0.5)
            second = m:RegisterAnimCallback('attack', function() hear('second') {inside} end, 1, 0.5)
            m:SetAnimation('attack', ONCE, 0, 0)
            """);
        // Enough for a restart at frame 15 to play all 30 frames again.
        game.Step(50);
        Assert.Equal(heard.Split(' '), game.Heard);
    });

    [Theory]
    [InlineData("guard")]
    [InlineData("guard_gpu")]
    public void A_callback_at_the_end_of_a_loop_comes_once_per_play_also_in_long_frames(string look) => ModelGame.Play(game =>
    {
        AllowGpuSkinning();
        game.Arrive("m", look);
        game.Run("m:RegisterAnimCallback('run', says('round'), 2, 1)");
        for (int play = 0; play < 10; play++)
        {
            game.Run("m:SetAnimation('run', LOOP, 0, 0)");
            // Steps of 0.13 seconds can jump past the end of the clip instead of landing on it,
            // and the callback must still come.
            game.Step(12, 0.13);
            Assert.Equal(["round"], game.Heard);
            // A repeated loop request would not start a new play, so another clip has to come
            // between two rounds.
            game.Run("m:SetAnimation('stat', LOOP, 0, 0)");
            game.Step();
        }
    });

    [Theory]
    [InlineData("guard")]
    [InlineData("guard_gpu")]
    public void A_paused_model_moves_when_it_plays_another_animation(string look) => ModelGame.Play(game =>
    {
        AllowGpuSkinning();
        game.Arrive("m", look);
        foreach (string play in (string[])["m:PlayAnimation('attack')", "m:SetAnimation('attack', ONCE, 0, 0)"])
        {
            game.Run($"m:PauseAnimation() {play}");
            game.Step(10);
            // Ten of 30 frames; the tolerance of 0.05 allows for one and a half frames.
            Assert.Equal(1 / 3f, game.Eval<float>("m:GetCurrentAnimationNormalizedTime()"), 0.05);
            // Leaves "attack", so that the second way of playing it also starts from another clip.
            game.Run("m:PlayAnimation('stat')");
        }
    });

    [Theory]
    [InlineData("guard")]
    [InlineData("guard_gpu")]
    public void A_paused_model_stays_frozen_when_another_clip_is_only_faded_in(string look) => ModelGame.Play(game =>
    {
        AllowGpuSkinning();
        var shown = game.Arrive("m", look).GetInstance();
        game.Run("m:PauseAnimation() m:SetAnimateCrossFade('attack', 0.1)");
        game.Step(10);
        // The fade has named a new clip, but it must not end the pause, so the time stands still
        // until ResumeAnimation.
        Assert.Equal(0, game.Eval<float>("m:GetCurrentAnimationNormalizedTime()"));
        game.Run("m:ResumeAnimation()");
        game.Step(10);
        Assert.Equal(1 / 3f, game.Eval<float>("m:GetCurrentAnimationNormalizedTime()"), 0.05);
        // A look without ObjAnimation falls through to its player for the clip name.
        Assert.Equal("attack", shown.ObjAnimation?.CurrentState().Name ?? shown.ObjPlayerBehaviour!.Player!.PlayingClipName);
    });

    [Fact]
    public void An_unknown_name_is_logged_once_with_all_that_the_model_has() => ModelGame.Play(static game =>
    {
        game.Arrive("m", "hero");
        // Six requests with two wrong names give one line for each name. Errors still fail the job
        // here, so these lines must not be logged as errors.
        game.Run("for i = 1, 3 do m:PlayAnimation('typo') m:PlayAnimation('swim') end");
        Assert.Equal(1, game.Logged("cannot play the animation typo. It has: stat, run, attack"));
        Assert.Equal(1, game.Logged("cannot play the animation swim"));
    });

    /// <summary>Also when scripts want them, since the recording device fails the probe.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Baked_models_that_cannot_move_say_why_once(bool areWanted) => ModelGame.Play(game =>
    {
        CommonConst.OpenAnimationInstance = areWanted;
        // Three models share one message, so it is not repeated for each instance.
        for (int i = 0; i < 3; i++) game.Arrive("m", "guard_gpu");
        Assert.Equal(1, game.Logged("cannot move: CommonConst.OpenAnimationInstance is off"));
    });

    [Theory]
    [InlineData("guard", 0.4f)]
    [InlineData("guard_gpu", 6 / 29f)]
    public void A_pause_holds_the_time_and_only_an_animator_has_a_speed(string look, float after) => ModelGame.Play(game =>
    {
        AllowGpuSkinning();
        game.Arrive("m", look);
        game.Run("m:SetAnimation('attack', ONCE, 0, 0) m:SetAnimationSpeed(2) m:PauseAnimation()");
        game.Step(5);
        Assert.Equal(0, game.Eval<float>("m:GetCurrentAnimationNormalizedTime()"));
        game.Run("m:ResumeAnimation()");
        // At double speed, six frames move the animator by 12 of 30, which is 0.4. The baked look
        // ignores the speed and counts 6 of 29 steps. The extra microsecond keeps rounding from
        // leaving it one step short, at 5/29, far outside the tolerance.
        game.Step(6, ModelGame.FrameSeconds + 1e-6);
        Assert.Equal(after, game.Eval<float>("m:GetCurrentAnimationNormalizedTime()"), 0.001);
    });

    [Theory]
    [InlineData("guard")]
    [InlineData("guard_gpu")]
    public void A_model_from_the_pool_moves_although_its_last_user_paused_it(string look) => ModelGame.Play(game =>
    {
        AllowGpuSkinning();
        var first = game.Arrive("m", look).GetInstanceObj();
        game.Run("m:RegisterAnimCallback('stat', says('old'), 2, 0.9) m:SetAnimation('attack', ONCE, 1, 0) m:PauseAnimation() m:Destroy()");
        game.Step();
        // Proves that the object was reused; with a new one the test would show nothing about
        // leftovers.
        Assert.Same(first, game.Arrive("m", look).GetInstanceObj());
        float before = game.Eval<float>("m:GetCurrentAnimationNormalizedTime()");
        game.Step(40);
        Assert.NotEqual(before, game.Eval<float>("m:GetCurrentAnimationNormalizedTime()"));
        // The first user's loop callback on "stat" must not pass to the next user.
        Assert.Empty(game.Heard);
    });

    [Fact]
    public void Without_a_back_end_requests_are_remembered_and_only_the_time_query_logs() => ModelGame.Play(static game =>
    {
        // AllowGpuSkinning is left out on purpose, so this look has nothing to play its clips
        // with.
        game.Arrive("m", "guard_gpu");
        Assert.True(game.Eval<bool>("m:SetAnimation('run', LOOP, 0, 0)"));
        Assert.True(game.Eval<bool>("m:IsInAnimationPlayingState('run')"));
        Assert.Equal(0, game.Eval<float>("m:GetAnimateLength('run')"));
        // ErrorsOf keeps the expected error from failing the job; the line still reaches the log,
        // where it is counted.
        game.ErrorsOf(() => game.Run("m:GetCurrentAnimationNormalizedTime()"));
        Assert.Equal(1, game.Logged("[AnimManager] GetNormalize Failed!"));
    });
}
