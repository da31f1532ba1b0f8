/*
 * Runs Lua scripts against avatars shown on UI sprites and checks, pixel by pixel, what each
 * script changed on the screen. Stage shows a paused hero on the left sprite over plain grey;
 * After runs a script, renders one frame of no duration and returns the picture; Changes lists the
 * pixels that differ between two pictures. Since After leaves the script's effects in place, many
 * steps build on the state left by the ones before, and their order matters. Limits come from
 * positions in the picture or from the size of the model.
 */
using Client.Actor;
using Client.Core;
using Client.Toolkit;
using EbonEngine;

namespace Actor.Tests;

/// <summary>Avatars in a window, on real OpenGL. Time stands still, so a screenshot differs from the one before only by what a script has changed.</summary>
public class AvatarPictureTests
{
    readonly record struct Change(int X, int Y, Color32 Before, Color32 After)
    {
        /// <summary>
        /// Exact equality, so a pixel already blended with the model's edge does not count as
        /// background.
        /// </summary>
        public bool WasBackground => Before == Background;
        /// <summary>
        /// Holds also when a channel stays equal; only a channel that gets brighter breaks it.
        /// </summary>
        public bool Darkens => After.R <= Before.R && After.G <= Before.G && After.B <= Before.B;
    }

    static readonly Color32 Background = new(128, 128, 128);

    [Fact]
    public void The_sprite_shows_the_model_until_the_avatar_is_destroyed() => ModelGame.Play(static game =>
    {
        var plain = Stage(game);
        var model = Changes(Empty, plain);
        Assert.InRange(model.Length, 600, 6000);
        // The right sprite is transparent, so the model may appear only in the left half.
        Assert.All(model, static pixel => Assert.InRange(pixel.X, 0, ModelGame.Width / 2));
        // Upright: skin at the top, blue cloth below.
        int top = model.Max(static pixel => pixel.Y);
        var face = Assert.Single(model, pixel => pixel.Y == top - 4 && pixel.X == (int)game.OnScreen("left").X);
        Assert.True(face.After.R > face.After.B);
        Assert.Contains(model, static pixel => pixel.After.B > 2 * pixel.After.R);

        // Only colours above white are filtered differently.
        var hdr = After(game, "a:ReCreateHDRFullTexture()");
        Assert.InRange(Changes(plain, hdr).Length, 0, model.Length / 10);
        // An inactive avatar keeps its last picture, so turning the model must not show until it
        // is active again in the next line.
        Assert.Empty(Changes(hdr, After(game, "a:SetActive(false) m:SetRotateZ(90)")));
        Assert.NotEmpty(Changes(hdr, After(game, "a:SetActive(true)")));
        Assert.Empty(Changes(Empty, After(game, "a:Destroy(true)")));
    }, openGl: true);

