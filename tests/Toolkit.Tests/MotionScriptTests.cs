/*
 * Runs Lua snippets against the bound toolkit classes to check that scripts can create and control
 * tweens, grids, toggles and scroll views, and that callbacks fire the right number of times. The
 * constructor binds the scripts, adds one button and stores it in the Lua global that the snippets
 * use, in that order. Short snippets return a boolean, while the callback tests step frames or
 * execute an event list and count what hear has recorded.
 */
using Client.Script;
using Client.Toolkit;

namespace Toolkit.Tests;

/// <summary>Tweens, lists and floating texts as a game's scripts use them.</summary>
public sealed class MotionScriptTests : IDisposable
{
    readonly TouchScreen screen = new();

    public MotionScriptTests()
    {
        screen.BindScripts();
        screen.Area("button", 0, 0);
        screen.Scripts.Run("button = EbonEngine.GameObject.Find('UI Root/button')");
    }

    public void Dispose() => screen.Dispose();

    /// <summary>
    /// Each snippet joins its checks with "and" and must return exactly true, so a nil or an error
    /// fails too. A duration of zero is expected to apply the end value during Begin and to leave
    /// the tween disabled. The curves have a single key and are therefore constant, which makes the
    /// position 7 and the scale 3 known without stepping a frame.
    /// </summary>
    [Theory]
    [InlineData("local a = button:Add('Animator') a:Rebind() a:CrossFade('walk', 0.3) a.Speed = 2 return a.Speed == 2 and not a:InTransition(0)")]
    [InlineData("local a = button:Add('Animation') a:Stop() return not a:Play('open') and a.IsPlaying == false")]
    [InlineData("local t = TweenScale.Begin(button, 1, Vector3.New(2, 2, 2)) t.method = 23 t:ResetToBeginning() "
        + "return t.from.x == 1 and t.to.x == 2 and t.Enabled")]
    [InlineData("local t = TweenPosition.Begin(button, 0, Vector3.New(5, 0, 0), false) return button.Transform.LocalPosition.x == 5 and not t.Enabled")]
    [InlineData("local t = TweenAlpha.Begin(button, 1, 0) t.onFinishedCallBack = function() end t:SetOnFinished(function() end) "
        + "return t.onFinished.Count == 1 and t.tweenFactor == 0")]
    [InlineData("local t = TweenAlpha.Begin(button, 1, 0) t.from = 0.5 t:SetCurrentValueToStart() t:SetEndToCurrentValue() "
        + "return t.value == 0.5 and t.to == 0.5")]
    [InlineData("local t = TweenWidth.Begin(button:Get('UIWidget'), 0, 50) return button:Get('UIWidget').width == 50 and t.to == 50")]
    [InlineData("local c = EbonEngine.Curve.New(EbonEngine.CurveKey.New(0, 7, 0, 0)) "
        + "local h = HUDText.begin(button, 1, nil, c, nil, nil, nil) h:stop() return button.Transform.LocalPosition.y == 7")]
    [InlineData("local c = EbonEngine.Curve.New(EbonEngine.CurveKey.New(0, 3, 0, 0)) "
        + "HUDText.begin(button, 1, nil, nil, nil, c, nil, nil, nil, nil, function() end) return button.Transform.LocalScale.z == 3")]
    [InlineData("local v = PentoTools.AddChildComp('UIScrollView', button) v.movement = 1 v.onPressCallback = function(p) end "
        + "v.onDragStarted = UIScrollView.OnDragNotification(function() end) "
        + "return v.panel ~= nil and v.canMoveVertically and not v.canMoveHorizontally and UIScrollView.list ~= nil")]
    [InlineData("local t = button:Add('UIToggle') t.onValueChange = function(on) end t.value = true return t.value and t.isColliderEnabled")]
    [InlineData("local g = button:Add('UIGrid') g.cellWidth = 20 g.onReposition = function() done = true end g:Reposition() return done")]
    [InlineData("local s = button:Add('UIButtonScale') return s.hover.x > 1 and s.duration > 0")]
    public void Scripts_can_use_tweens_scroll_views_and_floating_texts(string script) => Assert.Equal(true, LuaScriptMgr.Instance.DoString(script)?[0]);

    [Fact]
    public void A_card_that_turns_over_in_two_tweens_turns_once()
    {
        // The second tween begins inside the finish callback of the first and on the same object.
        // The callback that is being run must not be called again, nor may it wipe out the one
        // just set, so each width is heard once.
        screen.Scripts.Run("""
            local function turn(width, next)
                TweenScale.Begin(button, 0.1, Vector3.New(width, 1, 1)):SetOnFinished(function() hear(width) next() end)
            end
            turn(0, function() turn(1, function() end) end)
            """);
        // Twenty frames of 0.05 make one second, well beyond the two tweens of 0.1, so an extra
        // call would have time to show up.
        screen.Stage.Step(20, 0.05);
        Assert.Equal(["0", "1"], screen.Scripts.Heard);
    }

    [Fact]
    public void A_tween_that_begins_itself_again_calls_its_function_once_each_time()
    {
        screen.Scripts.Run("""
            function blink()
                hear('blink')
                TweenAlpha.Begin(button, 0.1, 0):AddOnFinished(blink)
            end
            blink()
            """);
        // Each frame of 0.2 is longer than the tween of 0.1 and finishes it once. With the direct
        // call at the start that makes 1 + 5 = 6; callbacks that piled up on the tween would give
        // more.
        screen.Stage.Step(5, 0.2);
        Assert.Equal(6, screen.Scripts.Heard.Length);
    }

    /// <summary>
    /// The flag of add asks for a single call. Adding the same function twice keeps one entry, and
    /// a lasting one wins over a single one in either order: 3 calls in 3 runs. A function that
    /// adds itself again while it runs is kept for the next run. Removing the handle of an earlier
    /// add leaves the later one in force.
    /// </summary>
    [Theory]
    [InlineData("add(false) add(false)", 3)]
    [InlineData("add(true) add(true)", 1)]
    [InlineData("add(true) add(false)", 3)]
    [InlineData("add(false) add(true)", 3)]
    [InlineData("addsItself = true add(true)", 3)]
    [InlineData("add(false) events.Remove(list, call)", 0)]
    [InlineData("local old = add(false) add(false) events.Remove(list, old)", 3)]
    public void An_event_calls_a_function_once_however_it_was_added(string steps, int callsInThreeRuns)
    {
        // The steps are inserted by interpolation, so a Lua brace in this text would be read as
        // C#. The tween serves only to supply an event object whose Add, Remove and Execute the
        // script can reach; the list under test belongs to a slider.
        screen.Scripts.Run($"""
            local tween = TweenAlpha.Begin(button, 1, 0)
            tween:AddOnFinished(function() end)
            events, list = tween.onFinished[0], button:Add('UISlider').onChange
            function add(once) return events.Add(list, call, once) end
            function call() hear('called') if addsItself then add(true) end end
            {steps}
            for run = 1, 3 do events.Execute(list) end
            """);
        Assert.Equal(callsInThreeRuns, screen.Scripts.Heard.Length);
    }
}
