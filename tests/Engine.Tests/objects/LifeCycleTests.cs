/*
 * Specifies when components are created, enabled, started, updated and destroyed, and what scripts
 * may do to themselves and their hierarchy in the middle of it. Probe records its callbacks in the
 * static list Calls, with the object's name in front if it has one, and its During table runs a
 * test's action inside a chosen callback. Reading Probe.Taken yields the calls since the last
 * reading as one string. Tests change objects, step the Stage and compare that string, so the
 * expected texts are the exact order.
 */
using EbonEngine;
using static EbonEngine.EngineObject;

namespace Engine.Tests;

public sealed partial class LifeCycleTests : IDisposable
{
    readonly Stage stage = new();
    /// <summary>
    /// The list is static and would otherwise still hold the calls of the test before.
    /// </summary>
    public LifeCycleTests() => Probe.Calls.Clear();
    public void Dispose() => stage.Dispose();

    [Fact]
    public void A_component_is_created_and_enabled_inside_the_add_call_and_started_before_its_first_frame()
    {
        new GameObject().Add<Probe>();
        Assert.Equal("created enabled", Probe.Taken);
        stage.Step();
        Assert.Equal("start update late", Probe.Taken);
        stage.Step();
        Assert.Equal("update late", Probe.Taken);
    }

    [Fact]
    public void On_an_inactive_object_creation_waits_until_it_is_activated()
    {
        var target = new GameObject { Active = false };
        target.Add<Probe>();
        stage.Step();
        Assert.Equal("", Probe.Taken);
        target.Active = true;
        // Adding the component ran nothing, as its object was inactive. Creation happens once, on
        // the first activation; later ones only disable and enable.
        Assert.Equal("created enabled", Probe.Taken);
        target.Active = false;
        target.Active = true;
        Assert.Equal("disabled enabled", Probe.Taken);
    }

    [Fact]
    public void A_component_enabled_during_the_updates_is_started_before_the_late_updates()
    {
        var first = new GameObject("a").Add<Probe>();
        // The new component is started and gets its late update in this same frame, but has no
        // update until the next. The frame check keeps later frames from adding more.
        first.During["update"] = () => { if (Time.Frame == 1) new GameObject("b").Add<Probe>(); };
        stage.Step();
        Assert.Equal("a.created a.enabled a.start a.update b.created b.enabled b.start a.late b.late", Probe.Taken);
    }

    [Fact]
    public void Updates_run_in_the_order_of_enabling_the_main_component_first()
    {
        var (a, b) = (new GameObject("a").Add<Probe>(), new GameObject("b").Add<Probe>());
        var main = new GameObject("main").Add<MainProbe>();
        stage.Step();
        Probe.Calls.Clear();
        // Enabling again puts a behind b in the update order. The calls that this causes are
        // cleared, as only the order of the next frame matters.
        a.Enabled = false;
        a.Enabled = true;
        Probe.Calls.Clear();
        stage.Step();
        // The main component was added last and still comes first in both passes, because of
        // RunsFirst.
        Assert.Equal("main.update b.update a.update main.late b.late a.late", Probe.Taken);
        main.Enabled = false;
        stage.Step();
        Assert.Equal("main.disabled b.update a.update b.late a.late", Probe.Taken);
    }

    partial class MainProbe : Probe { protected override bool RunsFirst => true; }

    /// <summary>
    /// The bar separates activation from the first frame. A component that disables itself while
    /// being created was never enabled, so it gets neither an enabled nor a disabled call. In the
    /// later steps the disabled call comes at once, inside the running callback, and b goes on
    /// undisturbed.
    /// </summary>
    [Theory]
    [InlineData("created", "a.created b.created b.enabled | b.start b.update b.late")]
    [InlineData("enabled", "a.created a.enabled a.disabled b.created b.enabled | b.start b.update b.late")]
    [InlineData("start", "a.created a.enabled b.created b.enabled | a.start a.disabled b.start b.update b.late")]
    [InlineData("update", "a.created a.enabled b.created b.enabled | a.start b.start a.update a.disabled b.update b.late")]
    [InlineData("late", "a.created a.enabled b.created b.enabled | a.start b.start a.update b.update a.late a.disabled b.late")]
    public void A_component_may_disable_itself_in_any_step(string step, string expected)
    {
        Probe a = Parked("a"), b = Parked("b");
        a.During[step] = () => a.Enabled = false;
        a.GameObject.Active = true;
        b.GameObject.Active = true;
        Probe.Calls.Add("|");
        stage.Step();
        Assert.Equal(expected, Probe.Taken);
    }

