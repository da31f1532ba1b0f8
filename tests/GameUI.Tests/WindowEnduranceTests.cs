/*
 * Opens and closes windows thousands of times to find ones that get stuck and resources that pile
 * up. The first test builds faulty layouts, acts on them at random from C# and from Lua callbacks,
 * lets loading finish and then checks that no window is left half open. The second one counts
 * objects, bundles, Lua objects, panels and heap bytes before, between and after two equal runs.
 * Both work through WindowGame, and both let the game come to rest before they judge.
 */
using Client.Core;
using Client.GameUI;
using Client.Res;
using Client.Script;
using Client.Toolbox;
using Client.Toolkit;
using EbonEngine;
using Fixtures;
using TestServer;

namespace GameUI.Tests;

/// <summary>A soak test: windows open and close in random order, and many of their resources are slow, damaged or missing.</summary>
public sealed class WindowEnduranceTests : IDisposable
{
    /// <summary>
    /// The random part uses indices 1 to 12. The check at the end opens its layouts from 13 on,
    /// where no earlier window can be in the way.
    /// </summary>
    const int Indices = 12;

    readonly WindowGame game = new();

    public void Dispose() => game.Dispose();

    /// <summary>
    /// The seed drives C#'s and Lua's random numbers alike. How far loading gets between two acts
    /// still depends on the machine, so a seed does not fix the whole course.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Whatever_fails_each_window_ends_visible_closed_or_reported(int seed)
    {
        var random = new Random(seed);
        // The layouts and scripts cause errors on purpose, so errors must not fail this test.
        game.Ui.Stage.ErrorsFail = false;
        string[] layouts = PackFaultyLayouts(random);
        // After a load, four of twenty numbers close a random window, open another, close the
        // window itself or raise an error. After a close, one in ten opens a new window under the
        // same index. So the manager is called again from inside its own callbacks.
        WindowGame.Run($$"""
            math.randomseed({{seed}})
            local function one(of) return of[math.random(#of)] end
            layouts = { '{{string.Join("', '", layouts)}}' }
            function whenLoaded(index)
                local chance = math.random(20)
                if chance == 1 then GameUIManager.instance:CloseWindow(math.random({{Indices}}))
                elseif chance == 2 then open(one(layouts), math.random({{Indices}}))
                elseif chance == 3 then GameUIManager.instance:CloseWindow(index)
                elseif chance == 4 then error("a script has a fault") end
            end
            function whenClosed(index)
                if math.random(10) == 1 then open(one(layouts), index) end
            end
            """);

        for (int act = 0; act < 2000; act++)
        {
            int index = random.Next(1, Indices + 1);
            // One act in three closes an index, whether or not a window is there. The others open
            // a layout, sometimes with extra atlas and icon lists that name damaged or absent
            // bundles.
            if (random.Next(3) == 0) game.Windows.CloseWindow(index);
            else game.Open(layouts[random.Next(layouts.Length)], index, random.Next(3), Some(random, "ok0", "nowhere", "broken", "slow0"),
                Some(random, "icons", "nowhere"));
            if (random.Next(50) == 0) game.Ui.Service.TryUnloadUIResouce(force: true);
            if (random.Next(3) > 0) game.Step(random.Next(4));
            if (random.Next(10) == 0) game.Ui.Stage.Wait(random.NextDouble());
            if (act % 50 != 0) continue;
            // Wait, so that windows also finish loading on a busy machine.
            game.StepUntil(() => !game.Windows.IsBusy);
            game.Step(2);
        }

        game.StepUntil(() => !game.Windows.IsBusy);
        game.Step(2);
        int seen = WindowGame.Heard.Split(", ").Count(static what => what.StartsWith("display"));
        int reported = Reported();
        // Guards against a run in which hardly anything happened, since the checks below would
        // then pass without meaning.
        Assert.True(seen > 30 && reported > 0, $"a quiet evening: {seen} windows seen, {reported} reported");
        for (int index = 1; index <= Indices; index++)
            Assert.True(game.Windows.GetStaticWindow(index) is null || game.IsVisible(index), $"window {index} stays hidden");
        // Looks from the other side: a panel that exists must be fully opaque, and its index must
        // still have a window.
        foreach (var window in GameObject.FindAll<GameUIPanelBase>())
            Assert.True(window.Get<UIPanel>()!.alpha == 1 && game.Windows.GetStaticWindow(window.Window!.PanelIndex) is not null, $"{window} belongs to nobody");

        // Without scripts that close windows, a window that is not shown must have been reported.
        WindowGame.Run("whenLoaded, whenClosed = nil, nil");
        for (int i = 0; i < layouts.Length; i++)
        {
            // The reports are counted before the window is opened, so the wait below ends with a
            // report about this layout and not with an older one.
            int index = Indices + 1 + i, before = Reported();
            game.Open(layouts[i], index);
            game.StepUntil(() => game.IsVisible(index) || Reported() > before);
            // The twelve layouts called "window…" must open even when they refer to damaged
            // resources. "broken" and "nowhere" have no usable bundle and must be reported.
            Assert.Equal(layouts[i].StartsWith("window"), game.IsVisible(index));
        }

        int Reported() => game.Ui.Game.Client.LogLines.Count(static line => line.Contains("cannot be opened"));
    }

    /// <summary>
    /// Keeps a name with a chance of one in six. A name that is passed twice gets two chances and
    /// can come back twice.
    /// </summary>
    static string[] Some(Random random, params string[] names) => [.. names.Where(_ => random.Next(6) == 0)];

