/*
 * Runs particle systems in a Stage and compares their particle counts and drawn quads with values
 * worked out by hand. Make builds a system with a fixed seed, stage.Step lets frames of a given
 * length pass, and Corners and Places read back what the last frame drew. The expected counts rest
 * on one rule: a particle is spawned at time 0 and then at every 1 / rate, while one due exactly
 * at the end of a step belongs to the next step. Particles reach the draws only when a camera sees
 * them, so the constructor places one in front of the origin.
 */
using System.Numerics;
using EbonEngine;

namespace Engine.Tests;

public sealed class ParticleSystemTests : IDisposable
{
    readonly Stage stage = new();
    readonly Material material = new(Shader.Find("Additive"));

    public ParticleSystemTests() => new GameObject("Camera").Add<Camera>().Transform.Position = new(0, 0, -10);
    public void Dispose() => stage.Dispose();

    /// <summary>Ten particles a second that live for a second, each flying forward.</summary>
    ParticleSystem Make(Action<ParticleSystem>? settle = null, GameObject? parent = null)
    {
        // The object stays inactive until settle has run, so the system is first enabled with its
        // seed and settings in place. Set later, a setting such as PlayAutomatically would miss
        // the start.
        var place = new GameObject("Particles", parent?.Transform) { Active = false };
        var system = place.Add<ParticleSystem>();
        system.SharedMaterial = material;
        system.Seed = 7;
        settle?.Invoke(system);
        place.Active = true;
        return system;
    }

    /// <summary>The corners of all quads drawn in the last frame, four of each.</summary>
    Vector3[] Corners() => [.. stage.Draws.SelectMany(static draw =>
        draw.Mesh.GetStream<Vector3>(VertexStream.Position).Slice(draw.Call.FirstQuad * 4, draw.Call.QuadCount * 4).ToArray())];

    /// <summary>The centres of the quads.</summary>
    Vector3[] Places() => [.. Corners().Chunk(4).Select(static corners => (corners[0] + corners[2]) / 2)];

