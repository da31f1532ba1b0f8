/*
 * Drives GameStateMachine and compares the order of its callbacks with an expected string. States
 * made by Add carry a Listener that writes to the shared list heard, and Heard turns that list
 * into text and empties it. Listeners can also act on the machine from inside a callback, which is
 * how nested transitions and self-destruction are tested. The constructor creates the sink "main"
 * for each test, so it takes up id 0 before a test begins.
 */
using Client.Update;
using static Client.Update.GameStatePredependency;

namespace Update.Tests;

public sealed class StateMachineTests
{
    readonly GameStateMachine machine = new();
    readonly List<string> heard = [];

    /// <summary>
    /// Writes "+name" on entering, "-name" on quitting and the bare name on update. The entry is
    /// written before the extra action runs, so whatever that action triggers appears after it.
    /// </summary>
    sealed class Listener(List<string> heard, Action? onEnter = null, Action? onQuit = null) : IGameStateListner
    {
        public override void OnStateEnter(StateMachineState state)
        {
            heard.Add("+" + state.GetName());
            onEnter?.Invoke();
        }
        public override void OnStateQuit(StateMachineState state)
        {
            heard.Add("-" + state.GetName());
            onQuit?.Invoke();
        }
        public override void OnStateUpdate(StateMachineState state, float elapseTime) => heard.Add(state.GetName());
        public override void Free() => heard.Add("free");
    }

    public StateMachineTests() => machine.CreateSink("main");

    [Fact]
    public void A_sink_is_found_by_name_or_id_and_knows_its_current_and_previous_state()
    {
        Add("a");
        Add("b", onEnter: () => machine.ChangeStateForce("c"));
        Add("c");
        machine.ChangeStateForce("a");
        machine.ChangeStateForce("b");
        var sink = machine.FindSink("main")!;
        Assert.Same(sink, machine.FindSink(0));
        // Entering b forces c at once, yet b counts as the previous state, not a.
        Assert.Equal(("b", "c"), (machine.GetStateNameFromId(sink.previous_state_id), machine.GetStateNameFromId(sink.cur_state_id)));
        Assert.Null(machine.FindSink("other"));
        machine.CreateSink("other");
        Assert.Equal(("other", "other"), (machine.FindSink("other")!.Name, machine.FindSink(1)!.Name));
    }

    /// <summary>
    /// A parent takes precedence over composes. With neither, the state is a normal one.
    /// </summary>
    StateMachineState Add(string name, Action? onEnter = null, Action? onQuit = null, string? parent = null, bool composes = false)
    {
        var state = parent is not null ? machine.CreateSubState(name, "main", parent)
            : composes ? machine.CreateComposeState(name, "main") : machine.CreateNormalState(name, "main");
        state!.SetCallbackAsCListner(new Listener(heard, onEnter, onQuit));
        return state;
    }

    /// <summary>
    /// Emptying the list makes each expectation cover only what happened since the last call.
    /// </summary>
    string Heard()
    {
        string all = string.Join(' ', heard);
        heard.Clear();
        return all;
    }

    [Fact]
    public void An_enter_callback_may_force_the_next_transition()
    {
        Add("a");
        Add("b", () => machine.ChangeStateForce("c"));
        Add("c");
        machine.ChangeStateForce("a");
        // The call for b succeeds although its enter callback has already moved on to c by the
        // time it returns.
        Assert.True(machine.ChangeStateForce("b"));
        Assert.Equal("+a -a +b -b +c", Heard());
        Assert.Equal("c", machine.GetSinkRunState("main"));
        // Forcing the current state is refused until the state is marked as able to re-enter. Then
        // it is quit and entered again.
        Assert.False(machine.ChangeStateForce("c"));
        machine.FindState("c")!.SetStateCanReEnter(true);
        Assert.True(machine.ChangeStateForce("c"));
        machine.Update(0.1f);
        Assert.Equal("-c +c c", Heard());
    }

    [Fact]
    public void A_state_that_destroys_itself_when_it_is_quit_is_quit_once()
    {
        Add("b");
        // The state is quit first by its destruction and then by a transition. Both times its quit
        // callback destroys it again while it is already on its way out.
        foreach (var quit in (Action[])[() => machine.DestroyState("a"), () => machine.ChangeStateForce("b")])
        {
            Add("a", onQuit: () => machine.DestroyState("a"));
            machine.ChangeStateForce("a");
            quit();
            Assert.Null(machine.FindState("a"));
        }
        Assert.Equal("+a -a +a -a +b", Heard());
        // Its id has become free once.
        for (int i = 1; i < MAX_STATE_NUM; i++) Assert.NotNull(machine.CreateNormalState("state" + i, "main"));
        Assert.Null(machine.CreateNormalState("one too many", "main"));
    }

    [Fact]
    public void Only_listed_successors_follow_unless_they_are_forced()
    {
        StateMachineState a = Add("a"), b = Add("b");
        Add("c");
        Assert.True(machine.ChangeState("a", false)); // nothing ran before
        a.AddOutStateName("c");
        // From a only c is listed so far, so b is refused until it is added by id.
        Assert.False(machine.ChangeState("b", false));
        a.AddOutStateId(b.GetId());
        Assert.True(machine.ChangeState("b", false));
        // b has no listed successor, so a can follow it only by force.
        Assert.False(machine.ChangeState("a", false));
        Assert.True(machine.ChangeStateForce("a"));
        Assert.True(machine.ChangeState("c", false));
        Assert.Equal("+a -a +b -b +a -a +c", Heard());
        machine.SinkToNullState("main");
        Assert.Equal(("-c", null), (Heard(), machine.GetSinkRunState("main")));
    }

    [Fact]
    public void A_compose_state_runs_its_sub_states_inside_it()
    {
        Add("outer", composes: true);
        Add("x", parent: "outer");
        Add("y", parent: "outer");
        Add("other");
        machine.ChangeStateForce("x");
        machine.ChangeStateForce("y");
        machine.Update(0);
        // Entering x enters its parent first. Going from x to y leaves the parent running, and an
        // update reaches the parent before the sub state.
        Assert.Equal("+outer +x -x +y outer y", Heard());
        Assert.True(machine.IsInState("y") && machine.IsInState("outer") && !machine.IsInState("x"));
        machine.ChangeStateForce("other");
        // Leaving goes from the inside out.
        Assert.Equal("-y -outer +other", Heard());
        machine.DestroyState("outer");
        // Destroying the parent takes its sub states with it, x included, which was not running.
        Assert.Null(machine.FindState("x"));
    }

    [Fact]
    public void Ids_run_out_and_are_reused()
    {
        // "main" already uses one sink id, so counting starts at 1. No state exists yet, so the
        // loop over states starts at 0.
        for (int i = 1; i < MAX_STATE_SINK_NUM; i++) Assert.True(machine.CreateSink("sink" + i));
        Assert.False(machine.CreateSink("one too many"));
        Assert.False(machine.CreateSink(MAX_STATE_SINK_NUM));
        for (int i = 0; i < MAX_STATE_NUM; i++) Assert.NotNull(machine.CreateNormalState("state" + i, "main"));
        Assert.Null(machine.CreateNormalState("one too many", "main"));
        machine.DestroyState(7);
        // All other ids are taken, so the new state must get the one just freed.
        Assert.Equal(7, machine.CreateNormalState("again", "main")!.GetId());
        Assert.Null(machine.CreateNormalState("nowhere", "no sink"));
        Assert.Equal("_def_state_3", machine.GetDefaultStateNameFromId(3));
    }
}