    /// <summary>Good, slow, damaged and missing layouts, which refer to resources of all four kinds.</summary>
    string[] PackFaultyLayouts(Random random)
    {
        var online = game.Ui.Game.Online;
        // "nowhere" is not packed at all, "broken" is packed as plain text instead of a bundle,
        // and "unreachable" is offered for download but answered with an error.
        string[] atlases = ["ok0", "ok1", "slow0", "slow1", "broken", "nowhere", "unreachable"];
        string[] icons = ["icons/apple", "icons/pear", "icons/nothing", "slowicons/apple", "nowhere/apple"];
        foreach (string name in atlases)
            if (name.StartsWith("ok")) game.Ui.PackAtlas(name, "gem");
            else if (name.StartsWith("slow")) Offer("gui/Atlas/" + name, [.. UiGame.Atlas(name, "gem"), UiGame.EncodedImage(name)]);
        game.Ui.PackIcons("icons", "apple", "pear");
        Offer("gui/Icon/slowicons", UiGame.EncodedImage("apple"));
        Offer("gui/Atlas/unreachable", UiGame.EncodedImage("unreachable"));
        online.Pack(PackedGame.PathOf("gui/Atlas/broken"), "no bundle");
        online.Pack(PackedGame.PathOf("gui/UI/broken"), "no bundle");

        var layouts = new List<string> { "broken", "nowhere" };
        for (int i = 0; i < 12; i++)
        {
            string name = "window" + i;
            var layout = WindowGame.Layout(name, Some(random, [.. atlases, .. atlases]), Some(random, [.. icons, .. icons]));
            // Windows 0, 4 and 8 get an animated sprite. Their atlas names are empty, "broken" (4
            // % 7 = 4) and "ok1" (8 % 7 = 1).
            if (i % 4 == 0) new GameObject("frames", layout.Transform).Add<UIExFrameASprite>().AtlasName = i == 0 ? "" : atlases[i % atlases.Length];
            // Windows 0, 3, 6 and 9 must be downloaded first, and the rest come with the installed
            // client.
            if (i % 3 == 0) Offer("gui/UI/" + name, layout);
            else online.Pack(PackedGame.PathOf("gui/UI/" + name), PackedGame.Bundle("gui/UI/" + name, layout));
            layouts.Add(name);
        }
        game.Ui.Game.Open();
        // The path decides the answer: status 500 for "unreachable", 200 milliseconds of delay for
        // names with "slow" (also "slowicons"), and null, which means no trouble, for the others.
        online.Misbehave = path => path.Contains("unreachable") ? new Trouble { Status = 500 }
            : path.Contains("slow") ? new Trouble { Delay = TimeSpan.FromMilliseconds(200) } : null;
        return [.. layouts];

        void Offer(string name, params EngineObject[] assets) => online.Offer(PackedGame.PathOf(name), PackedGame.Bundle(name, assets));
    }

    /// <summary>
    /// With a time-out of 100 the layout stays cached between openings. With 0, OpenAndClose forces
    /// an unload after each round, so the bundles are loaded again.
    /// </summary>
    [Theory]
    [InlineData(100, "layouts that are kept")]
    [InlineData(0, "layouts that are loaded anew")]
    public void A_thousand_openings_leave_nothing_behind(float timeOut, string _)
    {
        game.Ui.PackAtlas("shapes", "gem");
        game.Ui.PackIcons("bag", "apple", "pear");
        game.PackLayout("bag", ["shapes", "shapes"], "bag/apple", "bag/pear");
        // The callback makes Lua hold on to the window through "seen", so references between Lua
        // and C# are part of the test.
        WindowGame.Run("function whenLoaded(index, window) window:Get('GameUIPanelBase').updateCall = function() seen = window end end");
        OpenAndClose(1000, timeOut); // fills the table of Lua's objects, which never shrinks
        var before = Count();
        OpenAndClose(500, timeOut);
        var between = Count();
        OpenAndClose(500, timeOut);
        var after = Count();
        // The counts must match exactly. The heap is left out here because it varies a little, and
        // it has a limit of its own below.
        Assert.Equal(before with { Heap = 0 }, after with { Heap = 0 });
        Assert.Equal(0, after.Bundles);
        // A leak grows in both halves. A new thread of the pool takes a few kilobytes only once.
        Assert.InRange(Math.Min(between.Heap - before.Heap, after.Heap - between.Heap), long.MinValue, 20_000);
    }

    void OpenAndClose(int times, float timeOut)
    {
        for (int i = 0; i < times; i++)
        {
            game.Open("bag", 1, timeOut);
            game.StepUntil(() => game.IsVisible(1));
            // Two frames let the panel's updateCall run and store the window in Lua before it is
            // closed.
            game.Step(2);
            game.Windows.CloseWindow(1);
            game.Step();
            if (timeOut == 0) game.Ui.Service.TryUnloadUIResouce(force: true);
        }
    }

    /// <summary>
    /// As a record struct it compares by value, so one assertion covers the counts together.
    /// </summary>
    readonly record struct Things(int Objects, int Bundles, int LuaObjects, int Panels, long Heap);

    Things Count()
    {
        // Drops what the test itself holds, the window in "seen" and the log lines, which would
        // otherwise count as growth.
        WindowGame.Run("seen = nil");
        game.Ui.Game.Client.ClearLog();
        game.Ui.Service.TryUnloadUIResouce(force: true);
        game.Step(10);
        // Lua objects can hold C# objects and the other way round, so what one collector frees may
        // let the other free more. Three rounds follow such chains.
        for (int i = 0; i < 3; i++)
        {
            WindowGame.Run("collectgarbage()");
            LuaScriptMgr.Instance.lua.Collect();
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }
        return new(GameObject.FindAll<Transform>().Count, BatchManager.instance.Loaders.Count, Util.GetLuaObjectCount(), UIPanel.list.size,
            GC.GetTotalMemory(true));
    }
}