    [Fact]
    public void Particles_spawn_at_their_rate_and_die_after_their_lifetime()
    {
        var system = Make(static system => (system.EmissionRate, system.StartLifetime) = (8, 2));
        stage.Step(2, 0.25);
        Assert.Equal(4, system.ParticleCount);   // at 0, 0.125, 0.25 and 0.375
        stage.Step(8, 0.25);
        // At 2.5 s the particles born from 0.625 to 2.375 are alive, which are 15. The one of 0.5
        // has just reached its age of 2, and the one due at 2.5 is not spawned yet.
        Assert.Equal(15, system.ParticleCount);
        system.Stop();
        stage.Step();
        // The stopped system leaves out the particle due at 2.5, and its living ones stay.
        Assert.Equal(15, system.ParticleCount);
        stage.Step(1, 1);
        // Just after 3.5 s those born from 1.625 to 2.375 remain. A stopped system counts as
        // playing until the last of them has died.
        Assert.Equal(7, system.ParticleCount);
        stage.Step(1, 1);
        Assert.Equal(0, system.ParticleCount);
        Assert.False(system.Playing);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_jump_in_time_gives_the_same_particles_as_many_small_steps(bool inWorld)
    {
        // Both systems get the same settings and, from Make, the same seed, so their random
        // lifetimes, speeds and places must agree particle by particle.
        void Settle(ParticleSystem system)
        {
            system.Shape = EmitterShape.Sphere;
            system.Radius = 0.5f;
            system.Gravity = 2;
            system.InWorld = inWorld;
            // Four seconds are five and a third cycles of 0.75 s, so the jump has to go through
            // several cycles and end inside one.
            system.Duration = 0.75f;
            system.Lifetimes = new(0.5f, 1);
            system.Speeds = new(0.2f, 1);
            // The bursts are deliberately out of order in time: the list need not be sorted.
            system.Bursts = [new(0.5f, 3), new(0.25f, 2)];
            system.SpeedOverLife = Curve.Through((0, 2), (1, 0));
        }
        var stepped = Make(Settle);
        stage.Step(64, 1 / 16.0);
        var expected = Places();
        // Without this, the quads of the first system would be among those seen from the second.
        EngineObject.DestroyNow(stepped.GameObject);
        Make(Settle);
        stage.Step(1, 4);
        var seen = Places();
        // Guards against a comparison of two empty or nearly empty pictures, which would pass
        // without proving anything.
        Assert.True(expected.Length > 8);
        Assert.Equal(expected.Length, seen.Length);
        foreach (var (a, b) in expected.Zip(seen)) Assert.True(Vector3.Distance(a, b) < 0.001f, $"{a} and {b}");
    }

    [Fact]
    public void A_seed_takes_effect_until_the_first_particle_is_spawned()
    {
        Vector3[] Picture(int seed, int lateSeed)
        {
            // Not built by Make: the system is already active when the seed is set, which still
            // counts because no particle has been spawned before the first step.
            var system = new GameObject("Running").Add<ParticleSystem>();
            system.SharedMaterial = material;
            system.Radius = 2;
            system.Seed = seed;
            stage.Step(1, 0.25);
            // By now the particles of 0, 0.1 and 0.2 exist. Those of 0.3 and 0.4 follow, five in
            // all, and must still come from the first seed.
            system.Seed = lateSeed;
            stage.Step(1, 0.25);
            var places = Places();
            EngineObject.DestroyNow(system.GameObject);
            return places;
        }
        Vector3[] first = Picture(5, lateSeed: 5), second = Picture(5, lateSeed: 6), third = Picture(6, lateSeed: 6);
        Assert.Equal((5, 5), (first.Length, second.Length));
        foreach (var (a, b) in first.Zip(second)) Assert.True(Vector3.Distance(a, b) < 0.001f, $"{a} and {b}");
        foreach (var (a, b) in second.Zip(third)) Assert.NotEqual(a, b);
    }

    /// <summary>Settings come from scripts and files. No value may hang the program or break the system permanently.</summary>
    [Theory]
    [InlineData(nameof(ParticleSystem.Duration), float.NaN)]
    [InlineData(nameof(ParticleSystem.Duration), 0f)]
    [InlineData(nameof(ParticleSystem.StartDelay), float.NaN)]
    [InlineData(nameof(ParticleSystem.StartDelay), float.NegativeInfinity)]
    [InlineData(nameof(ParticleSystem.PlaybackSpeed), float.NaN)]
    [InlineData(nameof(ParticleSystem.PlaybackSpeed), 1e9f)]
    [InlineData(nameof(ParticleSystem.PlaybackSpeed), float.PositiveInfinity)]
    [InlineData(nameof(ParticleSystem.EmissionRate), float.MaxValue)]
    [InlineData(nameof(ParticleSystem.EmissionRate), float.NaN)]
    [InlineData(nameof(ParticleSystem.StartLifetime), float.NaN)]
    [InlineData(nameof(ParticleSystem.MaxParticles), 1_000_000_000)]
    [InlineData(nameof(ParticleSystem.MaxParticles), 0)]
    [InlineData(nameof(ParticleSystem.SheetColumns), 1 << 30)]
    public void Extreme_values_neither_hang_nor_break_a_system(string setting, object value)
    {
        // The setting is reached by name, so one test body serves float and int properties alike.
        var property = typeof(ParticleSystem).GetProperty(setting)!;
        foreach (bool loop in (bool[])[true, false])
        {
            var system = Make(system =>
            {
                system.Loop = loop;
                // With four rows, 1 << 30 columns make 2^32 frames, a product that wraps to 0 in
                // 32 bits.
                system.SheetRows = 4;
                system.Bursts = [new(0.01f, 1_000_000_000)];
            });
            // Kept so that the same system can be given its ordinary value again below and show
            // that it has recovered.
            object? usual = property.GetValue(system);
            property.SetValue(system, value);
            system.Stop();
            system.Play();
            stage.Step(1, 0.25);
            // An unusable start delay must not hold the system back for good, so at least one
            // particle is demanded there. The other settings may rightly give none, such as a
            // limit of 0.
            Assert.InRange(system.ParticleCount, setting == nameof(ParticleSystem.StartDelay) ? 1 : 0, 100_000);
            stage.Step(19, 0.25);
            Assert.InRange(system.ParticleCount, 0, 100_000);
            property.SetValue(system, usual);
            system.Stop();
            system.Play();
            stage.Step(2, 0.25);
            // After the usual value is restored, a system left with a time or counter of NaN or
            // infinity would stay empty here.
            Assert.True(system.ParticleCount > 0);
            EngineObject.DestroyNow(system.GameObject);
        }
    }

    [Fact]
    public void Systems_of_one_material_are_one_call_and_others_have_their_own()
    {
        for (int i = 0; i < 5; i++) Make().Transform.Position = new(i, 0, 0);
        stage.Step(10);
        var draw = Assert.Single(stage.Draws);
        // Each of the five systems has four living particles after ten default frames, and all 20
        // quads go into one call.
        Assert.Equal(5 * 4, draw.Call.QuadCount);
        Make(static system => (system.SharedMaterial, system.SortingOrder) = (new(Shader.Find("Sprite")), 1));
        stage.Step(10);
        Assert.Equal(2, stage.Draws.Count);
        // The higher sorting order comes second, and its quads begin where those of the first call
        // end.
        Assert.Equal(stage.Draws[0].Call.QuadCount, stage.Draws[1].Call.FirstQuad);
    }

    [Fact]
    public void Bursts_repeat_in_every_cycle_only_when_looping()
    {
        // Both run side by side over the same frames and differ in Loop alone.
        var (looping, once) = (Make(system => Settle(system, true)), Make(system => Settle(system, false)));
        stage.Step(1, 0.3);
        Assert.Equal((4, 4), (looping.ParticleCount, once.ParticleCount));
        stage.Step(1, 0.5);
        Assert.Equal((10, 10), (looping.ParticleCount, once.ParticleCount));
        stage.Step(1, 0.5);
        // At 1.3 s the looping system has passed 0.25 of its second cycle and adds 4 to its 10.
        // The other one ended its emission at 1 s.
        Assert.Equal((14, 10), (looping.ParticleCount, once.ParticleCount));

        static void Settle(ParticleSystem system, bool loop)
        {
            system.EmissionRate = 0;
            system.Loop = loop;
            system.Duration = 1;
            // Longer than the test runs, so the counts are sums of all bursts so far.
            system.StartLifetime = 9;
            system.Bursts = [new(0.75f, 6), new(0.25f, 4)];
        }
    }

    [Fact]
    public void A_paused_system_is_frozen_and_playback_speed_scales_its_time()
    {
        var system = Make(static system => system.StartLifetime = 100);
        stage.Step(1, 0.95);
        system.Pause();
        stage.Step(1, 5);
        Assert.True(system.Paused && !system.Playing);
        // At 0.95 s the particles of 0 to 0.9 exist, and the five paused seconds add none.
        Assert.Equal(10, system.ParticleCount);
        system.Play();
        system.PlaybackSpeed = 3;
        stage.Step(1, 1);
        // One second at triple speed leads from 0.95 to 3.95 s, and so to the particles of 0 to
        // 3.9.
        Assert.Equal(40, system.ParticleCount);
        system.PlaybackSpeed = 0;
        stage.Step(1, 1);
        // Advance moves the system by the given second even at a playback speed of 0, whereas the
        // frame before it changed nothing: 4.95 s give 50 particles.
        system.Advance(1);
        Assert.Equal(50, system.ParticleCount);
    }

    [Fact]
    public void Child_systems_are_controlled_too_unless_excluded()
    {
        var parent = Make();
        // The object between the two has no particle system, so the calls must reach down through
        // it rather than stop at direct children.
        var child = Make(parent: new GameObject("Between", parent.Transform));
        stage.Step(8);
        parent.Stop(withChildren: false);
        Assert.True(child.Playing);
        parent.Pause(withChildren: false);
        Assert.False(child.Paused);
        parent.Pause();
        Assert.True(child.Paused);
        parent.Play(withChildren: false);
        // The parent alone resumes; the child keeps its pause until a call that includes children.
        Assert.True(child.Paused);
        parent.Play();
        Assert.True(parent.Playing && child.Playing);
        parent.Clear(withChildren: false);
        // No frame passes after the eighth, so the child still holds the particles of 0, 0.1 and
        // 0.2.
        Assert.Equal((0, 3), (parent.ParticleCount, child.ParticleCount));
        parent.Stop();
        parent.Clear();
        stage.Step();
        Assert.Equal((0, 0), (parent.ParticleCount, child.ParticleCount));
    }

    [Fact]
    public void Without_emission_living_particles_continue_and_time_keeps_running()
    {
        var system = Make(static system => (system.EmissionRate, system.StartLifetime, system.StartDelay) = (8, 2, 0.5f));
        stage.Step(1, 1);
        system.Emitting = false;
        stage.Step(1, 1);
        // The delay moves the first particle to 0.5, so four are spawned before 1 s. At 2 s the
        // oldest is 1.5 s old and all four live.
        Assert.Equal(4, system.ParticleCount);
        system.Emitting = true;
        stage.Step(1, 0.75);
        // At 2.75 s only the particle of 0.875 is left of the old ones. New ones come from 2 to
        // 2.625, with no making up for the second without emission.
        Assert.Equal(1 + 6, system.ParticleCount);   // the last one from before, and the new ones
    }

    [Fact]
    public void A_system_without_a_loop_ends_and_can_be_played_again()
    {
        var system = Make(static system =>
        {
            system.Loop = false;
            system.Duration = 0.5f;
            system.StartLifetime = 0.5f;
            system.Bursts = [new(0, 1)];
        });
        stage.Step(1, 0.75);
        // Emission ended at 0.5 s, but the particles of 0.3 and 0.4 still live at 0.75, and the
        // system plays as long as they do.
        Assert.True(system.Playing && system.ParticleCount == 2);
        stage.Step(1, 1);
        Assert.False(system.Playing);
        system.Clear();
        // Clearing restarts the time of a playing system only; a finished one stays finished.
        Assert.False(system.Playing);
        system.Play();
        stage.Step(1, 0.25);
        // The burst returns along with the particles of 0, 0.1 and 0.2.
        Assert.Equal(4, system.ParticleCount);
        system.Clear();
        stage.Step(1, 0.45);
        // Five particles from 0 to 0.4 and the burst make 6. Had the time run on from 0.25, only
        // those of 0.3 and 0.4 would have come.
        Assert.Equal(6, system.ParticleCount);   // from the beginning
    }

    [Theory]
    [InlineData(0, false, false, 6)]
    [InlineData(0, false, true, 3)]
    [InlineData(0, true, false, 3)]    // repeats its bursts by itself
    [InlineData(8, false, false, 3)]   // still emits
    public void Bursts_come_again_at_the_next_play_unless_more_is_to_be_emitted(float rate, bool loop, bool playsInEachFixedStep, int expected)
    {
        var system = Make(system =>
        {
            (system.EmissionRate, system.Loop, system.StartLifetime) = (rate, loop, 100);
            system.Bursts = [new(0, 2), new(0.25f, 1)];
        });
        stage.Step(1, 0.125);
        system.Play();              // the second burst is still to come
        // These 28 rounds of 2 / 64 s take the time from 0.125 to 1 s, well past the second burst.
        for (int step = 0; step < 28; step++)
        {
            stage.Step(2, 1 / 64.0);
            // Calling Play over and over must not set off the bursts each time, so this case
            // expects 3 like a single run.
            if (playsInEachFixedStep) system.Play();
        }
        system.Play();
        stage.Step(1, 0.5);
        Assert.True(system.Playing);
        // The whole run lasts 0.125 + 0.875 + 0.5 = 1.5 s. At a rate of 8 that gives 12 particles
        // besides the 3 of the bursts.
        Assert.Equal(expected + rate * 1.5f, system.ParticleCount);
    }

    [Fact]
    public void It_starts_when_enabled_and_shows_no_particles_from_an_earlier_run()
    {
        var system = Make();
        stage.Step(10);
        system.Enabled = false;
        // Playing while disabled shows nothing at once; the system begins anew when enabled, with
        // the earlier particles gone.
        system.Play();
        stage.Step();
        Assert.Empty(stage.Draws);
        system.Enabled = true;
        Assert.Equal(0, system.ParticleCount);
        stage.Step(1, 0.25);
        Assert.Equal(3, system.ParticleCount);

        var waiting = Make(static system => system.PlayAutomatically = false);
        stage.Step(10);
        Assert.False(waiting.Playing);
        waiting.Enabled = false;
        // The request is remembered until the system is enabled and then used up, so the second
        // time it is enabled it stays still.
        waiting.Play();
        Assert.False(waiting.Playing);
        waiting.Enabled = true;
        Assert.True(waiting.Playing);
        waiting.Enabled = false;
        waiting.Enabled = true;
        Assert.False(waiting.Playing);
    }

    [Fact]
    public void World_space_particles_stay_behind_and_local_ones_move_with_the_emitter()
    {
        foreach (bool inWorld in new[] { false, true })
        {
            var system = Make(system =>
            {
                system.InWorld = inWorld;
                // Without speed and radius a particle remains exactly where it was spawned, so its
                // place tells where the emitter was taken to be at that moment.
                system.StartSpeed = 0;
                system.Radius = 0;
            });
            stage.Step(1, 0.25);
            system.Transform.Position = new(4, 0, 0);
            stage.Step(1, 0.5);
            // Those of the second step are spread evenly along the emitter's path.
            double[] expected = inWorld ? [0, 0, 0, 0.4, 1.2, 2, 2.8, 3.6] : [4, 4, 4, 4, 4, 4, 4, 4];
            Assert.Equal(expected, Places().Select(static place => Math.Round(place.X, 3)));
            EngineObject.DestroyNow(system.GameObject);
        }
    }

    [Theory]
    [InlineData(true, 500, 12, 0.125, true)]    // out of view
    [InlineData(true, 0, 1, 1.5, true)]         // one long frame
    [InlineData(false, 0, 4, 0.125, true)]
    [InlineData(false, 0, 12, 0.125, false)]
    public void World_space_particles_lie_along_the_emitters_way_unless_no_camera_was_on_for_longer_than_they_live(
        bool cameraIsOn, float cameraX, int frames, double seconds, bool alongWay)
    {
        // Ten particles a second with a life of one second: 12 frames of 0.125 s without a camera
        // outlast them, 4 frames do not.
        var system = Make(static system => (system.InWorld, system.StartSpeed) = (true, 0));
        var camera = Camera.All[0];
        stage.Step(1, 0.25);
        (camera.Enabled, camera.Transform.Position) = (cameraIsOn, new(cameraX, 0, -10));
        system.Transform.Position = new(4, 0, 0);
        stage.Step(frames, seconds);
        (camera.Enabled, camera.Transform.Position) = (true, new(0, 0, -10));
        stage.Step(1, 0.125);
        var places = Places();
        // About one second's worth of particles is alive in each case, whether or not they were
        // seen in between.
        Assert.InRange(places.Length, 9, 11);
        // Places between 0.5 and 3.5 belong neither to the old position at 0 nor to the new one at
        // 4, so they must come from the way between.
        Assert.Equal(alongWay, places.Any(static place => place.X is > 0.5f and < 3.5f));
        Assert.Contains(places, static place => place.X > 3.5f);
    }

    [Theory, InlineData(-5), InlineData(0.01f)]
    public void A_clip_that_raises_the_rate_neither_floods_the_scene_nor_leaves_a_gap(float before)
    {
        var system = Make(static system => (system.EmissionRate, system.StartLifetime) = (0, 100));
        // At 0.01 a second the next particle would be due after 100 s, and a negative rate has no
        // next one. The change to 10 must neither wait for that nor make up for the time before.
        foreach (float rate in (float[])[before, 10])
        {
            // The clip addresses the setting by its field name, not through EmissionRate, and is
            // sampled before every frame.
            AnimationClip clip = new("fire", 1, PlayMode.Once, [],
                [new() { Component = nameof(ParticleSystem), Field = "rate", Curve = new(new CurveKey(0, rate)) }]);
            for (int frame = 0; frame < 32; frame++)
            {
                clip.Sample(system.GameObject, 0);
                stage.Step();
            }
        }
        // The 32 frames at a rate of 10 give about ten particles, and none dies within its 100 s.
        Assert.InRange(system.ParticleCount, 9, 12);
    }

    [Fact]
    public void At_the_particle_limit_the_next_one_spawns_only_when_one_has_died()
    {
        var system = Make(static system => (system.MaxParticles, system.EmissionRate) = (20, 100));
        for (int i = 0; i < 40; i++)
        {
            stage.Step();
            // The lower bound of 18 leaves room for particles that have died and whose successors
            // are not spawned yet.
            Assert.InRange(system.ParticleCount, Math.Min(i, 18), 20);
            // The limit is reached after 0.19 s. Here the first twenty have all flown further than
            // 0.4, so a particle nearer than that would have been spawned above the limit or in
            // place of a living one.
            if (i == 20) Assert.All(Places(), static place => Assert.True(place.Z > 0.4f, "it is younger than the first twenty"));
        }
    }

    [Fact]
    public void Place_size_colour_and_sheet_frame_follow_the_lifetime()
    {
        Make(static system =>
        {
            system.EmissionRate = 0;
            system.Bursts = [new(0, 1)];
            system.StartLifetime = 2;
            system.StartSize = 2;
            system.StartSpeed = 4;
            system.SpeedOverLife = Curve.Through((0, 0), (1, 1));
            system.Gravity = 1.6f;
            system.SizeOverLife = Curve.Through((0, 0), (1, 1));
            system.ColorOverLife = [new(0.25f, Color.White), new(1, new(1, 0, 0, 0))];
            system.SheetColumns = 2;
            system.SheetRows = 3;
        });
        stage.Step(1, 1.25);
        // The distance is the integral of the speed: 4 / 2 * 1.25² / 2 ahead, and 1.6 * 1.25² / 2 down.
        Assert.True(Vector3.Distance(new(0, -1.25f, 1.5625f), Assert.Single(Places())) < 0.001f, $"{Places()[0]}");
        var mesh = Assert.Single(stage.Draws).Mesh;
        var corners = mesh.GetStream<Vector3>(VertexStream.Position);
        // At 1.25 of 2 s the lifetime is at 0.625, so the size is 2 * 0.625.
        Assert.Equal(1.25f, corners[2].X - corners[0].X, 0.01f);
        // Six frames over the lifetime give 0.625 * 6 = 3.75, so index 3: column 1 and row 1,
        // counted from the top.
        var uvs = mesh.GetStream<Vector2>(VertexStream.Uv0);
        Assert.Equal((new Vector2(0.5f, 1 / 3f), new Vector2(1, 2 / 3f)), (uvs[0], uvs[2])); // the fourth frame, on the right in the middle
        var color = mesh.GetStream<Color32>(VertexStream.Color)[0];
        // 0.625 lies halfway between the colour keys at 0.25 and 1, so green, blue and alpha have
        // fallen to about 127 while red stays full.
        Assert.True(color is { R: 255, G: > 120 and < 135, A: > 120 and < 135 }, $"{color}");
    }

    [Fact]
    public void A_culled_system_is_not_drawn_and_is_up_to_date_when_a_camera_turns_to_it()
    {
        var system = Make(static system => (system.Gravity, system.InWorld) = (5, true));
        system.Transform.Position = new(500, 0, 0);
        // The camera at x = 0 does not see the system, which nevertheless has to count these
        // frames as time passed.
        stage.Step(100);
        Assert.Empty(stage.Draws);
        Assert.False(system.Visible);
        Camera.All[0].Transform.Position = new(500, 0, -10);
        stage.Step();
        // A single visible frame shows the full second's worth of ten particles, not a system that
        // is only beginning.
        Assert.Equal(10, Assert.Single(stage.Draws).Call.QuadCount);
    }

    [Fact]
    public void Nothing_is_drawn_outside_the_bounds()
    {
        foreach (var (shape, life) in from shape in Enum.GetValues<EmitterShape>() from life in (int[])[1, 2] select (shape, life))
        {
            var system = Make(system =>
            {
                system.Shape = shape;
                system.Radius = 0.7f;
                system.ConeAngle = 60;
                system.Box = new(2, 1, 3);
                system.Speeds = new(1, 3);
                system.Lifetimes = life;
                // The curve is constant and serves as a factor: with a life of 2 it doubles the
                // speed, so bounds that left it out would be too small.
                system.SpeedOverLife = Curve.Through((0, life), (1, life));
                system.SizeOverLife = Curve.Through((0, 1), (1, life));
                system.Gravity = -3;
                // The cone stands for world space, where particles left behind must also lie
                // inside the bounds.
                system.InWorld = shape == EmitterShape.Cone;
                system.EmissionRate = 200;
                system.Transform.EulerAngles = new(-90, 0, 0);
            });
            for (int i = 0; i < 40; i++)
            {
                // The emitter jumps 16 units every ten frames, half a second, while older
                // particles are still alive at or near the other end.
                system.Transform.Position = new(i / 10 % 2 == 0 ? -8 : 8, 0, 0);
                stage.Step(1, 0.05);
                var corners = Corners();
                Assert.NotEmpty(corners);
                // Corners are tested rather than centres, so the bounds must include the size a
                // quad has grown to.
                foreach (var corner in corners) Assert.True(system.Bounds.Contains(corner), $"{shape}: {corner} is outside {system.Bounds}");
            }
            EngineObject.DestroyNow(system.GameObject);
        }
    }

    [Fact]
    public void A_command_buffer_draws_one_system_alone_with_another_material()
    {
        var (wanted, _) = (Make(), Make(static system => system.EmissionRate = 20));
        var mask = new Material(Shader.Find("Unlit"));
        var commands = new CommandBuffer();
        commands.DrawRenderer(wanted, mask);
        Camera.All[0].AddCommands(CameraEvent.AfterTransparent, commands);
        stage.Step(1, 0.3);
        stage.Step(1, 0.25);
        Assert.Equal(2, stage.Draws.Count);
        // At 0.55 s the wanted system has the particles of 0 to 0.5. The mesh holds those six
        // quads alone, although the ordinary draw joins both systems, and it is up to date after
        // the second step.
        Assert.Equal((mask, 6 * 4), (stage.Draws[1].Material, stage.Draws[1].Mesh.VertexCount));
    }

    [Fact]
    public void Invalid_settings_do_not_stall_the_frame()
    {
        var system = Make(static system =>
        {
            system.Duration = 0;
            system.EmissionRate = float.MaxValue;
            system.SheetColumns = 0;
            system.SheetRows = 7;
            // The least lifetime is above the greatest, and below a burst has a time before the
            // start and another a negative count. The system must still emit something within its
            // limit.
            system.Lifetimes = new(2, 0);
            system.Bursts = [new(-1, int.MaxValue), new(0, -5)];
        });
        stage.Step(4, 0.25);
        Assert.InRange(system.ParticleCount, 1, 1000);
    }

    [Fact]
    public void A_full_scene_allocates_nothing()
    {
        for (int i = 0; i < 50; i++) Make(static system => system.EmissionRate = 200);
        // Lets the buffers grow to their full size first, as the particle count is steady once the
        // first ones die.
        stage.Step(100);
        long before = GC.GetAllocatedBytesForCurrentThread();
        stage.Step(50);
        // The count covers this thread only, and not a single byte is allowed over 50 frames.
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }
}