    /// <summary>
    /// Destruction adds a disabled call only if the component had been enabled, which is why the
    /// first case goes straight from created to destroyed.
    /// </summary>
    [Theory]
    [InlineData("created", "a.created a.destroyed b.created b.enabled | b.start b.update b.late")]
    [InlineData("enabled", "a.created a.enabled a.disabled a.destroyed b.created b.enabled | b.start b.update b.late")]
    [InlineData("start", "a.created a.enabled b.created b.enabled | a.start a.disabled a.destroyed b.start b.update b.late")]
    [InlineData("update", "a.created a.enabled b.created b.enabled | a.start b.start a.update a.disabled a.destroyed b.update b.late")]
    [InlineData("disabled", "a.created a.enabled b.created b.enabled | a.start b.start a.update b.update a.late b.late")]
    public void An_object_may_destroy_itself_in_any_step(string step, string expected)
    {
        Probe a = Parked("a"), b = Parked("b");
        a.During[step] = () => DestroyNow(a.GameObject);
        a.GameObject.Active = true;
        b.GameObject.Active = true;
        Probe.Calls.Add("|");
        stage.Step();
        Assert.Equal(expected, Probe.Taken);
        // In the last case this is what triggers the destruction, as nothing disables a during the
        // frame. In the others a is already destroyed, and setting the property must do no harm.
        a.Enabled = false;
        Assert.True(a == null);
    }

    /// <summary>
    /// Makes the object inactive before adding the probe, so that During can be filled before the
    /// created call runs.
    /// </summary>
    static Probe Parked(string name)
    {
        var target = new GameObject(name) { Active = false };
        return target.Add<Probe>();
    }

    [Fact]
    public void A_component_that_destroys_itself_during_activation_does_not_block_the_others()
    {
        var target = new GameObject { Active = false };
        var (first, second) = (target.Add<Probe>(), target.Add<Probe>());
        // Components and children disappear while the activation is walking through them. Those
        // that come later, second and sibling, must not be skipped.
        first.During["enabled"] = () => DestroyNow(first);
        var child = new GameObject("child", target.Transform).Add<Probe>();
        child.During["enabled"] = () => DestroyNow(child.GameObject);
        var sibling = new GameObject("sibling", target.Transform).Add<Probe>();
        target.Active = true;
        Assert.True(second.Running && sibling.Running);
    }

    [Fact]
    public void A_deferred_destroy_runs_after_the_late_updates_and_spares_reparented_children()
    {
        var model = new GameObject("model").Add<Probe>();
        var shadow = new GameObject("shadow", model.Transform);
        // Asking twice destroys once, and until the end of the frame the object still counts as
        // existing.
        Destroy(model.GameObject);
        Destroy(model.GameObject);
        Assert.True(model != null);
        // The late update comes before the deferred destruction, so a child moved out here is no
        // longer part of what is destroyed.
        model!.During["late"] = () => shadow.Transform.SetParent(null);
        stage.Step();
        Assert.Equal("model.created model.enabled model.start model.update model.late model.disabled model.destroyed", Probe.Taken);
        Assert.True(model == null && shadow != null);
    }

    [Fact]
    public void A_hierarchy_exists_during_its_destruction_callbacks_and_not_after_them()
    {
        var parent = new GameObject("parent").Add<Probe>();
        var child = new GameObject("child", parent.Transform).Add<Probe>();
        bool allThere = true;
        // Can only turn the flag to false, so one bad look in any of the four callbacks is enough
        // to fail the test.
        void Look() => allThere &= parent != null && child != null && child.GameObject != null && child.Transform.Parent == parent.Transform;
        foreach (string call in (string[])["disabled", "destroyed"])
            parent.During[call] = child.During[call] = Look;
        EngineObject[] all = [parent, parent.GameObject, child, child.GameObject, child.Transform];
        DestroyNow(parent.GameObject);
        Assert.True(allThere);
        // The == operator of engine objects treats a destroyed one as null, while the is pattern
        // looks at the real reference, which remains.
        Assert.All(all, part => Assert.True(part == null && part is not null));
        // The ?. operator also tests the real reference, so OrNull has to turn a destroyed object
        // into a true null first.
        Assert.Null(child.OrNull()?.Name);
        Assert.Equal("destroyed Probe", child.ToString());
    }

    [Fact]
    public void A_child_reparented_in_a_destruction_callback_survives()
    {
        var top = new GameObject("top");
        var kept = new GameObject("kept", top.Transform);
        kept.Add<Probe>();
        new GameObject("below", kept.Transform).Add<Probe>();
        top.Add<Probe>().During["destroyed"] = () => kept.Transform.SetParent(null);
        Probe.Calls.Clear();
        DestroyNow(top);
        // The whole hierarchy is disabled before the first destroyed call. When that call moves
        // kept out, kept and its child are enabled again instead of being destroyed.
        Assert.Equal("top.disabled kept.disabled below.disabled top.destroyed kept.enabled below.enabled", Probe.Taken);
        DestroyNow(kept);
        Assert.Equal("kept.disabled below.disabled kept.destroyed below.destroyed", Probe.Taken);
    }

