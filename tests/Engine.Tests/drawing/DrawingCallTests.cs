/*
 * Checks when the engine calls scripts around a camera's rendering and what those scripts may do
 * meanwhile. The scripts at the top note their calls in one static list or run an action supplied
 * by the test. Most tests step a scene on a Stage, then compare the noted calls, which Taken
 * empties as it reads them, or the draws the stage recorded. The failing image effect is tested in
 * a Viewer, where the resulting pixel is checked.
 */
using EbonEngine;
using Pictures;

namespace Engine.Tests;

/// <summary>Records the rendering callbacks in a list.</summary>
public sealed partial class DrawingProbe : ScriptBehaviour
{
    /// <summary>
    /// Static, so probes on cameras and bodies write into one sequence and their order can be
    /// compared. Tests that don't take their calls leave them here, so the others clear the list
    /// before they compare.
    /// </summary>
    public static readonly List<string> Calls = [];
    public Action? WillRender;

    protected override void OnBeforeCulling() => Calls.Add("culling");
    protected override void OnBeforeRender() => Calls.Add("before");
    protected override void OnAfterRender() => Calls.Add("after");
    protected override void OnVisible(bool visible) => Calls.Add($"{Name} {(visible ? "seen" : "lost")}");

    /// <summary>
    /// Runs for each camera that is about to draw this object, so a nested render enters it again
    /// with another current camera.
    /// </summary>
    protected override void OnWillRender()
    {
        Calls.Add($"{Name} drawn by {Camera.Current!.Name}");
        WillRender?.Invoke();
    }
}

/// <summary>An image effect that blits through its own material.</summary>
public sealed partial class Tint : ScriptBehaviour
{
    public Material Material = null!;
    public RenderTexture? Source;
    protected override void OnImageEffect(RenderTexture source, RenderTexture? destination) => Drawing.Copy(Source = source, destination, Material);
}

public sealed partial class FailingEffect : ScriptBehaviour
{
    protected override void OnImageEffect(RenderTexture source, RenderTexture? destination) => throw new InvalidOperationException("No effect.");
}

public sealed partial class AfterRender : ScriptBehaviour
{
    public Action? Act;
    protected override void OnAfterRender() => Act?.Invoke();
}

public class DrawingCallTests
{
    [Fact]
    public void Render_callbacks_come_in_a_fixed_order_and_may_still_change_materials()
    {
        DrawingProbe.Calls.Clear();
        using var stage = new Stage();
        var camera = new GameObject("Eye").Add<Camera>();
        camera.GameObject.Add<DrawingProbe>();
        var body = AddBody();
        var other = new Material(Shader.Find("Sprite")) { Name = "put in at the last moment" };
        body.Add<DrawingProbe>().WillRender = () => body.Get<MeshRenderer>()!.SharedMaterial = other;

        // The camera's object has no renderer and so no "drawn by" entry. Visibility is reported
        // after the camera is done.
        stage.Step();
        Assert.Equal("culling, Body drawn by Eye, before, after, Body seen", Taken());
        Assert.Same(other, stage.Draws.Single().Material);

        // Behind the camera the body isn't drawn, and it is reported lost once, at the end of the
        // first of the two frames.
        body.Transform.Position = new(0, 0, -5);
        stage.Step(2);
        Assert.Equal("culling, before, after, Body lost, culling, before, after", Taken());
        Assert.False(body.Get<MeshRenderer>()!.Visible);
    }

    [Fact]
    public void An_object_that_is_switched_off_is_lost_and_seen_again_when_it_is_back()
    {
        using var stage = new Stage();
        new GameObject("Eye").Add<Camera>();
        GameObject house = new("House"), body = AddBody();
        body.Transform.SetParent(house.Transform);
        body.Add<DrawingProbe>();
        stage.Step();
        foreach (var switched in (GameObject[])[body, house])
        {
            DrawingProbe.Calls.Clear();
            // Off and on again within one frame is no change, so the step adds only "drawn". The
            // second switch is reported as one loss in two steps, and the return follows the next
            // draw. Switching the parent must give the same calls.
            switched.Active = false;
            switched.Active = true;
            stage.Step();
            switched.Active = false;
            stage.Step(2);
            switched.Active = true;
            stage.Step();
            Assert.Equal("Body drawn by Eye, Body lost, Body drawn by Eye, Body seen", Taken());
        }
    }

