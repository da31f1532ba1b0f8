/*
 * Checks where transforms are while a camera with a Shot renders, and where they are otherwise.
 * The first test makes random moves and compares the engine's places with PlaceOf, a plain
 * recursion over local places, both outside rendering and from InPicture's callback during it. The
 * second moves a shot past particles and a trail hanging on the camera and examines the drawn
 * corners. InPicture and InUpdate only pass engine callbacks on to delegates that the tests set.
 */
using System.Numerics;
using EbonEngine;

namespace Engine.Tests;

/// <summary>While pictures are made, a camera that shows another one's view is there, and what hangs on it comes along.</summary>
public sealed partial class ShotPlaceTests : IDisposable
{
    /// <summary>
    /// xUnit creates an instance of the class for each test, so the tests do not share a stage, and
    /// Dispose ends it afterwards.
    /// </summary>
    readonly Stage stage = new();
    public void Dispose() => stage.Dispose();

    sealed partial class InPicture : ScriptBehaviour
    {
        public Action? Check;
        protected override void OnBeforeCulling() => Check?.Invoke();
    }

    sealed partial class InUpdate : ScriptBehaviour
    {
        public Action? Ask;
        protected override void OnUpdate() => Ask?.Invoke();
    }

    [Fact]
    public void A_camera_and_what_hangs_on_it_follow_its_shot_through_any_moves()
    {
        // Seeds are fixed, so a failure can be repeated; the message lists the seed and the moves
        // made so far. The checks draw from the same random numbers, so changing them changes the
        // later moves too.
        for (int seed = 0; seed < 100; seed++)
        {
            var random = new Random(seed);
            Transform[] all = [.. Enumerable.Range(0, 6).Select(static number => new GameObject($"{number}").Transform)];
            var eye = all[0].GameObject.Add<Camera>();
            var picture = all[0].GameObject.Add<InPicture>();
            // The null entry lets a step take the shot away again.
            Camera?[] shots = [null, all[1].GameObject.Add<Camera>(), all[2].GameObject.Add<Camera>()];
            string steps = $"{seed}:";
            for (int step = 0; step < 30; step++)
            {
                var one = all[random.Next(all.Length)];
                var other = all[random.Next(all.Length)];
                // True when the step would touch the shot or something above it while the shot
                // hangs on the eye, or would come to hang there. Only moving and turning are then
                // left to choose from.
                bool movesShotOnEye = eye.Shot?.Transform is { } shot && shot.IsChildOf(one) && (other.IsChildOf(eye.Transform) || shot.IsChildOf(eye.Transform));
                switch (random.Next(movesShotOnEye ? 2 : 5))
                {
                    case 0:
                        one.LocalPosition = NextVector(random);
                        steps += $" move {one.Name}";
                        break;
                    case 1:
                        // The fixed w of 3 keeps the quaternion's length at 3 or more, so it can
                        // be normalized even if the vector is zero.
                        one.LocalRotation = Quaternion.Normalize(new(NextVector(random), 3));
                        steps += $" turn {one.Name}";
                        break;
                    // Hanging a transform on its own descendant would close a circle. If the guard
                    // fails, no case matches and the step changes nothing.
                    case 2 when !other.IsChildOf(one):
                        one.SetParent(other, keepWorld: random.Next(2) == 0);
                        steps += $" put {one.Name} on {other.Name}";
                        break;
                    case 3:
                        one.SetParent(null, keepWorld: random.Next(2) == 0);
                        steps += $" free {one.Name}";
                        break;
                    case 4:
                        var shown = shots[random.Next(shots.Length)];
                        eye.Shot = shown;
                        Assert.Same(shown, eye.Shot);
                        steps += $" show {shown?.Name}";
                        break;
                }
                // Outside rendering the eye must be at its own place. From the second step on,
                // this also shows that the previous picture gave it back.
                Check(showsShot: false);
                picture.Check = () => Check(showsShot: true);
                eye.Render();

                void Check(bool showsShot)
                {
                    foreach (var transform in all)
                        if (random.Next(2) == 0) CheckPlace(transform, showsShot ? eye : null, steps);
                }
            }
            foreach (var transform in all)
                if (transform != null) EngineObject.DestroyNow(transform.GameObject);
        }
    }