    [Fact]
    public void Each_effect_adds_its_own_pixels_and_closing_it_restores_the_image() => ModelGame.Play(static game =>
    {
        var plain = Stage(game);
        var model = Changes(Empty, plain);
        int feet = model.Min(static pixel => pixel.Y), head = model.Max(static pixel => pixel.Y);
        // Opens one effect, demands a visible change, then closes it and demands the plain picture
        // back, so the effects tried here do not influence each other.
        Change[] Try(string effect)
        {
            var changes = Changes(plain, After(game, $"effects.{effect}(a, true)"));
            Assert.True(changes.Length > 25, $"{effect} changes {changes.Length} pixels");
            Assert.Empty(Changes(plain, After(game, $"effects.{effect}(a, false)")));
            return changes;
        }
        static Change[] Outside(Change[] changes)
        {
            // The rest are the model's edge pixels.
            Change[] outside = [.. changes.Where(static pixel => pixel.WasBackground)];
            // Of 400 changed pixels, for example, at least 300 must lie on former background.
            Assert.InRange(outside.Length, changes.Length * 3 / 4, changes.Length);
            return outside;
        }

        var mirror = Outside(Try("mirror"));
        Assert.All(mirror, pixel => Assert.InRange(pixel.Y, 0, feet + 6));
        var fading = Outside(Try("fadingMirror"));
        // The fading reflection must end at least 10 rows above the full one's lowest row, yet
        // still reach 15 rows below the feet.
        Assert.InRange(fading.Min(static pixel => pixel.Y), mirror.Min(static pixel => pixel.Y) + 10, feet - 15);

        // Half-transparent red over grey, even where limbs overlap.
        var shadow = Outside(Try("shadow"));
        // Half of red 255 and half of grey 128 give about 191, and green drops to 64. Blending
        // twice where limbs overlap would give about 223 and 32, outside both ranges.
        Assert.InRange(shadow.Max(static pixel => pixel.After.R), 189, 194);
        Assert.InRange(shadow.Min(static pixel => pixel.After.G), 62, 66);

        foreach (string outline in (string[])["softOutline", "outline"])
        {
            var rim = Outside(Try(outline));
            // The rim must be reddish and reach between 1 and 12 rows above the head.
            Assert.All(rim, static pixel => Assert.True(pixel.After.R > pixel.After.G));
            Assert.InRange(rim.Max(static pixel => pixel.Y), head + 1, head + 12);
        }

        var shade = Try("selfShadow");
        // A shadow on the model itself may only darken it and must leave the background alone; the
        // next limit makes sure that part of the model stays lit.
        Assert.All(shade, static pixel => Assert.True(pixel.Darkens && !pixel.WasBackground));
        Assert.InRange(shade.Length, 0, model.Length * 3 / 4);

        Assert.All(Try("border"), pixel => Assert.InRange(pixel.Y, ModelGame.Height / 2, head));

        // Comes last because the sprite's colour and the single-colour mode are not reset.
        var silhouette = Changes(Empty, After(game, "left.color = GREEN a.ShowSingleColor = true"));
        // Pixels must be exactly green. Half the model's area suffices, as edges are blended.
        Assert.InRange(silhouette.Count(static pixel => pixel.After == new Color32(0, 255, 0)), model.Length / 2, model.Length);
    }, openGl: true);

    [Fact]
    public void The_shadow_and_the_fading_reflection_fade_with_the_model() => ModelGame.Play(static game =>
    {
        Stage(game);
        foreach (string effect in (string[])["shadow", "fadingMirror"])
        {
            int full = Strength(alpha: 1);
            // With a full strength of 100000, half alpha must give between 40000 and 60000, and
            // alpha 0 at most 2000.
            Assert.Equal(0.5, Strength(alpha: 0.5f) / (double)full, tolerance: 0.1);
            Assert.InRange(Strength(alpha: 0), 0, full / 50);

            // The sum of all that the effect changes around the model.
            int Strength(float alpha)
            {
                // The reference picture has the model at the same alpha, so the model's own fading
                // does not enter the sum.
                var without = After(game, $"m:SetFadeOutEffect({alpha}, {alpha}, 100, nil)");
                var changes = Changes(without, After(game, $"effects.{effect}(a, true)"));
                game.Run($"effects.{effect}(a, false)");
                // Only former background counts, which leaves out changes on the model itself.
                return changes.Where(static pixel => pixel.WasBackground)
                    .Sum(static pixel => Math.Abs(pixel.After.R - pixel.Before.R) + Math.Abs(pixel.After.G - pixel.Before.G) + Math.Abs(pixel.After.B - pixel.Before.B));
            }
        }
    }, openGl: true);

    [Fact]
    public void Seen_from_its_plane_the_mirror_shows_the_same_faces_upside_down() => ModelGame.Play(static game =>
    {
        Stage(game);
        // The camera looks level from the height of the mirror plane, so model and reflection
        // should be symmetrical about the middle row.
        var image = After(game, "a:SetCameraArg(Vector3.New(0, -1, 0), Vector3.New(0, 180, 0), 50) effects.mirror(a, true)");
        // Reverses the order of the rows but not the pixels within them, which flips the picture
        // upside down. A reflection that showed back faces would not match it.
        Color32[] flipped = [.. image.Chunk(ModelGame.Width).Reverse().SelectMany(static row => row)];
        int covered = Changes(Empty, image).Length;
        Assert.InRange(covered, 1200, 12000);
        Assert.InRange(Changes(image, flipped).Length, 0, covered / 10);
    }, openGl: true);