    [Fact]
    public void A_mirror_that_sees_itself_draws_once()
    {
        using var stage = new Stage();
        new GameObject("Eye").Add<Camera>();
        var mirror = new GameObject("Mirror").Add<Camera>();
        mirror.Enabled = false;
        mirror.Target = new RenderTexture(16, 16);
        AddBody().Add<DrawingProbe>().WillRender = mirror.Render;

        // Eye asks the body, which renders Mirror, which asks the body again; only that innermost
        // Render fails, and both cameras still draw. Mirror comes first because its render ends
        // before Eye submits its own draw.
        Assert.Contains("draws already", Assert.Single(stage.ErrorsOf(() => stage.Step())));
        Assert.Equal(["Mirror", "Eye"], stage.Draws.Select(d => d.Camera!.Name));
    }

    [Fact]
    public void A_camera_may_render_during_another_render_and_while_disabled()
    {
        using var stage = new Stage();
        new GameObject("Eye").Add<Camera>();
        var mirror = new GameObject("Mirror").Add<Camera>();
        mirror.Enabled = false;
        mirror.Target = new RenderTexture(16, 16);
        var body = AddBody();
        // Without this check, Mirror would start itself again when it draws the body.
        body.Add<DrawingProbe>().WillRender = () => { if (Camera.Current != mirror) mirror.Render(); };

        stage.Step();
        Assert.Equal(["Mirror", "Eye"], stage.Draws.Select(d => d.Camera!.Name));
        Assert.Null(Camera.Current);
    }

    [Fact]
    public void A_camera_continues_in_its_own_target_after_a_nested_render()
    {
        using var stage = new Stage();
        var eye = new GameObject("Eye").Add<Camera>();
        eye.Target = new RenderTexture(32, 32);
        var mirror = new GameObject("Mirror").Add<Camera>();
        mirror.Enabled = false;
        mirror.Target = new RenderTexture(16, 16);
        AddBody();
        var seen = new List<object?>();
        // The targets are 32 and 16 wide, so a screen size left behind by the mirror would be
        // noticed.
        eye.GameObject.Add<AfterRender>().Act = () =>
        {
            var view = Shader.Globals.GetVector("_ScreenSize");
            mirror.Render();
            seen.AddRange([Drawing.Target, Shader.Globals.GetVector("_ScreenSize") == view]);
        };
        stage.Step();
        Assert.Equal([eye.Target, true], seen);
    }

    [Fact]
    public void A_failing_image_effect_passes_its_input_through()
    {
        var errors = new List<string>();
        using var view = new Viewer(() =>
        {
            Log.Received += (text, _, kind) => { if (kind == LogKind.Exception) errors.Add(text); };
            var camera = new GameObject("Eye").Add<Camera>();
            camera.Background = Color.White;
            camera.GameObject.Add<Tint>().Material = new(Shader.Find("Unlit")) { Color = Color.Green };
            camera.GameObject.Add<FailingEffect>();
        }, 32, 32);
        // White times the green of Tint gives green. FailingEffect comes second, so green here
        // means that its input, already tinted, was handed on.
        Assert.Equal(new(0, 255, 0), view[0.5, 0.5]);
        Assert.Equal(2, errors.Count);   // one in each frame
    }

    [Fact]
    public void Image_effects_are_chained_and_the_last_one_writes_the_target()
    {
        using var stage = new Stage();
        var camera = new GameObject("Eye").Add<Camera>();
        AddBody();
        foreach (string name in new[] { "first", "second" })
            camera.GameObject.Add<Tint>().Material = new(Shader.Find("Unlit")) { Name = name };

        stage.Step();
        Assert.Equal(["Body", "first", "second"], stage.Draws.Select(d => d.Material.Name));
        // Body is drawn into one texture, "first" reads that and writes another, and only "second"
        // reaches the window, recorded as a null target.
        Assert.True(stage.Draws[0].Target is not null && stage.Draws[1].Target is not null && stage.Draws[0].Target != stage.Draws[1].Target);
        Assert.Null(stage.Draws[2].Target);
        Assert.Equal([stage.Draws[0].Target, stage.Draws[1].Target], camera.GameObject.GetAll<Tint>().Select(static effect => effect.Source));
    }

    static string Taken()
    {
        string calls = string.Join(", ", DrawingProbe.Calls);
        DrawingProbe.Calls.Clear();
        return calls;
    }

    static GameObject AddBody()
    {
        var body = new GameObject("Body");
        body.Transform.Position = new(0, 0, 5);
        body.Add<MeshFilter>().Mesh = Mesh.CreateCube();
        body.Add<MeshRenderer>().SharedMaterial = new Material(Shader.Find("Unlit")) { Name = "Body" };
        return body;
    }
}
