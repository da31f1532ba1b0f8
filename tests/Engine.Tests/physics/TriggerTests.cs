/*
 * Checks how overlapping box colliders turn into enter, stay and exit callbacks on a script. The
 * test framework makes a new instance per test, so each starts with its own stage and a trigger
 * door at the origin. A test moves or changes objects, steps the stage through After and compares
 * the text that the door has logged: '+' for enter, '=' for stay, '-' for exit. Reading that log
 * empties it, so each comparison covers only the frames since the last one and the order of the
 * assertions matters.
 */
using System.Numerics;
using EbonEngine;

namespace Engine.Tests;

public sealed partial class TriggerTests : IDisposable
{
    readonly Stage stage = new();
    /// <summary>
    /// Field initialisers run in textual order, so the stage exists before the door's game object
    /// is made.
    /// </summary>
    readonly Door door = New("door", trigger: true).Add<Door>();
    public void Dispose() => stage.Dispose();

    /// <summary>
    /// The other coordinates are zero. The tests rely on boxes of side 1: two unrotated ones on the
    /// x axis overlap at a distance of 0.9 and are apart at 1.1.
    /// </summary>
    static GameObject New(string name, bool trigger = false, float x = 0)
    {
        var target = new GameObject(name);
        target.Transform.Position = new(x, 0, 0);
        target.Add<BoxCollider>().IsTrigger = trigger;
        return target;
    }

    partial class Door : ScriptBehaviour
    {
        readonly List<string> heard = [];
        /// <summary>
        /// Reading has a side effect: it returns the entries joined by spaces and clears the list,
        /// so a second read without a step in between gives an empty string.
        /// </summary>
        public string Taken { get { string all = string.Join(" ", heard); heard.Clear(); return all; } }
        public Action? Entered;
        protected override void OnTriggerEnter(GameObject other) { Hear('+', other); Entered?.Invoke(); }
        protected override void OnTriggerStay(GameObject other) => Hear('=', other);
        protected override void OnTriggerExit(GameObject other) => Hear('-', other);
        /// <summary>
        /// A destroyed object compares equal to null, so it is logged as "nothing" instead of its
        /// name being read. The char and the string are concatenated, as in "+player".
        /// </summary>
        void Hear(char what, GameObject other) => heard.Add(what + (other == null ? "nothing" : other.Name));
    }

    /// <summary>
    /// With zero frames nothing is stepped, and what is left in the log is returned.
    /// </summary>
    string After(int frames = 1)
    {
        stage.Step(frames);
        return door.Taken;
    }

    [Theory, InlineData(10), InlineData(0.01f)]
    public void Enter_stay_and_exit_are_reported_once_per_frame_whatever_the_fixed_step(float fixedStep)
    {
        // One value is far longer and one far shorter than the other, yet the expected log is the
        // same: a single callback for each frame, not one for each fixed step.
        Time.FixedStep = fixedStep;
        var player = New("player", x: 5);
        Assert.Equal("", After(2));
        player.Transform.Position = new(0.9f, 0, 0);
        Assert.Equal("+player", After());
        Assert.Equal("=player =player", After(2));
        player.Transform.Position = new(0.5f, 0, 0);
        Assert.Equal("=player", After());
        player.Transform.Position = new(1.1f, 0, 0);
        Assert.Equal("-player", After());
        Assert.Equal("", After());
    }

    [Fact]
    public void A_disabled_collider_exits_and_a_destroyed_one_gets_no_more_callbacks()
    {
        GameObject a = New("a"), b = New("b");
        // Two frames give one enter each and no stay. An enter in the first frame would have been
        // followed by "=a", so new objects are first reported in the second.
        Assert.Equal("+a +b", After(2));
        a.Active = false;
        // The destroyed collider leaves without an exit, while the one that is only inactive gets
        // its "-a".
        EngineObject.DestroyNow(b);
        Assert.Equal("-a", After());
        a.Active = true;
        Assert.Equal("+a", After());
        // A disabled door hears neither stay nor exit. Once enabled it hears an enter again,
        // although nothing has moved.
        door.Enabled = false;
        Assert.Equal("", After());
        door.Enabled = true;
        // The second call steps no frame and must add nothing, so the enter is there exactly once.
        Assert.Equal("+a", After(1) + After(0));
    }

    [Theory, InlineData("", "=bullet"), InlineData("bearer", "=bullet"), InlineData("bullet", "-bullet +bullet")]
    public void What_is_hidden_in_its_hit_and_shown_again_at_once_hits_anew_only_if_it_was_moved_itself(string moved, string heard)
    {
        var bullet = New("bullet");
        var bearer = new GameObject("bearer").Transform;
        bullet.Transform.SetParent(bearer);
        Assert.Equal("+bullet", After(2));
        bullet.Active = false;
        // At 0.5 the bullet still overlaps the door in either case, so the difference in the log
        // comes from which transform was set, not from leaving the box.
        if (moved != "") (moved == "bearer" ? bearer : bullet.Transform).Position = new(0.5f, 0, 0);
        bullet.Active = true;
        Assert.Equal(heard, After());
        Assert.Equal("=bullet", After());
    }

