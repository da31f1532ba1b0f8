/*
 * Checks that the deadline of a heartbeat timer is rounded to whole seconds.
 */
using Client.Net;
using EbonEngine;

namespace Net.Tests;

public sealed class HeartbeatTimerTests
{
    [Fact]
    public void A_timers_deadline_is_rounded_to_whole_seconds()
    {
        using var stage = new Stage();
        HeartbeatThread.Timer later = new(1.6f), earlier = new(2.4f);
        // 1.6 and 2.4 both round to 2, so neither is up at 1.9 and both are at 2.1.
        stage.Step(delta: 1.9);
        Assert.False(later.timesup || earlier.timesup);
        stage.Step(delta: 0.2);
        Assert.True(later.timesup && earlier.timesup);
    }
}
