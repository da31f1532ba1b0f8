/*
 * Times a frame of particle systems, in view and out of view, against a hand-written loop. Setup
 * prepares both sides: the systems under one scene object, and the arrays that PlainLoop advances.
 * It then runs the stage until the particles are there and checks that they are drawn together.
 * The off-screen variant reuses that setup and afterwards moves the scene away.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using EbonEngine;

namespace Bench;

/// <summary>
/// 10,000 particles in 50 systems of one material, against a plain loop over arrays that computes the same vertex positions and
/// colours. No GPU is used, so both measure CPU time only.
/// </summary>
[ShortRunJob, MemoryDiagnoser]
public class ParticleBench
{
    const int Systems = 50, Count = 10_000;
    const float Step = 1 / 60f, Gravity = 2;

    readonly Vector3[] positions = new Vector3[Count], velocities = new Vector3[Count], vertices = new Vector3[Count * 4];
    readonly float[] ages = new float[Count], lifetimes = new float[Count], sizes = new float[Count];
    readonly Color32[] colors = new Color32[Count * 4];
    readonly Random random = new(1);
    Stage stage = null!;
    GameObject scene = null!;

    [GlobalSetup]
    public void Setup()
    {
        stage = new();
        new GameObject("Camera").Add<Camera>().Transform.Position = new(0, 0, -30);
        scene = new("Fires");
        var material = new Material(Shader.Find("Additive"));
        for (int i = 0; i < Systems; i++)
        {
            var system = new GameObject("Fire", scene.Transform).Add<ParticleSystem>();
            system.SharedMaterial = material;
            // 200 particles per second in each of the 50 systems, 10,000 per second in total.
            system.EmissionRate = Count / Systems;
            system.Seed = i + 1;
            system.Shape = EmitterShape.Cone;
            system.Radius = 0.5f;
            system.Gravity = Gravity;
            system.ConeAngle = 30;
            system.SizeOverLife = Curve.Through((0, 1), (1, 0));
            system.ColorOverLife = [new(0, Color.White), new(1, new(1, 0, 0, 0))];
            system.Transform.Position = new(i % 10 - 5, i / 10 - 2, 0);
        }
        for (int i = 0; i < Count; i++)
        {
            Emit(i);
            // Emit sets the age to 0, so the random age must come after it. With ages spread over
            // the lifetime of 1, about 167 particles restart in each frame of 1/60; with equal
            // ages all 10,000 would restart in the same one.
            ages[i] = random.NextSingle();
        }
        stage.Step(120, Step);
        // Two simulated seconds have passed. More than 9,000 quads in exactly one draw call are
        // required, so that a half-empty or unbatched scene is not measured by mistake.
        if (stage.Draws is not [{ Call.QuadCount: > Count * 9 / 10 }]) throw new InvalidOperationException("Not all particles are drawn by one call.");
    }

    void Emit(int i)
    {
        positions[i] = new(random.NextSingle(), random.NextSingle(), 0);
        velocities[i] = Vector3.UnitZ;
        ages[i] = 0;
        lifetimes[i] = 1;
        sizes[i] = 1;
    }

    [Benchmark(Baseline = true)]
    public void PlainLoop()
    {
        Vector3 right = Vector3.UnitX, up = Vector3.UnitY;
        for (int i = 0, vertex = 0; i < Count; i++, vertex += 4)
        {
            ages[i] += Step;
            // Restarting before the fraction is computed keeps part below 1. Otherwise half and
            // the colour would turn negative, and the cast to byte needs a value from 0 to 255.
            if (ages[i] >= lifetimes[i]) Emit(i);
            velocities[i].Y -= Gravity * Step;
            positions[i] += velocities[i] * Step;
            // Size and colour fall linearly, like the curves of the systems. At age 0.5 half is
            // 0.25 and fading is 127, while the first colour channel stays at 255.
            float part = ages[i] / lifetimes[i], half = sizes[i] * (1 - part) / 2;
            Vector3 position = positions[i], x = right * half, y = up * half;
            vertices[vertex] = position - x - y;
            vertices[vertex + 1] = position - x + y;
            vertices[vertex + 2] = position + x + y;
            vertices[vertex + 3] = position + x - y;
            byte fading = (byte)(255 * (1 - part));
            colors[vertex] = colors[vertex + 1] = colors[vertex + 2] = colors[vertex + 3] = new(255, fading, fading, fading);
        }
    }

    [Benchmark]
    public void Frame() => stage.Step(1, Step);

    [GlobalSetup(Target = nameof(FrameOffScreen))]
    public void SetupOffScreen()
    {
        // Setup has to run first, since its check needs the particles in view. The two steps after
        // the move keep the change itself out of the measurement.
        Setup();
        scene.Transform.Position = new(0, 500, 0);
        stage.Step(2);
    }

    /// <summary>The same systems outside the camera's view.</summary>
    [Benchmark]
    public void FrameOffScreen() => stage.Step(1, Step);

    [GlobalCleanup]
    public void CleanUp() => stage.Dispose();
}
