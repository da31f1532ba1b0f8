/*
 * Checks HUDText, which moves, scales and fades a widget along curves and then calls a Lua
 * function. Tests place a widget with AddText, begin a text on it and advance time with
 * Stage.Step, whose fixed frame length makes positions predictable. Lua callbacks report through
 * hear, and the tests read the reports from Scripts.Heard. xUnit builds the class anew for each
 * test, so each has its own TouchScreen.
 */
using System.Numerics;
using Client.Script;
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

public sealed class FloatingTextTests : IDisposable
{
    /// <summary>
    /// Both tangents equal the slope between the keys, 1000 / 10 = 100, so the curve is a straight
    /// line: each 0.25 s adds 25 units.
    /// </summary>
    static readonly Curve rising = new(new CurveKey(0, 0, 100, 100), new CurveKey(10, 1000, 100, 100));

    readonly TouchScreen screen = new();

    public FloatingTextTests() => screen.Scripts.Run("function done() hear('done') end");
    public void Dispose() => screen.Dispose();

    UIWidget AddText(string name = "text")
    {
        var widget = PentoTools.AddChild<UIWidget>(screen.Panel.GameObject);
        widget.Name = name;
        widget.Transform.LocalPosition = new(10, 20, 0);
        return widget;
    }

    [Fact]
    public void It_rises_from_its_position_and_calls_the_script_one_frame_after_its_last_step()
    {
        var text = AddText();
        HUDText.begin(text.GameObject, 1, null, rising, null, null, screen.Function("done"));
        screen.Stage.Step(2, 0.25);
        Assert.Equal(new Vector3(10, 70, 0), text.Transform.LocalPosition);
        // The end is not cut off at the duration of 1 s: five steps reach 1.25 s, so Y is 20 + 125
        // = 145. The sixth step leaves Y there and makes the call.
        screen.Stage.Step(3, 0.25);
        Assert.Equal(145, text.Transform.LocalPosition.Y, 0.01f);
        Assert.Empty(screen.Scripts.Heard);
        screen.Stage.Step(1, 0.25);
        Assert.Equal(145, text.Transform.LocalPosition.Y, 0.01f);
        Assert.Equal(["done"], screen.Scripts.Heard);
    }

    [Fact]
    public void Scales_are_absolute_and_alpha_is_never_negative()
    {
        var text = AddText();
        text.Transform.LocalScale = new(5);
        var half = new Curve(new CurveKey(0, 0.5f));
        var dip = new Curve(new CurveKey(0, -1));
        HUDText.begin(text.GameObject, 1, null, null, null, half, null, null, null, null, null, dip, null, null);
        // No step has run yet, so begin itself must apply the curves at time 0. X becomes 0.5, not
        // 5 * 0.5 = 2.5, and Y and Z, which have no curve, go from 5 to 1.
        Assert.Equal(new Vector3(0.5f, 1, 1), text.Transform.LocalScale);
        Assert.Equal(0, text.alpha);
    }

    [Fact]
    public void It_can_be_stopped_and_started_again()
    {
        var text = AddText();
        var floating = HUDText.begin(text.GameObject, 0.5f, null, rising, null, null, screen.Function("done"));
        screen.Stage.Step(1, 0.25);
        floating.stop();
        screen.Stage.Step(10, 0.25);
        Assert.Equal(45, text.Transform.LocalPosition.Y, 0.01f);
        Assert.Empty(screen.Scripts.Heard);
        for (int round = 0; round < 2; round++)
        {
            // Restart must return Y to 20 before any step, in the first round from the 45 where
            // stop left it. Each round expects a single "done", so the first report must not
            // linger into the second.
            floating.Restart();
            Assert.Equal((20, Vector3.One), (text.Transform.LocalPosition.Y, text.Transform.LocalScale));
            screen.Stage.Step(10, 0.25);
            Assert.Equal(["done"], screen.Scripts.Heard);
        }
    }