    [Fact]
    public void Outlines_keep_their_own_values_and_outlive_each_other() => ModelGame.Play(static game =>
    {
        Stage(game);
        game.Arrive("other", "hero");
        var alone = After(game, "other:SetPosition(0, 500, 0) effects.softOutline(a, true, RED)");
        var both = After(game, "right.alpha = 1 b = show(other, right) b:SetOpenSoftOutline(true, GREEN, 2, 0.65, 0.25, 0.9)");
        // Opening the second outline must leave the first avatar's half untouched, and closing the
        // first below must leave the second's half untouched.
        Assert.All(Changes(alone, both), static pixel => Assert.InRange(pixel.X, ModelGame.Width / 2, ModelGame.Width));
        Assert.Contains(Changes(alone, both), static pixel => pixel.After.G > 200 && pixel.After.R < 50);
        Assert.All(Changes(both, After(game, "effects.softOutline(a, false)")), static pixel => Assert.InRange(pixel.X, 0, ModelGame.Width / 2));
        game.Run("effects.softOutline(a, true, RED)");
        // With the second avatar gone, the first must look just as it did before that avatar
        // existed, outline included.
        Assert.Empty(Changes(alone, After(game, "b:Destroy(true)")));
        // Colours may shift in the new texture, but no pixel of model or outline may fall back to
        // background.
        Assert.DoesNotContain(Changes(alone, After(game, "a:ReCreateHDRFullTexture()")), static pixel => pixel.After == Background);

        // An open mode accepts new values.
        After(game, "effects.softOutline(a, false) effects.outline(a, true, RED)");
        Assert.Contains(new Color32(0, 255, 0), After(game, "effects.outline(a, true, GREEN)"));
    }, openGl: true);

    [Fact]
    public void Bloom_glows_around_the_bright_parts_wherever_the_camera_goes() => ModelGame.Play(static game =>
    {
        var plain = Stage(game);
        var glow = Changes(plain,
            After(game, "a:SetCameraPosition(Vector3.New(1, 2, 0)) a:OpenBloomEffect(1, 0, 0.1, 3, 2, 2) a:SetCameraPosition(Vector3.New(0, 3.04, 0))"));
        int head = Changes(Empty, plain).Max(static pixel => pixel.Y);
        // Brighter pixels above the head can only be glow, since the model does not reach there.
        Assert.Contains(glow, pixel => pixel.WasBackground && pixel.Y > head && pixel.After.R > Background.R);
        // The dark legs are masked out.
        Assert.All(glow, static pixel => Assert.InRange(pixel.Y, ModelGame.Height / 2 - 5, ModelGame.Height));
    }, openGl: true);

    [Fact]
    public void An_anti_aliased_perspective_avatar_takes_all_effects_at_once() => ModelGame.Play(static game =>
    {
        Stage(game);
        CommonConst.Avatar3DCameraUse24Depth = true;
        // The avatar is created anew after the setting is switched on, and the sample count below
        // confirms that its target took it up.
        var image = After(game, "a:Destroy(true) CommonConst.AvatarUseAntiAliasing = true a = show(m, left) m:SetRotateByEuler(Vector3.zero)");
        var camera = game.Eval<Camera>("a:GetAvatarCamera()");
        Assert.Equal(2, camera.Target!.Samples);
        camera.Orthographic = false;
        camera.FieldOfView = 20;
        string selfShadow = "a:SetOpenSelfShadow(true, 512, Vector3.New(60, 180, 0), m:GetPosition() + Vector3.New(0, 9.5, 5))";
        // Effects pile up, as none is closed. The empty first step takes in the change to a
        // perspective camera, so its picture may differ freely and becomes the base for the next.
        foreach (string step in (string[])["", "effects.shadow(a, true)", "effects.mirror(a, true)",
            "effects.softOutline(a, true, GREEN)", selfShadow, "a:GetImageEffect()"])
        {
            var next = After(game, step);
            var changes = Changes(image, next);
            Assert.True(changes.Length > 25, $"{step} changes {changes.Length} pixels");
            // The earlier image stays, on a background that is still transparent.
            if (step != "") Assert.InRange(changes.Count(static pixel => pixel.After == Background), 0, 20);
            // A pixel in column 30 at half height, beside the model, must stay grey: no effect may
            // fill the avatar's empty area.
            Assert.Equal(Background, next[ModelGame.Height / 2 * ModelGame.Width + 30]);
            image = next;
        }
    }, openGl: true);