    [Fact]
    public void An_object_that_reactivates_itself_during_destruction_is_still_destroyed()
    {
        var target = new GameObject("a").Add<Probe>();
        // Both switches are set back to true during the destruction, yet no second enabled call
        // may follow.
        target.During["disabled"] = () => target.GameObject.Active = target.Enabled = true;
        DestroyNow(target.GameObject);
        stage.Step();
        Assert.Equal("a.created a.enabled a.disabled a.destroyed", Probe.Taken);
    }

    [Fact]
    public void Children_created_during_destruction_are_destroyed_too_and_a_transform_only_with_its_object()
    {
        var target = new GameObject("a").Add<Probe>();
        GameObject? late = null;
        target.During["destroyed"] = () => late = new GameObject("late", target.Transform);
        // Destroying a transform by itself is refused with one logged error, and it stays alive.
        Assert.Single(stage.ErrorsOf(() => DestroyNow(target.Transform)));
        Assert.True(target.Transform != null);
        DestroyNow(target.GameObject);
        // The child was really created in the callback, hence the second half, and then destroyed
        // along with its parent.
        Assert.True(late == null && late is not null);
    }

    [Fact]
    public void An_exception_in_one_script_is_logged_and_stops_no_other()
    {
        var (a, b) = (new GameObject("a").Add<Probe>(), new GameObject("b").Add<Probe>());
        a.During["update"] = () => throw new InvalidOperationException("broken");
        string error = Assert.Single(stage.ErrorsOf(() => stage.Step()));
        Assert.Contains("broken", error);
        Assert.Contains("b.update", Probe.Taken);
    }

    [Fact]
    public void Adding_a_component_adds_those_that_it_requires()
    {
        var alone = new GameObject().Add<NeedsProbe>();
        Assert.NotNull(alone.Found);
        var both = new GameObject();
        var probe = both.Add<Probe>();
        // An existing component satisfies the requirement, so no second Probe is added. Found is
        // read in OnCreated, which shows that the required one is there before that call.
        Assert.Same(probe, both.Add<NeedsProbe>().Found);
        Assert.Single(both.GetAll<Probe>());
    }

    [Requires<Probe>]
    partial class NeedsProbe : ScriptBehaviour
    {
        public Probe? Found;
        protected override void OnCreated() => Found = Get<Probe>();
    }

    [Fact]
    public void Fixed_steps_keep_their_rate_and_drop_the_backlog_after_a_long_stall()
    {
        var counter = new GameObject().Add<StepCounter>();
        Time.FixedStep = 0.25f;
        stage.Step(16, 0.1875);
        // 16 frames of 0.1875 s make 3 s, which is 12 steps of 0.25 s. These numbers are exact in
        // binary, so no rounding can cost a step.
        Assert.Equal(12, counter.Steps);
        stage.Step(1, 3600);
        // An hour would be 14400 steps. At least one must run, but only a few, or the stalled
        // frame would take far too long.
        Assert.InRange(counter.Steps, 13, 30);
        int before = counter.Steps;
        stage.Step(2, 0.125);
        // Two frames of 0.125 s make one step, which proves that nothing of the hour is left over.
        Assert.Equal(before + 1, counter.Steps);
    }

    partial class StepCounter : ScriptBehaviour
    {
        public int Steps;
        protected override void OnFixedStep() => Steps++;
    }

    [Fact]
    public void A_frame_of_an_idle_scene_allocates_nothing()
    {
        Pictures.Gallery.Scenes["glass"]();
        for (int i = 0; i < 100; i++)
        {
            var target = new GameObject();
            target.Add<StepCounter>();
            target.Add<BoxCollider>().IsTrigger = true;
        }
        var waiting = new GameObject().Add<Greeter>();
        waiting.GameObject.Add<BoxCollider>();
        // Keeps a routine waiting in every frame, so the measurement includes resuming it.
        waiting.StartRoutine(Wait());
        stage.Step(200);
        long before = GC.GetAllocatedBytesForCurrentThread();
        stage.Step(100);
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
        // Over the 300 frames each of the 100 triggers reported a stay 298 times. The count makes
        // sure that the measured scene did its work and was not idle because nothing ran.
        Assert.Equal(100 * 298, waiting.Seen);

        static IEnumerator<Wait?> Wait()
        {
            while (true) yield return null;
        }
    }

    partial class Greeter : ScriptBehaviour
    {
        public int Seen;
        /// <summary>
        /// Counts only if a main camera is found, so the lookup is measured and checked as well.
        /// </summary>
        protected override void OnTriggerStay(GameObject other) => Seen += Camera.Main != null ? 1 : 0;
    }
}