    [Fact]
    public void One_that_its_own_callback_restarts_shows_its_first_step_at_once()
    {
        screen.BindScripts();
        screen.Scripts.Run("function again() hear('again') EbonEngine.GameObject.Find('UI Root/text'):Get('HUDText'):Restart() end");
        var text = AddText();
        HUDText.begin(text.GameObject, 0.5f, null, null, null, new Curve(new CurveKey(0, 0.2f, 1, 1), new CurveKey(1, 1, 1, 1)), screen.Function("again"));
        // The loop ends on the frame in which the callback ran, so alpha is read before a further
        // step can move it on from the curve's first value.
        for (int i = 0; i < 10 && screen.Scripts.Heard.Length == 0; i++) screen.Stage.Step(1, 0.25);
        Assert.Equal(0.2f, text.alpha, 0.001f);
    }

    [Fact]
    public void A_new_copy_that_is_updated_or_restarted_at_once_keeps_its_place_and_size()
    {
        var text = AddText();
        HUDText.begin(text.GameObject, 9, null, rising, null, null, null).stop();
        foreach (var begin in (Action<HUDText>[])[static _ => HUDText.UpdateHudText(), static copy => copy.Restart()])
        {
            var copy = text.GameObject.Clone(screen.Panel.Transform);
            begin(copy.Get<HUDText>()!);
            Assert.Equal((new Vector3(10, 20, 0), Vector3.One), (copy.Transform.LocalPosition, copy.Transform.LocalScale));
            // X has no curve, so the step must leave 300 alone and not put back the 10 that the
            // copy started with.
            copy.Transform.LocalPosition = new(300, 0, 0);
            screen.Stage.Step();
            Assert.Equal(300, copy.Transform.LocalPosition.X);
        }
    }

    [Fact]
    public void A_script_that_destroys_the_next_one_keeps_the_others_rising()
    {
        GameObject first = AddText("first").GameObject, next = AddText("next").GameObject, last = AddText("last").GameObject;
        LuaBinder.BindFirst(LuaScriptMgr.Instance.GetL());
        screen.Scripts.Run("function clear() EbonEngine.GameObject.DestroyNow(EbonEngine.GameObject.Find('UI Root/next')) end");
        HUDText.begin(first, 0.1f, null, rising, null, null, screen.Function("clear"));
        HUDText.begin(next, 9, null, rising, null, null, null);
        HUDText.begin(last, 9, null, rising, null, null, null);
        // The first step takes "first" past its 0.1 s and the second calls clear, which destroys
        // "next". "last" must still get both steps: 20 + 100 * 0.5 = 70.
        screen.Stage.Step(2, 0.25);
        Assert.True(next == null);
        Assert.Equal(70, last.Transform.LocalPosition.Y, 0.01f);
    }

    [Fact]
    public void A_reused_text_keeps_no_channel_of_its_last_use()
    {
        var text = AddText();
        Curve half = new(new CurveKey(0, 0.5f)), three = new(new CurveKey(0, 3));
        var camera = text.GameObject.Add<Camera>();
        HUDText.begin(text.GameObject, 1, three, three, three, three, three, three, three, half, three, null);
        screen.Stage.Step(2);
        // These values differ from the 3 and 0.5 of the curves, so a channel left over from the
        // first begin would show after the next step.
        text.Transform.LocalPosition = text.Transform.LocalEulerAngles = Vector3.Zero;
        text.Transform.LocalScale = Vector3.One;
        text.alpha = camera.OrthographicSize = 1;
        HUDText.begin(text.GameObject, 1, null, null, null, null, null);
        screen.Stage.Step();
        Assert.Equal((Vector3.Zero, Vector3.One), (text.Transform.LocalPosition, text.Transform.LocalScale));
        Assert.Equal((Vector3.Zero, 1, 1), (text.Transform.LocalEulerAngles, text.alpha, camera.OrthographicSize));
    }
}