    [Fact]
    public void The_effect_cameras_show_a_baked_model_in_the_pose_of_its_animated_twin() => ModelGame.Play(static game =>
    {
        // Set before the models arrive, so that the baked one is shown with GPU skinning.
        CommonConst.OpenAnimationInstance = true;
        Stage(game);
        // Moves the hero out of the avatar's view, so that only the guards are compared.
        game.Run("m:SetPosition(0, 500, 0)");
        game.Arrive("twin", "guard");
        game.Arrive("baked", "guard_gpu");
        game.Run("twin:SetAnimation('attack', ONCE, 0, 0) baked:SetAnimation('attack', ONCE, 0, 0)");
        // A little more than a frame, so that rounding never picks the previous baked frame.
        game.Step(15, ModelGame.FrameSeconds + 1e-6);
        Color32[] Show(string shown, string other) =>
            After(game, $"{other}:SetPosition(0, 500, 0) a:ChangeModel({shown}) {shown}:SetRotateByEuler(Vector3.New(0, 90, 0))");

        var before = Show("twin", "baked");
        foreach (string effect in (string[])["effects.shadow(a, true)", "effects.softOutline(a, true)",
            "effects.fadingMirror(a, true)", "a:OpenBloomEffect(1, 0, 0.1, 3, 2, 2)"])
        {
            game.Run(effect);
            var expected = Show("twin", "baked");
            int added = Changes(before, expected).Length, wrong = Changes(expected, Show("baked", "twin")).Length;
            Assert.True(added > 50 && wrong < 25, $"{effect} adds {added} pixels, and {wrong} differ");
            // Effects stay open, so the next one is measured against the picture that already
            // contains this one.
            before = expected;
        }
    }, openGl: true);

    [Fact]
    public void An_avatar_with_nothing_in_view_is_blank_and_renders_nothing_until_its_model_is_back() => ModelGame.Play(static game =>
    {
        Stage(game);
        var shown = After(game, "effects.shadow(a, true) effects.mirror(a, true) effects.softOutline(a, true)");
        // The second case hides the model while the avatar is inactive, so it must notice the
        // empty view on being activated.
        foreach (string hide in (string[])["m:SetHideObject(true)", "a:SetActive(false) m:SetHideObject(true)"])
        {
            After(game, hide);
            Assert.Empty(Changes(Empty, After(game, "a:SetActive(true)")));
            // A blank picture alone would not show that the cameras had stopped rendering.
            Assert.All(AvatarSteps.Cameras(), static camera => Assert.True(camera.Skipped));
            game.Run("m:SetHideObject(false)");
            // Taken without a step in between: the avatar and its three effects must be back in
            // the very next picture.
            Assert.Empty(Changes(shown, game.Screenshot(0)));
        }
    }, openGl: true);

    [Fact]
    public void A_clipping_panel_clips_the_avatar_in_each_display_mode() => ModelGame.Play(static game =>
    {
        Stage(game);
        var panel = game.Eval<UISprite>("left").panel!;
        // Centre and size: 600 high around y = 300 spans 0 to 600, the upper half of the screen.
        panel.baseClipRegion = new(0, 300, 1440, 600);
        foreach (string mode in (string[])["", "effects.outline(a, true, GREEN)", "effects.border(a, true)", "a.ShowSingleColor = true"])
        {
            // Clipping is switched off again in each round, to get the whole picture in the new
            // mode first.
            panel.clipping = UIDrawCall.Clipping.None;
            var whole = After(game, mode);
            panel.clipping = UIDrawCall.Clipping.SoftClip;
            var clipped = After(game, "");
            Assert.All(Changes(Empty, clipped), static pixel => Assert.InRange(pixel.Y, ModelGame.Height / 2, ModelGame.Height));
            // The clipped part may extend 10 rows above the middle, where the soft edge fades.
            Assert.All(Changes(whole, clipped), static pixel => Assert.InRange(pixel.Y, 0, ModelGame.Height / 2 + 10));
            // The avatar has to reach into the lower half, or clipping would have nothing to
            // remove.
            Assert.Contains(Changes(Empty, whole), static pixel => pixel.Y < ModelGame.Height / 2);
        }
    }, openGl: true);

