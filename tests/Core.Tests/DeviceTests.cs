/*
 * Checks how the client adapts to its device: quality levels, smoothness judged by the frame rate,
 * and dimming the screen when idle. Time passes only through client.Stage.Step, and the tests call
 * OnUpdate or OnTick themselves after each step, so frame rates and idle times are exact and do
 * not depend on the machine.
 */
using Client.Core;
using EbonEngine;
using Scripting;

namespace Core.Tests;

public sealed class DeviceTests : IDisposable
{
    readonly Installation client = new();

    /// <summary>
    /// The quality level is static and would otherwise stay for later tests.
    /// </summary>
    public void Dispose()
    {
        HardWareQuality.SetPlayerQualityLevel(0);
        client.Dispose();
    }

    [Fact]
    public void A_quality_level_sets_the_cull_distance_of_each_layer()
    {
        CommonConst.initLayers();
        // The camera must exist before a level is set, because setting the level writes the
        // distances into it.
        var camera = new GameObject("camera") { Tag = "MainCamera" }.Add<Camera>();
        // Each distance is different, so a value that lands on the wrong layer shows up.
        HardWareQuality.SetHighQualityInfo(new()
        {
            mCameraClipFar = 200, mTerrainLayerCullDistance = 99, mObjectLayerClipDistance = 98, mMonsterLayerCullDistance = 97,
            mNPCLayerCullDistance = 96, mStaticEffectLayerCullDistance = 95,
        });
        // Levels are limited to 0 to 3: 7 becomes 3, and -2 below becomes 0.
        HardWareQuality.SetPlayerQualityLevel(7);
        Assert.Equal((3, 3, 2), (HardWareQuality.GetPlayerQualityLevel(), QualitySettings.Level, QualitySettings.PixelLightCount));
        int[] layers = [CommonConst.TerrainLayer, CommonConst.ItemLayer, CommonConst.MonsterLayer, CommonConst.NpcLayer, CommonConst.EffectLayer];
        Assert.Equal([200, 99, 98, 97, 96, 95], [camera.Far, .. layers.Select(layer => camera.LayerDistances![layer])]);
        HardWareQuality.SetPlayerQualityLevel(-2);
        Assert.Equal((0, 1, 120), (HardWareQuality.GetPlayerQualityLevel(), HardWareQuality.GetParseSceneMatCntPerFrame(), camera.Far));
        // The figures are static as well, so the defaults are put back.
        HardWareQuality.SetHighQualityInfo(new());
    }

    /// <summary>
    /// Of the fifteen seconds the lowest is left out: fourteen at 30 and one at 10 give 30, where a
    /// plain average would give 28.
    /// </summary>
    [Theory]
    [InlineData(30, 10, 30), InlineData(0, 0, 0), InlineData(31, 30, 31)]
    public void The_frame_rate_average_ignores_the_worst_second(int others, int worst, int average) =>
        Assert.Equal(average, SmoothModule.Average([.. Enumerable.Repeat(others, 14), worst]));

    [Fact]
    public void A_frame_rate_drop_lowers_the_smoothness_level()
    {
        var smooth = new SmoothModule();
        smooth.SetSmoothFpsConfig(40, 20);
        Run(seconds: 20, rate: 60);
        // Two frames per second while a scene settles must not leave a lowered level behind.
        SceneLoading.IsSettling = true;
        Run(seconds: 20, rate: 2);
        SceneLoading.IsSettling = false;
        Run(seconds: 20, rate: 60);
        Assert.Equal(0, smooth.GetSmoothLevel());
        Run(seconds: 10, rate: 5);
        Assert.Equal(1, smooth.GetSmoothLevel());

        void Run(int seconds, int rate)
        {
            // The step length matches the rate, so 10 seconds at 5 frames are 50 steps of 0.2
            // seconds each.
            for (int frame = 0; frame < seconds * rate; frame++)
            {
                client.Stage.Step(delta: 1.0 / rate);
                smooth.OnUpdate();
            }
        }
    }

    [Fact]
    public void The_screen_dims_after_a_long_idle_time_even_in_a_paused_game_and_wakes_at_the_next_touch()
    {
        // Game time stands still at this scale, so idle time has to be measured in some other way.
        Time.Scale = 0;
        using var lua = new LuaState();
        lua.DoString("calls = '' function wake() calls = calls .. 'w' end function sleep() calls = calls .. 's' end");
        var sleeper = new CSSleepManager();
        sleeper.RegisterLuaFun(lua.Function("wake"), lua.Function("sleep"));
        sleeper.StartSleepManager(10, 30, 5, 3);
        Tick(4);
        client.Stage.Window.Press(KeyCode.W); // the idle time begins anew
        // Without the key press, 4 + 8 frames would already be past the idle limit, which the next
        // two frames reach.
        Tick(8);
        Assert.True(sleeper.IsWakeUp);
        Tick(2);
        Assert.Equal((false, 5), (sleeper.IsWakeUp, Application.TargetFrameRate));
        client.Stage.Window.TouchDown(1, 1);
        Tick(2);
        Assert.Equal((true, 30), (sleeper.IsWakeUp, Application.TargetFrameRate));
        client.Stage.Window.TouchUp();
        // A key held down counts as activity in each check, not only in the frame in which it went
        // down.
        client.Stage.Window.KeyDown(KeyCode.W);
        Tick(20);
        Assert.True(sleeper.IsWakeUp);
        // One sleep and one wake in all: the functions are called on a change, not in each frame.
        Assert.Equal("sw", lua.DoString("return calls")![0]);
        Assert.Equal(["SetLight 10", "ResetLight "], client.HostCalls);

        // A tap in a frame with a check, and one between two checks.
        client.Stage.Window.KeyUp(KeyCode.W);
        // A round takes 9 + 2 = 11 frames. That is an odd number, so the second tap falls on the
        // other half of the two-frame rhythm.
        for (int tap = 0; tap < 2; tap++)
        {
            Tick(9);
            Assert.False(sleeper.IsWakeUp);
            client.Stage.Window.Press(KeyCode.W);
            Tick(2);
            Assert.True(sleeper.IsWakeUp);
        }

        // At 30 frames per second, touches are checked every second frame.
        void Tick(int frames)
        {
            for (; frames > 0; frames--)
            {
                client.Stage.Step();
                sleeper.OnTick();
            }
        }
    }
}
