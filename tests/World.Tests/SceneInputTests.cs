/*
 * Drives the meadow game by simulated window input and checks what reaches InputEventManager. The
 * first test records the script callbacks through hear, then covers widgets, Escape and the
 * pointer; its parts build on the objects and the dialog count that earlier parts left. The second
 * compares screen points with terrain positions under a camera that looks straight down.
 */
using System.Numerics;
using Client.Core;
using Client.GameUI;
using Client.Maps;
using Client.PathFinding;
using Client.Toolkit;
using Client.World;
using EbonEngine;
using Host;
using static World.Tests.Meadow;

namespace World.Tests;

public class SceneInputTests
{
    [Fact]
    public void Touches_that_no_widget_takes_reach_the_scene_callbacks() => Play(static game =>
    {
        game.TakeOver();
        game.Run("""
            for _, name in ipairs { 'onPress', 'onRelease', 'onClick', 'onDragStart', 'onDragEnd' } do
                input[name] = function(at) hear(name, at.x, at.y) end
            end
            input.onDrag = function(at, by) hear('onDrag', at.x, at.y, by.x, by.y) end
            input.onScroll = function(by) hear('onScroll', by > 0) end
            """);
        // Runs the acts two frames apart and returns what the callbacks reported. The expected
        // lists hold just the latest events, so Heard has to start afresh at each read.
        string[] After(params Action[] acts)
        {
            foreach (var act in acts)
            {
                act();
                game.Step(2);
            }
            return game.Heard;
        }
        var window = game.Window;
        game.Step(2);

        // In the corner of a window that is much smaller than the UI's design.
        string[] tap = ["onPress,2,318", "onRelease,2,318", "onClick,2,318"];
        Assert.Equal(tap, After(() => window.TouchDown(2, 318), () => window.TouchUp()));
        // The move to 200,100 starts the drag and the next one reports its step: 230 - 200 = 30
        // and 80 - 100 = -20. Take(5) leaves open what follows the release.
        Assert.Equal(["onPress,100,100", "onDragStart,200,100", "onDrag,230,80,30,-20", "onDragEnd,230,80", "onRelease,230,80"],
            After(() => window.TouchDown(100, 100), () => window.TouchMove(200, 100), () => window.TouchMove(230, 80), () => window.TouchUp()).Take(5));
        Assert.Equal(["onScroll,true", "onScroll,false"], After(() => window.MouseMove(50, 50), () => window.Scroll(1), () => window.Scroll(-1)));

        // A window takes its touches even if it is below the UI root's own panel, which contains the widget that catches the others.
        var hud = PentoTools.AddChild<UIPanel>(GameUIManager.instance!.uiRoot);
        hud.depth = 1;
        PentoTools.AddWidgetCollider(PentoTools.AddWidget<UIWidget>(hud.GameObject, 5).GameObject);
        // The empty act gives the new widget two frames before it is touched.
        Assert.Empty(After(() => { }, () => window.TouchDown(240, 160), () => window.TouchUp()));
        EngineObject.DestroyNow(hud.GameObject);

        // Even at depth -5 the button takes a touch in the middle. The corner at 2,318 is clear of
        // it, which the next tap needs, since the button is still there.
        var button = PentoTools.AddWidget<UIWidget>(GameUIManager.instance!.uiRoot!, -5);
        PentoTools.AddWidgetCollider(button.GameObject);
        Assert.Empty(After(() => { }, () => window.TouchDown(240, 160), () => window.TouchUp()));

        // Losing the dispatcher must not lose the callbacks: fetching the manager again has to
        // bring back one that works.
        EngineObject.DestroyNow(All("SceneEventDispatcher")[0].GameObject);
        Assert.Equal(tap, After(() => game.Run("InputEventManager.GetInstance()"), () => window.TouchDown(2, 318), () => window.TouchUp()));

        int dialogs = 0;
        ((HostActivity)HostBridge.Activity!).Answer("exitDialog", () => { dialogs++; });
        // The exit dialog is due when Escape is released, so the press alone leaves the count at
        // 0.
        After(() => window.KeyDown(KeyCode.Escape));
        Assert.Equal(0, dialogs);
        After(() => window.KeyUp(KeyCode.Escape));
        Assert.Equal(1, dialogs);

        // Escape leaves a text field or is cut off: neither asks to leave the game.
        var field = PentoTools.AddWidget<UIWidget>(GameUIManager.instance!.uiRoot!, -4).GameObject.Add<UIInput>();
        game.Step(2);
        field.isSelected = true;
        After(() => window.KeyDown(KeyCode.Escape), () => window.KeyUp(KeyCode.Escape));
        Assert.False(field.isSelected);
        After(() => window.KeyDown(KeyCode.Escape), () => window.SetFocus(false), () => window.SetFocus(true));
        Assert.Equal(1, dialogs);

        // A click selects the scene, and keys still do nothing to it, although no widget covers its middle.
        EngineObject.DestroyNow(button.GameObject);
        EngineObject.DestroyNow(field.GameObject);
        Assert.Equal(tap, After(() => window.TouchDown(2, 318), () => window.TouchUp()));
        Assert.Empty(After(() => window.KeyDown(KeyCode.Return), () => window.KeyUp(KeyCode.Return)));

        // The pointer stays where it is while keys highlight a button.
        After(() => window.MouseMove(50, 50));
        UICamera.currentScheme = UICamera.ControlScheme.Controller;
        UICamera.hoveredObject = All("SceneEventDispatcher")[0].GameObject;
        Assert.Equal(new(50, 50), InputEventManager.Instance.getTouchPos());

        InputEventManager.Instance.PrintObjectLog();
        Assert.Contains(game.LogLines, static line => line.Contains("objectsTypeCount RainManager : 1"));
    });