    [Fact]
    public void The_shadow_blur_softens_the_planar_shadow() => ModelGame.Play(static game =>
    {
        var plain = Stage(game);
        int sharp = Changes(plain, After(game, "effects.shadow(a, true)")).Length;
        var blur = AvatarSteps.Cameras()[0].GameObject.Add<AvatarShadowBlur>();
        blur.radius = 6;
        int coarse = Changes(plain, After(game, "")).Length;
        blur.iterations = 2;
        int soft = Changes(plain, After(game, "")).Length;
        // Blurring spreads the shadow over more pixels. With 1000 sharp and 1600 coarse pixels,
        // the second iteration must give more than 2000 and fewer than 4000.
        Assert.True(sharp < coarse && coarse * 5 / 4 < soft && soft < sharp * 4, $"{sharp}, {coarse}, {soft}");
    }, openGl: true);

    [Fact]
    public void The_model_light_colours_and_shadows_the_model() => ModelGame.Play(static game =>
    {
        Stage(game);
        // The baseline has the light at intensity 0, so the next difference is the light's
        // contribution alone.
        var unlit = After(game, "m:ChangeMaterialShader(ShaderManager.GetInstance():FindShader 'J/Character/UILit') light.Intensity = 0");
        var lit = After(game, "light.color, light.Intensity = GREEN, 1 light:SetForward(-1, -0.4, -0.4)");
        var light = Changes(unlit, lit);
        Assert.InRange(light.Length, 200, 6000);
        // A green light must raise green and leave red exactly as it was.
        Assert.All(light, static pixel => Assert.True(pixel.After.G > pixel.Before.G && pixel.After.R == pixel.Before.R));

        var shade = Changes(lit, After(game, "light:Enable() light:SetMainRoleTsf(m:GetTransform())"));
        // Some lit pixels must fall into shadow, but at most three quarters of them.
        Assert.InRange(shade.Length, 20, light.Length * 3 / 4);
        Assert.All(shade, static pixel => Assert.True(pixel.Darkens));
        Assert.Empty(Changes(lit, After(game, "light.shadow = false")));
        // Switched on again but without its texture, the shadow must vanish and leave the lit
        // picture, not darken the model.
        Assert.Empty(Changes(lit, After(game, "light.shadow = true light:TryDestroyRenderTexture()")));
    }, openGl: true);

    [Fact]
    public void The_demo_shows_its_eight_avatars() => ModelGame.Play(static game =>
    {
        game.StepUntil("#avatars == 8");
        game.Step(2);
        // Blue cloth marks a model, as in the first test; Index pairs each pixel with its place in
        // the picture.
        var blue = game.Screenshot().Index().Where(static pixel => pixel.Item.B > pixel.Item.R + 50).Select(static pixel => pixel.Index);
        Assert.Equal(8,
            blue.Select(static index => (index % ModelGame.Width * 4 / ModelGame.Width, index / ModelGame.Width * 2 / ModelGame.Height)).Distinct().Count());
    }, openGl: true, sources: "tests/Pictures/avatars");

    /// <summary>
    /// Builds a new array at each call, the size of a screenshot.
    /// </summary>
    static Color32[] Empty => [.. Enumerable.Repeat(Background, ModelGame.Width * ModelGame.Height)];

    /// <summary>Shows the hero, facing the camera, and returns that image.</summary>
    static Color32[] Stage(ModelGame game)
    {
        new GameObject("Sun").Add<Light>().Transform.EulerAngles = new(30, 200, 0);
        game.Camera.Background = Background;
        game.ShowHero();
        // Pausing and a fixed rotation keep the model the same from picture to picture, and alpha
        // 0 hides the right sprite.
        game.Run("m:SetRotateByEuler(Vector3.zero) m:PauseAnimation() right.alpha = 0");
        game.Step(2);
        return After(game, "");
    }

    static Color32[] After(ModelGame game, string script)
    {
        game.Run(script);
        // One frame lets the script's changes reach the avatar's picture; its length of 0 keeps
        // animations where they are.
        game.Step(1, 0);
        return game.Screenshot(0);
    }

    /// <summary>
    /// The channel differences must sum to more than 6, so 2 in each channel is ignored. An index
    /// splits into column (remainder) and row (quotient) by the screen's width: at a width of 100,
    /// index 250 is X 50, Y 2.
    /// </summary>
    static Change[] Changes(Color32[] before, Color32[] after) =>
    [
        .. Enumerable.Range(0, before.Length)
            .Where(i => Math.Abs(before[i].R - after[i].R) + Math.Abs(before[i].G - after[i].G) + Math.Abs(before[i].B - after[i].B) > 6)
            .Select(i => new Change(i % ModelGame.Width, i / ModelGame.Width, before[i], after[i])),
    ];
}
