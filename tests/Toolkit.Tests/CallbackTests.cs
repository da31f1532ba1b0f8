/*
 * Checks EventDelegate lists: running callbacks, adding and removing them, and calling methods by
 * name. The tests share the idea that a callback may change the list it is run from, and that
 * Execute must still run the right entries once. The heard list records the order of calls, and
 * Counter serves as a target whose methods and field are found by name.
 */
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

public sealed class CallbackTests : IDisposable
{
    readonly Stage stage = new();
    readonly List<string> heard = [];
    readonly List<EventDelegate> list = [];

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Each_callback_runs_once_when_others_are_removed_meanwhile()
    {
        EventDelegate.Add(list, () => heard.Add("always"));
        // Each use of First as a callback makes a new delegate, equal to the others by target and
        // method. That is how Remove, called from inside First, finds this entry.
        EventDelegate.Add(list, First);
        EventDelegate.Add(list, () => heard.Add("once"), oneShot: true);
        EventDelegate.Add(list, () => heard.Add("last"));
        EventDelegate.Execute(list);
        Assert.Equal(["always", "first", "once", "last"], heard);
        heard.Clear();
        EventDelegate.Execute(list);
        // First removed itself and "once" was a one-shot, so two of the four are left for the
        // second run.
        Assert.Equal(["always", "last"], heard);

        void First()
        {
            heard.Add("first");
            Assert.True(EventDelegate.Remove(list, First));
        }
    }

    [Fact]
    public void A_callback_that_throws_does_not_stop_the_others()
    {
        EventDelegate.Add(list, () => throw new InvalidOperationException("one"));
        EventDelegate.Add(list, () => heard.Add("other"));
        Assert.Single(stage.ErrorsOf(() => EventDelegate.Execute(list)));
        Assert.Equal(["other"], heard);
    }

    /// <summary>
    /// Set swaps the list's content while Execute is running it. The replacement has to wait for
    /// the next Execute; running it at once would set another, without end.
    /// </summary>
    [Fact]
    public void A_callback_that_replaces_itself_does_not_run_for_ever()
    {
        EventDelegate.Add(list, () => Call(1));
        EventDelegate.Execute(list);
        Assert.Equal(["call 1"], heard);
        EventDelegate.Execute(list);
        Assert.Equal(["call 1", "call 2"], heard);

        void Call(int number)
        {
            heard.Add($"call {number}");
            EventDelegate.Set(list, () => Call(number + 1));
        }
    }

    [Fact]
    public void A_method_is_called_by_name_with_the_current_parameter_values()
    {
        var counter = new GameObject("counter").Add<Counter>();
        var call = new EventDelegate(counter, "Add");
        Assert.Equal("Counter/Add", call.ToString());
        Assert.Equal(new EventDelegate(counter, "Add"), call);
        Assert.Equal(new EventDelegate(counter.Reset), new EventDelegate(counter, "Reset"));

        counter.Step = 3;
        // The parameter names a field and does not hold its value, so Step is read at the moment
        // of each call.
        call.parameters = [new(counter, "Step")];
        counter.Calls = [call];
        // In the clone both the target and the parameter point to the copy. Its two runs add 5 and
        // then 7, giving 12, and the original's Sum stays 0.
        var copy = counter.GameObject.Clone().Get<Counter>()!;
        copy.Step = 5;
        EventDelegate.Execute(copy.Calls);
        copy.Step = 7;
        EventDelegate.Execute(copy.Calls);
        Assert.Equal((0, 12), (counter.Sum, copy.Sum));

        EngineObject.DestroyNow(counter);
        // A destroyed target, like a method name that does not exist, makes Execute return false
        // instead of throwing.
        Assert.False(call.Execute());
        Assert.False(new EventDelegate(copy, "Missing").Execute());
    }

    /// <summary>
    /// Adding an equal callback returns the entry already in the list. A null list is accepted and
    /// gives null.
    /// </summary>
    [Fact]
    public void The_same_callback_is_added_to_a_list_only_once()
    {
        var counter = new GameObject("counter").Add<Counter>();
        var first = EventDelegate.Add(list, counter.Reset);
        Assert.Same(first, EventDelegate.Add(list, counter.Reset));
        EventDelegate.Add(list, new EventDelegate(counter, "Add"));
        Assert.Equal(2, list.Count);
        Assert.Null(EventDelegate.Add(null, counter.Reset));
    }

    /// <summary>
    /// B removes an entry before its own as well as itself, which moves the rest up by two places.
    /// An index that simply went on counting would skip "c" and "d".
    /// </summary>
    [Fact]
    public void Later_callbacks_run_when_one_removes_itself_and_an_earlier_one()
    {
        foreach (var callback in (EventDelegate.Callback[])[A, B, () => heard.Add("c"), () => heard.Add("d")]) EventDelegate.Add(list, callback);
        EventDelegate.Execute(list);
        Assert.Equal(["a", "b", "c", "d"], heard);

        void A() => heard.Add("a");
        void B()
        {
            heard.Add("b");
            EventDelegate.Remove(list, A);
            EventDelegate.Remove(list, B);
        }
    }
}

public partial class Counter : ScriptBehaviour
{
    [Stored] public List<EventDelegate> Calls = [];
    public int Step, Sum;
    public void Add(int amount) => Sum += amount;
    public void Reset() => Sum = 0;
}
