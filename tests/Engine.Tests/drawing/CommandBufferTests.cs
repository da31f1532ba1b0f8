/*
 * Tests command buffers that are attached to a camera: when they run, what becomes of their
 * temporary textures, and what recording costs. Build makes a scene of one cube and one camera,
 * and stage.Step renders it. The materials carry names, so the order of the recorded draws can be
 * read from stage.Draws. A buffer keeps its commands from frame to frame until it is cleared.
 */
using System.Numerics;
using EbonEngine;

namespace Engine.Tests;

public class CommandBufferTests
{
    [Fact]
    public void A_camera_runs_its_buffers_between_the_scene_and_the_image_effects()
    {
        using var stage = new Stage(100, 50);
        var camera = Build(out var body);
        camera.GameObject.Add<Tint>().Material = Named("effect");
        var (late, early) = (new CommandBuffer { Name = "late" }, new CommandBuffer { Name = "early" });
        // The late buffer is attached first on purpose. The camera event decides which one runs
        // first, not the order of attaching.
        camera.AddCommands(CameraEvent.BeforeImageEffects, late);
        camera.AddCommands(CameraEvent.AfterTransparent, early);
        early.DrawRenderer(body, Named("again"));
        late.Borrow("_Temp", 50, 25);
        late.Copy(CommandTarget.Camera, "_Temp", Named("smaller"));
        late.Copy("_Temp", CommandTarget.Camera, Named("back"));

        stage.Step();
        Assert.Equal(["body", "again", "smaller", "back", "effect"], stage.Draws.Select(d => d.Material.Name));
        var scene = stage.Draws[0].Target;
        // The borrowed texture is known by its size alone, half of the 100 x 50 window, and the
        // other targets are compared as objects. Because of the image effect the scene goes into a
        // texture, and the effect alone draws to the window, whose target is null.
        Assert.Equal([scene, scene, (50, 25), scene, null],
            stage.Draws.Select(d => d.Target is { Width: 50 } small ? (small.Width, small.Height) : (object?)d.Target));
        Assert.NotNull(scene);

        camera.RemoveCommands(CameraEvent.BeforeImageEffects, late);
        stage.Step();
        Assert.Equal(["body", "again", "effect"], stage.Draws.Select(d => d.Material.Name));
    }

    [Fact]
    public void Temporary_textures_that_a_buffer_does_not_return_are_released_after_the_render()
    {
        using var stage = new Stage();
        var camera = Build(out _);
        var buffer = new CommandBuffer();
        // Borrowed without a Return, so the camera has to release it after rendering.
        buffer.Borrow("_Kept", 8, 8);
        buffer.SetGlobal("_Shown", "_Kept");
        camera.AddCommands(CameraEvent.AfterTransparent, buffer);
        stage.Step();
        var first = Shader.Globals.GetTexture("_Shown");
        stage.Step();
        Assert.Equal(8, first!.Width);
        // The second frame gets the same texture again. Had the first not been released, another
        // one would have been needed.
        Assert.Same(first, Shader.Globals.GetTexture("_Shown"));
    }

    [Fact]
    public void Recording_again_in_each_frame_allocates_nothing()
    {
        using var stage = new Stage();
        var camera = Build(out var body);
        var (buffer, paint) = (new CommandBuffer(), Named("paint"));
        camera.AddCommands(CameraEvent.BeforeImageEffects, buffer);
        // The name is converted to an id once, outside the measured frames.
        PropertyId temporary = "_Temp";
        // The first frames may allocate while lists and pools grow to the size they need.
        for (int i = 0; i < 3; i++) Frame();
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 50; i++) Frame();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        void Frame()
        {
            // Without this the commands of earlier frames would stay in the buffer and pile up.
            buffer.Clear();
            buffer.Borrow(temporary, 64, 64);
            buffer.Copy(CommandTarget.Camera, temporary, paint);
            buffer.DrawRenderer(body, paint);
            buffer.Return(temporary);
            stage.Step();
        }
    }

    static Camera Build(out MeshRenderer body)
    {
        var target = new GameObject("Body");
        // Straight ahead of the camera, which stays at the origin and looks along +z.
        target.Transform.Position = new(0, 0, 5);
        target.Add<MeshFilter>().Mesh = Mesh.CreateCube();
        body = target.Add<MeshRenderer>();
        body.SharedMaterial = Named("body");
        return new GameObject("Eye").Add<Camera>();
    }

    static Material Named(string name) => new(Shader.Find("Unlit")) { Name = name };
}