    [Fact]
    public void Particles_and_trails_on_a_camera_are_left_where_they_are_seen_also_when_a_script_asks_for_them()
    {
        Camera eye = new GameObject("eye").Add<Camera>(), shot = new GameObject("shot").Add<Camera>();
        var snow = new GameObject("snow", eye.Transform).Add<ParticleSystem>();
        snow.InWorld = true;
        var trail = new GameObject("trail", eye.Transform).Add<TrailRenderer>();
        foreach (var renderer in (Renderer[])[snow, trail])
        {
            renderer.Transform.LocalPosition = new(0, 0, 10);
            renderer.SharedMaterial = new(Shader.Find("Sprite"));
        }
        // The question comes during the update, when the eye is at its own place near x = 0.
        // Particles or trail points left there because of it would fall outside the ranges checked
        // below.
        eye.GameObject.Add<InUpdate>().Ask = () => _ = (snow.ParticleCount, trail.Bounds);
        eye.Shot = shot;
        // The shot goes from x = 100 to 109 in ten steps of a tenth of a second, leaving a stretch
        // of particles and trail behind.
        for (int x = 100; x < 110; x++)
        {
            shot.Transform.Position = new(x, 0, 0);
            stage.Step(delta: 0.1);
        }
        // A quad has four corners, so a draw with FirstQuad 3 and QuadCount 2 covers corners 12 to
        // 19. Only their x is kept.
        float[][] places = [.. stage.Draws.Select(static draw => (float[])[.. draw.Mesh.GetStream<Vector3>(VertexStream.Position)
            .Slice(draw.Call.FirstQuad * 4, draw.Call.QuadCount * 4).ToArray().Select(static corner => corner.X)])];
        Assert.Equal(2 * 2, places.Length);   // both are seen by both cameras
        // The smallest x must lie near the start at 100 and the largest near the end at 109.
        // Points that moved along with the camera would crowd at the end and fail the first range.
        Assert.All(places, static corners => Assert.InRange(corners.Min(), 90, 103));
        Assert.All(places, static corners => Assert.InRange(corners.Max(), 107, 120));
    }

    /// <summary>
    /// The upper bound is exclusive, so the components are whole numbers from -5 to 5.
    /// </summary>
    static Vector3 NextVector(Random random) => new(random.Next(-5, 6), random.Next(-5, 6), random.Next(-5, 6));

    /// <summary>
    /// Compares position, direction and the way back from world to local. The point one unit ahead
    /// must come back as (0, 0, 1), which holds because the test scales nothing.
    /// </summary>
    static void CheckPlace(Transform transform, Camera? eye, string steps)
    {
        var (position, rotation) = PlaceOf(transform, eye);
        var ahead = position + Vector3.Transform(Vector3.UnitZ, rotation);
        Assert.True(Vector3.Distance(position, transform.Position) < 0.01f, $"{steps}: {transform.Name} is at {transform.Position}, not {position}");
        Assert.True(Vector3.Distance(ahead, position + transform.Forward) < 0.01f, $"{steps}: {transform.Name} looks to {transform.Forward}");
        Assert.True(Vector3.Distance(Vector3.UnitZ, transform.ToLocalPoint(ahead)) < 0.01f, $"{steps}: {transform.Name} converts points wrongly");
    }

    /// <summary>Computed from the local places alone.</summary>
    /// <param name="eye">The camera that is at its shot's place, if any.</param>
    static (Vector3 Position, Quaternion Rotation) PlaceOf(Transform transform, Camera? eye)
    {
        // The eye takes its shot's place only if the shot does not hang on it. Otherwise each
        // place would be computed from the other and the recursion would not end, so the eye then
        // keeps its own.
        bool isLent = transform == eye?.Transform && eye.Shot is { } shown && !shown.Transform.IsChildOf(transform);
        if (isLent) return PlaceOf(eye!.Shot!.Transform, eye);
        if (transform.Parent is null) return (transform.LocalPosition, transform.LocalRotation);
        var (position, rotation) = PlaceOf(transform.Parent, eye);
        // The local position is turned by the parent's rotation before it is added: under a parent
        // at (1, 0, 0) turned 90 degrees about y, a child at local (0, 0, 2) is at (3, 0, 0). In
        // the product the right-hand rotation acts first, so the local one stands there.
        return (position + Vector3.Transform(transform.LocalPosition, rotation), rotation * transform.LocalRotation);
    }
}
