/*
 * Checks the effect components of a story one at a time, without playing a timeline. Load brings
 * in the "effects" story, Show activates one of its objects so that its component starts, and the
 * test then counts frames and reads materials, textures or pixels. A frame lasts about 1/30 s, so
 * the step counts translate directly into the durations given to the effects. The full-screen fade
 * and the screen effect object are created by static calls and need no story. The last test plays
 * a whole story and compares the screen before, during and after it.
 */
using Client.Cutscenes;
using Client.Toolkit;
using EbonEngine;

namespace Actor.Tests;

/// <summary>The components that act by themselves in a story. Screenshots are saved in the test program's folder "screenshots".</summary>
public sealed class StoryEffectTests
{
    /// <summary>
    /// The callback may come some frames later, so the script stores the root in "story" and the
    /// frames run until it is set.
    /// </summary>
    static Transform Load(ModelGame game)
    {
        game.Run("OlvistaMgr.New():LoadCinema('effects', function(root) story = root end)");
        game.StepUntil("story");
        return game.Eval<GameObject>("story").Transform;
    }

    /// <summary>
    /// Activating the object is what starts its effect, so a test's frame count begins here. An
    /// unknown name fails at once with a null reference.
    /// </summary>
    static GameObject Show(Transform root, string name)
    {
        var shown = root.Find(name)!.GameObject;
        shown.Active = true;
        return shown;
    }

    [Fact]
    public void A_fade_changes_only_its_own_actor_and_ends_in_its_last_alpha() => ModelGame.Play(static game =>
    {
        var root = Load(game);
        var fade = Show(root, "Fading").Get<CinemaFadeOutObject>()!;
        // Thirty frames are one second and leave the alpha at a half; 31 more pass the end of the
        // two seconds, where the alpha is exactly 0 and the component has disabled itself.
        game.Step(30);
        var material = root.Find("Fading/b")!.Get<SkinnedMeshRenderer>()!.SharedMaterial!;
        Assert.Equal("J/Character/Unlit/Transparent", material.Shader.Name);
        Assert.Equal(0.5f, material.Color.A, 0.01f);
        // The other actor's material has to keep its alpha, so the fade must not write to a
        // material that both share.
        Assert.Equal(1, root.Find("Plain")!.Get<SkinnedMeshRenderer>()!.SharedMaterial!.Color.A);
        game.Step(31);
        Assert.Equal((false, 0f), (fade.Enabled, material.Color.A));

        // Starts the finished fade again, from 0 to 0.5 within one second. After 6 frames, or 0.2
        // s, the alpha is 0.2 * 0.5 = 0.1, and after 31 frames it is exactly the last value.
        fade.SetArg(0, 0.5f, 1);
        game.Step(6);
        Assert.Equal(0.1f, material.Color.A, 0.01f);
        game.Step(25);
        Assert.Equal(0.5f, material.Color.A);
    });

    [Fact]
    public void A_dissolve_steps_the_shared_material_and_restores_it() => ModelGame.Play(static game =>
    {
        var map = new Texture(4, 4);
        // Registered before the story loads, so that the dissolve finds this very texture and the
        // test can recognise it in the material.
        BuiltinResources.Add("Textures/DissolveMap3", () => map);
        var root = Load(game);
        var shared = root.Find("Plain")!.Get<SkinnedMeshRenderer>()!.SharedMaterial!;
        var actor = Show(root, "Dissolving");
        actor.Get<CinemaDisolveEffect>()!.SetArg(2);
        // After 9 frames the threshold is still 0, and 30 frames later it is 0.5. Another 60 would
        // carry it to 1.5, but it has to stop just above 1.
        game.Step(9);
        Assert.Equal(("J/ModelEffect/DissolveEffect", 0f, map), (shared.Shader.Name, shared.GetFloat("_DissolveThreshold"), shared.GetTexture("_DissolveMap")));
        game.Step(30);
        Assert.Equal(0.5f, shared.GetFloat("_DissolveThreshold"), 0.001f);
        game.Step(60);
        Assert.InRange(shared.GetFloat("_DissolveThreshold"), 1, 1.02f);
        // The dissolve changes the material that the plain actor uses too, so destroying the
        // dissolving actor has to put the original shader back.
        EngineObject.DestroyNow(actor);
        Assert.Equal("J/Character/Lit", shared.Shader.Name);
    });

    [Fact]
    public void A_dissolve_follows_the_map_that_the_game_ships() => ModelGame.Play(static game =>
    {
        var root = Load(game);
        // Hidden so that the burning actor alone makes a screenshot differ from the empty one.
        root.Find("Plain")!.GameObject.Active = false;
        var empty = game.Screenshot();
        var dissolve = Show(root, "Burning").Get<CinemaDisolveEffect>()!;
        dissolve.flyFactor = 0;
        dissolve.SetArg(1);
        // The area of the undissolved actor, against which the later areas are measured.
        int whole = CoveredAt(0);
        Assert.InRange(whole, 2000, 20_000);
        // Half of the map is 0.125 and the other half 0.875, so nothing changes in between.
        Assert.InRange(CoveredAt(0.3f), whole * 0.4, whole * 0.6);
        Assert.InRange(CoveredAt(0.7f), whole * 0.4, whole * 0.6);
        Assert.Equal(0, CoveredAt(1));

        int CoveredAt(float threshold)
        {
            // Frames only run forward, so the calls have to come with rising thresholds: 0, 0.3,
            // 0.7 and then 1.
            game.StepUntil(() => dissolve.dissolveFactor >= threshold);
            // Counts the pixels that the actor still covers, which are those that differ from the
            // empty scene.
            return empty.Zip(game.Screenshot(saveAs: Picture($"map-{threshold * 10:F0}"))).Count(static pair => pair.First != pair.Second);
        }
    }, openGl: true);