    [Fact]
    public void One_of_the_two_must_be_a_trigger_and_rotated_boxes_are_tested_exactly()
    {
        door.Get<BoxCollider>()!.IsTrigger = false;
        var other = New("other", x: 0.9f);
        Assert.Equal("", After(2));
        other.Get<BoxCollider>()!.IsTrigger = true;
        Assert.Equal("+other", After());
        other.Get<BoxCollider>()!.IsTrigger = false;
        Assert.Equal("-other", After());
        other.Get<BoxCollider>()!.IsTrigger = true;
        // Both offsets are below 1, so the boxes share a small corner. After the door turns by 45
        // degrees, the other's nearest corner (0.45, 0.45) is 0.64 from the centre along the
        // diagonal, beyond the door's half side of 0.5. The door's axis-aligned bounds reach 0.71
        // and would still report a hit.
        other.Transform.Position = new(0.95f, 0.95f, 0);
        Assert.Equal("+other", After());
        door.Transform.EulerAngles = new(0, 0, 45);
        Assert.Equal("-other", After());
        // The turned door's corner reaches 0.71 along x and the other box begins at 0.6, so they
        // meet where unrotated boxes would not.
        other.Transform.Position = new(1.1f, 0, 0);
        Assert.Equal("+other", After());

        door.Transform.EulerAngles = new(30, 40, 0);
        // Only a side of the door lies between them, only a side of the other, and only the plane of two edges.
        foreach (var place in (Vector3[])[new(-0.9f, 1, -0.8f), new(0, 0.4f, 1.5f), new(-1.1f, -0.4f, -1.1f)])
        {
            other.Transform.Position = place;
            Assert.Equal("-other", After());
            // Pulling the box in to 0.8 of the distance makes them overlap, which also sets up the
            // exit that the next place expects.
            other.Transform.Position = place * 0.8f;
            Assert.Equal("+other", After());
        }

        door.Transform.EulerAngles = default;
        door.Transform.Position = new(5, 6, 7);
        door.Get<BoxCollider>()!.Size = new(4, 1, 2);
        // Half the door's size plus half the other's gives limits of 2.5, 1 and 1.5 on the axes.
        // Each row lies 0.1 to one side of a limit and flips the state that the row before it
        // left.
        foreach (var (x, y, z, heard) in ((float, float, float, string)[])[(0, 1.1f, 0, "-other"), (2.4f, 0, 0, "+other"), (2.6f, 0, 0, "-other"),
            (0, 0, 1.4f, "+other"), (0, 0, 1.6f, "-other")])
        {
            other.Transform.Position = door.Transform.Position + new Vector3(x, y, z);
            Assert.Equal(heard, After());
        }
    }

    [Fact]
    public void Two_triggers_are_notified_of_each_other_and_may_be_destroyed_in_the_callback()
    {
        var second = New("second", trigger: true).Add<Door>();
        Assert.Equal("+second", After(2));
        Assert.Equal("+door", second.Taken);
        var third = New("third").Add<Door>();
        // The object is destroyed inside its own callback, while the door may still have to be
        // told of the same pair. The door must not be handed the dead object, which would be
        // logged as "nothing".
        third.Entered = () => EngineObject.DestroyNow(third.GameObject);
        Assert.DoesNotContain("nothing", After(3));
        Assert.True(third == null);
        Assert.DoesNotContain("third", After());
    }

    [Fact]
    public void Every_overlap_is_found_among_many()
    {
        // The fixed seed repeats the same layout in each run. The expected overlaps come from
        // comparing each door with all the others by brute force.
        var random = new Random(3);
        Vector3 Place() => new((float)random.NextDouble() * 30, (float)random.NextDouble() * 5, (float)random.NextDouble() * 5);
        var doors = Enumerable.Range(0, 40).Select(i => New($"d{i}", trigger: true).Add<Door>()).ToList();
        var others = Enumerable.Range(0, 200).Select(i => New($"o{i}")).ToList();
        for (int frame = 0; frame < 3; frame++)
        {
            foreach (var target in others.Concat(doors.Select(d => d.GameObject)))
            {
                target.Transform.Position = Place();
                target.Transform.LocalScale = new((float)random.NextDouble() * 3 + 0.1f);
            }
            // The first round takes two frames because new objects are not reported in their first
            // one.
            stage.Step(frame == 0 ? 2 : 1);
            foreach (var one in doors)
            {
                var own = one.Get<BoxCollider>()!.Bounds;
                var expected = others.Concat(doors.Select(d => d.GameObject)).Where(o => o != one.GameObject && Meets(own, o.Get<BoxCollider>()!.Bounds));
                // Both enter and stay mean an overlap now, so only exits are dropped and the mark
                // is cut off. The door of the fixture at the origin is heard too, but is not in
                // the expected list, so its name is filtered out below.
                var heard = one.Taken.Split(' ', StringSplitOptions.RemoveEmptyEntries).Where(t => t[0] != '-').Select(t => t[1..]);
                Assert.Equal(expected.Select(o => o.Name).Order(), heard.Where(name => name != "door").Distinct().Order());
            }
        }

        // The intersection of two boxes runs from the larger minimum to the smaller maximum, and
        // is empty if these are reversed on any axis. Nothing is rotated here, so the bounds are
        // the boxes themselves.
        static bool Meets(Bounds a, Bounds b) =>
            Vector3.Max(a.Min, b.Min) is var min && Vector3.Min(a.Max, b.Max) is var max && min.X <= max.X && min.Y <= max.Y && min.Z <= max.Z;
    }
}
