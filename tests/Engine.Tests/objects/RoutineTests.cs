/*
 * Tests when routines run, wait and end. Steps is an iterator that notes the frame number at each
 * step in a list, Taken reads and empties that list, and the stage moves time on by whole frames.
 * The expected strings are therefore timelines: they show in which frame a step ran and in what
 * order. Frame numbers run on within a test, so each part depends on the number of frames stepped
 * before it.
 */
using EbonEngine;

namespace Engine.Tests;

public sealed class RoutineTests : IDisposable
{
    /// <summary>
    /// Field initializers run from top to bottom, so the stage is there before the first object is
    /// made.
    /// </summary>
    readonly Stage stage = new();
    readonly Probe owner = new GameObject().Add<Probe>();
    readonly List<string> steps = [];
    public void Dispose() => stage.Dispose();

    /// <summary>
    /// Notes one entry more than there are waits, as the last step comes after the last wait. The
    /// finally block also runs when an unfinished iterator is disposed, so "clean" without "end"
    /// means that the routine was cut short.
    /// </summary>
    IEnumerator<Wait?> Steps(params Wait?[] waits)
    {
        try
        {
            foreach (var wait in waits)
            {
                steps.Add($"{Time.Frame}");
                yield return wait;
            }
            steps.Add($"{Time.Frame} end");
        }
        finally { steps.Add("clean"); }
    }

    string Taken
    {
        get
        {
            string taken = string.Join(", ", steps);
            steps.Clear();
            return taken;
        }
    }

    [Fact]
    public void The_first_step_runs_in_the_start_call_and_each_later_one_in_a_frame_of_its_own()
    {
        owner.StartRoutine(Steps(null, null));
        Assert.Equal("0", Taken);
        // Three frames for two remaining steps: the third shows that nothing follows the end.
        stage.Step(3);
        Assert.Equal("1, 2 end, clean", Taken);

        // The brackets matter: a bare null would be taken as the whole params array. The update
        // callback comes in each frame, hence the test for frame 4.
        owner.During["update"] = () => { if (Time.Frame == 4) owner.StartRoutine(Steps([null])); };
        stage.Step(2);
        Assert.Equal("4, 5 end, clean", Taken);
    }

    [Fact]
    public void A_routine_waits_for_scaled_seconds_for_another_routine_and_for_the_end_of_the_frame()
    {
        stage.Step();
        Time.Scale = 0.5f;
        var inner = owner.StartRoutine(Steps(Wait.Seconds(1)));
        owner.StartRoutine(Steps(inner));
        // Each frame lasts 0.5 s, scaled to 0.25 s, so one second is over after four frames, in
        // frame 5. The outer routine goes on in the same frame in which the inner one ends.
        stage.Step(4, 0.5);
        Assert.Equal("1, 1, 5 end, clean, 5 end, clean", Taken);

        owner.During["late"] = () => { if (Time.Frame == 6) steps.Add("late"); };
        // Started after frame 5, the routine wakes at the end of frame 6, after the late update. A
        // second wait for the end of the frame, begun there, lasts until the end of frame 7.
        owner.StartRoutine(Steps(Wait.EndOfFrame, Wait.EndOfFrame, null));
        stage.Step(3);
        Assert.Equal("5, late, 6, 7, 8 end, clean", Taken);
    }

    [Fact]
    public void A_routine_ends_when_it_is_stopped_fails_or_loses_its_component()
    {
        var stopped = owner.StartRoutine(Steps(null, null, null));
        stage.Step();
        stopped.Stop();
        stage.Step(2);
        Assert.Equal("0, 1, clean", Taken);

        var failing = owner.StartRoutine(Failing());
        // The routine throws in the first of the two frames. A single error shows that it is not
        // run again in the second.
        Assert.Single(stage.ErrorsOf(() => stage.Step(2)));
        Assert.True(failing.Done);

        var orphan = owner.StartRoutine(Steps(null, null));
        EngineObject.DestroyNow(owner);
        stage.Step();
        Assert.True(orphan.Done);
        Assert.Equal("5, clean", Taken);

        static IEnumerator<Wait?> Failing()
        {
            yield return null;
            throw new InvalidOperationException("broken");
        }
    }

    [Fact]
    public void A_repeated_call_keeps_to_its_interval_until_it_is_stopped_by_itself_or_by_others()
    {
        int calls = 0;
        var repeated = owner.Repeat(0.375f, () => calls++);
        Assert.Equal(1, calls);
        stage.Step(12, 0.25);
        // Twelve frames make 3 s, and 3 / 0.375 = 8 calls follow the first. Counting each interval
        // from the frame of the last call would give one call in 0.5 s, so only 7 in all.
        Assert.Equal(9, calls);
        stage.Step(1, 60);
        Assert.Equal(10, calls);
        stage.Step(12, 0.25);
        Assert.InRange(calls, 18, 19);   // the calls missed in the long frame are not made up for
        repeated.Stop();
        calls = 0;
        stage.Step(12, 0.25);
        Assert.Equal(0, calls);

        // The first call comes before Repeat returns, while the variable still holds the old
        // routine. Stopping on the second call makes sure that it holds the new one.
        repeated = owner.Repeat(0.375f, () => { if (++calls == 2) repeated.Stop(); });
        stage.Step(12, 0.25);
        Assert.Equal((2, true), (calls, repeated.Done));
    }
}