    [Fact]
    public void Screen_points_land_on_the_terrain_and_back_off_from_blocked_cells() => Play(static game =>
    {
        game.TakeOver();
        // From straight above (20, -10); the cells from x = 22 on are blocked.
        game.Camera.Transform.Position = new(20, 30, -10);
        game.Camera.Transform.EulerAngles = new(90, 0, 0);
        byte[][] zones = [.. Enumerable.Range(0, 32).Select(static x => Enumerable.Repeat(x < 22 ? (byte)0 : SceneConfig.ZONE_TYPE_BLOCK, 32).ToArray())];
        MapInstance.GetInstance().CreateZoneInfo(zones, 32, 32);
        game.Run("function over(x) return EbonEngine.Camera.Main:WorldToScreen(Vector3.New(x, 0, -10)) end");
        void Expect(Vector3 point, bool canReach, string call)
        {
            // The message is built even if the check holds, so the call runs twice; IsCanReach is
            // asked afterwards and reports on the second run.
            Assert.True(Vector3.Distance(point, game.Eval<Vector3>(call)) < 0.01f, $"{call}: {game.Eval<Vector3>(call)}");
            Assert.Equal(canReach, game.Eval<bool>("input:IsCanReach()"));
        }

        // A roof, which is no terrain.
        var roof = new GameObject("roof").Add<BoxCollider>();
        roof.Transform.Position = new(24, 5, -10);
        roof.Size = new(8, 1, 3);

        Expect(Vector3.Zero, false, "input:GetHitTerrianPos(over(90))");
        // The line from the camera to x = 25 passes x = 24.1 at height 5.5, the top of the roof,
        // so the roof is in the way and must be ignored. The point counts as reachable although
        // its cell is blocked.
        Expect(new(25, 0, -10), true, "input:GetHitTerrianPos(over(25))");
        // The results fit half-unit steps from the aimed point back towards the first argument: 20
        // gives 19.5, and 30 gives 21.5, the first stop clear of the blocked cells. IsCanReach is
        // false even though a point was found.
        Expect(new(19.5f, 0, -10), false, "input:GetNearnestAvailablePos(Vector3.New(10, 0, -10), over(20))");
        Expect(new(21.5f, 0, -10), false, "input:GetNearnestAvailablePos(Vector3.New(13, 0, -10), over(30))");
        // Between 24 and 26 no cell is open, so there is nothing to back off to and the answer is
        // zero.
        Expect(Vector3.Zero, false, "input:GetNearnestAvailablePos(Vector3.New(26, 0, -10), over(24))");
    });
}
