using Client.Net;
using EbonEngine;

namespace Net.Tests;

public sealed class HeartbeatTimerTests
{
    [Fact]
    public void A_timers_deadline_is_rounded_to_whole_seconds()
    {
        using var stage = new Stage();
        var timer = new HeartbeatThread.Timer(1.6f);
        stage.Step(delta: 1.9);
        Assert.False(timer.timesup);
        stage.Step(delta: 0.2);
        Assert.True(timer.timesup);
    }
}