    [Fact]
    public void A_blur_holds_shrinks_in_13_frames_and_is_ready_again() => ModelGame.Play(static game =>
    {
        var blur = Show(Load(game), "Blurring").Get<CinemaMotionBlur>()!;
        blur.mLastTime = 0.15f;
        // The hold of 0.15 s takes 5 frames. The distance then shrinks by 0.02 a frame, so 0.26
        // lasts 13 frames, and in the last case 0.1 lasts 5 after a hold of 2.
        Run(frames: 5 + 13, distance: 0.26f);
        blur.Enabled = true;
        Run(frames: 5 + 13, distance: 0.26f);
        blur.init(2, 0.1f, 1, 0.05f, 0);
        blur.Enabled = true;
        Run(frames: 2 + 5, distance: 0.1f);

        void Run(int frames, float distance)
        {
            game.Step(frames - 1);
            Assert.True(blur.Enabled);
            game.Step();
            // On ending, the component has restored its starting distance, so enabling it is
            // enough to run it again, and it has given back its borrowed render textures.
            Assert.Equal((false, distance, 0), (blur.Enabled, blur.mSampleDist, RenderTexture.BorrowedCount));
        }
    });

    /// <summary>
    /// A quarter and half of the way through, mode 0 rises linearly, mode 1 falls linearly, and
    /// mode 2 follows half a sine wave: sin 45° is 0.707 and sin 90° is 1.
    /// </summary>
    [Theory]
    [InlineData(0, 0.25f, 0.5f)]
    [InlineData(1, 0.75f, 0.5f)]
    [InlineData(2, 0.707f, 1)]
    public void A_screen_fade_holds_follows_its_mode_and_removes_itself(int mode, float atQuarter, float atHalf) => ModelGame.Play(game =>
    {
        var fade = CinemaFadeInOut.BeginFade();
        // The cover holds for 0.5 s, or 15 frames, and then changes for 2 s, or 60 frames. The
        // readings fall on frames 5, 30 and 45, and at frame 78 the whole effect is over.
        fade.Init(0.5f, 2, new Color(1, 0, 0, 1), (CinemaFadeInOut.FADEMODE)mode);
        var cover = GameObject.FindAll<UITexture>().Single(static texture => texture.Transform.Parent!.Name == "FadeInOutPanel");
        // Kept in a local, because the texture can no longer be reached through the cover once
        // that is destroyed.
        var pixel = cover.mainTexture;
        game.Step(5);
        Assert.Equal(1, cover.alpha);
        game.Step(25);
        Assert.Equal(atQuarter, cover.alpha, 0.01f);
        game.Step(15);
        Assert.Equal(atHalf, cover.alpha, 0.01f);
        game.Step(33);
        Assert.True(fade == null && cover == null && pixel == null);
    });

    [Fact]
    public void A_screen_effect_object_lasts_for_its_duration() => ModelGame.Play(static game =>
    {
        CinemaUIEffect.Create().Init(0.45f, "spray");
        // 0.45 s are 13.5 frames of 1/30 s, which is why the object is still there after 14 frames
        // and gone after 15.
        game.Step(14);
        Assert.NotNull(GameObject.Find("CinemaUIEffect"));
        game.Step();
        Assert.Null(GameObject.Find("CinemaUIEffect"));
    });

    [Fact]
    public void Each_effect_shows_on_the_screen() => ModelGame.Play(static game =>
    {
        var root = Load(game);
        var plain = game.Screenshot();
        foreach (string name in (string[])["Blurring", "Blooming", "Fading", "Dissolving"])
        {
            var shown = Show(root, name);
            // The blur ends by itself, so it is looked at earlier than the others.
            game.Step(name == "Blurring" ? 7 : 18);
            var picture = game.Screenshot(saveAs: Picture(name));
            // The lower limit shows that the effect is visible, and the upper one that it does not
            // change more than half of the screen.
            Assert.InRange(plain.Zip(picture).Count(static pair => pair.First != pair.Second), 200, plain.Length / 2);
            EngineObject.DestroyNow(shown);
            Assert.Equal(plain, game.Screenshot());
        }

        CinemaFadeInOut.BeginFade().Init(1, 1, new Color(1, 0, 0, 1), CinemaFadeInOut.FADEMODE.FADE_OUT);
        game.Step(2);
        // During the hold the cover is opaque, so the one colour left on the whole screen is that
        // of the fade.
        Assert.Equal([new Color32(255, 0, 0, 255)], game.Screenshot().Distinct());
    }, openGl: true);

    [Fact]
    public void A_story_takes_over_the_screen_and_gives_it_back() => ModelGame.Play(static game =>
    {
        game.Arrive("hero", "lantern");
        var before = game.Screenshot();
        game.Run("require 'stories' loadCrossing()");
        game.StepUntil("story");
        game.Run("director:Play()");
        // Frame 27 shows the wide shot and frame 45 the close one. By frame 75 the two seconds of
        // the story are over, and the screen must equal the first picture exactly.
        game.Step(27);
        var wide = game.Screenshot(saveAs: Picture("wide"));
        Assert.Equal(new Color32(0xa0, 0xc8, 0xe8, 255), wide[^1]);
        game.Step(18);
        Assert.NotEqual(wide, game.Screenshot(saveAs: Picture("close")));
        game.Step(30);
        Assert.Equal(before, game.Screenshot());
    }, openGl: true);

    static string Picture(string name) =>
        Path.Combine(Directory.CreateDirectory(Path.Combine(AppContext.BaseDirectory, "screenshots")).FullName, $"story-{name}.png");
}
