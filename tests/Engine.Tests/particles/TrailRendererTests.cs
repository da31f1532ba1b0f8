/*
 * Drags a trail through a Stage and checks the strip of corners it draws. Fly moves the object 1/8
 * unit before each frame, and corners run from the newest point at the object to the oldest at the
 * tail.
 */
using System.Numerics;
using EbonEngine;

namespace Engine.Tests;

public sealed class TrailRendererTests : IDisposable
{
    readonly Stage stage = new();
    readonly TrailRenderer trail;

    public TrailRendererTests()
    {
        new GameObject("Camera").Add<Camera>().Transform.Position = new(0, 0, -10);
        trail = new GameObject("Thrown").Add<TrailRenderer>();
        trail.SharedMaterial = new(Shader.Find("Sprite"));
        trail.Duration = 0.5f;
    }

    public void Dispose() => stage.Dispose();

    void Fly(int frames)
    {
        for (; frames > 0; frames--)
        {
            trail.Transform.Position += Vector3.UnitX / 8;
            stage.Step();
        }
    }

    [Fact]
    public void A_trail_follows_the_object_for_its_duration_and_disappears_at_rest()
    {
        Fly(24);
        var mesh = Assert.Single(stage.Draws).Mesh;
        var corners = mesh.GetStream<Vector3>(VertexStream.Position);
        Assert.Equal(3, corners[0].X, 0.001f);
        // The trail lasts 0.5 s, in which the object flies 16 frames of 1/8 unit.
        Assert.Equal(3 - 16 / 8f, corners[^1].X, 0.2f);
        Assert.Equal(1, Math.Abs(corners[0].Y - corners[1].Y), 0.01f);
        Assert.True(Math.Abs(corners[^1].Y - corners[^2].Y) < 0.1f, "it ends in a point");
        stage.Step(20);
        // At rest no points are added, and after 20 frames the old ones have expired.
        Assert.Empty(stage.Draws);
    }

    [Fact]
    public void A_cleared_trail_begins_where_the_object_is()
    {
        Fly(8);
        trail.Transform.Position = new(-3, 0, 0);
        // Clearing comes after the jump; otherwise the way from 1 to -3 could become part of the
        // trail.
        trail.Clear();
        Fly(4);
        var corners = Assert.Single(stage.Draws).Mesh.GetStream<Vector3>(VertexStream.Position);
        Assert.All(corners.ToArray(), static corner => Assert.InRange(corner.X, -3, -2.4f));
    }

    [Fact]
    public void An_endless_trail_keeps_only_the_newest_part_of_a_long_path()
    {
        trail.Duration = float.MaxValue;
        trail.PointDistance = 0;
        for (int i = 1; i <= 5000; i++)
        {
            trail.Transform.Position = new(i, 0, 0);
            // Reading the bounds takes up the current position without a frame.
            _ = trail.Bounds;
        }
        // About the newest 2000 of 5000 points remain.
        Assert.InRange(trail.Bounds.Min.X, 2900, 3000);
        // A resting object adds no points, so none are dropped.
        var resting = trail.Bounds;
        stage.Step(10);
        Assert.Equal(resting, trail.Bounds);
    }
}
