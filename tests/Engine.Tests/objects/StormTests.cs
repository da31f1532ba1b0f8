/*
 * Runs scripts that disturb one another at random and checks that their callbacks still come in a
 * valid order. Each callback of Wild goes through Hear, which compares it with the flags the
 * script keeps about itself, updates them and then calls Act to do something random to some
 * script. Faults are gathered in a static list, because an assertion would throw in the middle of
 * a callback, and the test looks at them after each seed. The random source, the counts and the
 * budget of acts are static too, shared by the test and the scripts.
 */
using System.Numerics;
using EbonEngine;
using static EbonEngine.EngineObject;

namespace Engine.Tests;

/// <summary>A fuzz test: in every callback, scripts apply random operations to each other's objects.</summary>
public sealed partial class StormTests : IDisposable
{
    readonly Stage stage = new();
    public void Dispose() => stage.Dispose();

    /// <summary>
    /// Replaced for each seed, so that the seed named in a failure message is enough to repeat the
    /// run.
    /// </summary>
    static Random random = new(0);
    static readonly List<string> faults = [];
    /// <summary>How often each callback has come.</summary>
    static readonly Dictionary<string, int> heard = [];
    /// <summary>
    /// The number of random acts still allowed. An act can set off callbacks that act again, so
    /// this also bounds the nesting, and 0 makes the scripts passive.
    /// </summary>
    static int actsLeft;

    [Fact]
    public void Every_script_gets_its_callbacks_in_order_whatever_the_others_do()
    {
        // Placed at z = -5 in front of the objects, which lie between 0 and 1 on each axis. It
        // stays for all seeds.
        new GameObject("Camera").Add<Camera>().Transform.Position = new(0, 0, -5);
        for (int seed = 0; seed < 100; seed++)
        {
            random = new Random(seed);
            actsLeft = 0;
            for (int i = 0; i < 10; i++) Make(null);
            for (int frame = 1; frame <= 8; frame++)
            {
                // Frames 4 and 8 are calm, so that the effects of earlier acts can play out
                // without new ones.
                actsLeft = frame % 4 == 0 ? 0 : 40;
                stage.Step();
                foreach (var one in GameObject.FindAll<Wild>(includeInactive: true)) one.CheckState();
            }
            // In the first pass, scripts may act while they are being destroyed and so make new
            // ones. The second pass allows no acts and clears away what is left.
            foreach (int acts in (int[])[20, 0])
            {
                actsLeft = acts;
                // Destroying one object may have destroyed a later one in the list. OrNull turns
                // such a script into null before its GameObject is asked for.
                foreach (var one in GameObject.FindAll<Wild>(includeInactive: true)) DestroyNow(one.OrNull()?.GameObject);
            }
            Assert.True(faults.Count == 0, $"With seed {seed}: {string.Join("; ", faults.Take(5))}");
            // The counts run on over the seeds, but after the clearing no script is left, so the
            // two must agree each time.
            Assert.Equal(heard["created"], heard.GetValueOrDefault("destroyed"));
        }
        // Wild has twelve callbacks, and a storm in which one of them never came would prove
        // nothing about it.
        Assert.Equal(12, heard.Count);
    }

    /// <summary>
    /// Objects lie close together and about half of the colliders are triggers, so that trigger
    /// callbacks come about. The script is added last, when its object has the other components.
    /// </summary>
    static void Make(Transform? parent)
    {
        var made = new GameObject("Wild", parent);
        made.Transform.Position = new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle());
        made.Add<BoxCollider>().IsTrigger = random.Next(2) == 0;
        made.Add<TextMesh>();
        made.Add<Wild>();
    }

    partial class Wild : ScriptBehaviour
    {
        /// <summary>
        /// The script's own record of what it has been told, against which the next callback is
        /// checked.
        /// </summary>
        bool created, on, started, destroyed;
        int enabledIn, lastUpdate;

        protected override void OnCreated() => Hear("created", !created && !on, () => created = true);
        protected override void OnEnabled() => Hear("enabled", created && !on, () =>
        {
            on = true;
            enabledIn = Time.Frame;
        });
        protected override void OnStart() => Hear("start", on && !started, () => started = true);
        protected override void OnFixedStep() => Hear("fixed step", on && started);
        /// <summary>
        /// The comparison with the frame number also catches a second update in one frame.
        /// </summary>
        protected override void OnUpdate() => Hear("update", on && started && lastUpdate != Time.Frame, () => lastUpdate = Time.Frame);
        protected override void OnLateUpdate() => Hear("late update", on && started);
        protected override void OnTriggerEnter(GameObject other) => Hear("trigger enter", on && started && other != null);
        protected override void OnTriggerStay(GameObject other) => Hear("trigger stay", on && started && other != null);
        protected override void OnTriggerExit(GameObject other) => Hear("trigger exit", on && started && other != null);
        protected override void OnWillRender() => Hear("will render", on);
        protected override void OnDisabled() => Hear("disabled", on, () => on = false);
        /// <summary>
        /// The script must have been disabled before, and it must still count as alive and reach
        /// its object.
        /// </summary>
        protected override void OnDestroyed() => Hear("destroyed", created && !on && this != null && GameObject != null, () => destroyed = true);

        /// <summary>
        /// The flags are updated before Act, because Act may strike this very script and bring the
        /// next callback at once. If OnEnabled acted first, a nested OnDisabled would find on still
        /// false and report a fault.
        /// </summary>
        void Hear(string call, bool inOrder, Action? note = null)
        {
            if (!inOrder || destroyed) faults.Add($"{call} (created {created}, on {on}, started {started}, destroyed {destroyed})");
            heard[call] = heard.GetValueOrDefault(call) + 1;
            note?.Invoke();
            Act();
        }

        public void CheckState()
        {
            if (Running != (Enabled && IsActive(Transform))) faults.Add($"running {Running}, enabled {Enabled}");
            // A script enabled in this frame may have come too late for the update, so only those
            // enabled earlier must have had one.
            if (Running && enabledIn < Time.Frame && lastUpdate < Time.Frame) faults.Add($"no update in frame {Time.Frame}");
        }

        /// <summary>
        /// True if the object and all its ancestors are active; past the topmost parent it ends
        /// with true.
        /// </summary>
        static bool IsActive(Transform? part) => part is null || part.GameObject.Active && IsActive(part.Parent);

        IEnumerator<Wait?> Steps()
        {
            // One to four rounds, as Next(4) gives 0 to 3 and 0 still counts.
            for (int i = random.Next(4); i >= 0; i--)
            {
                Act();
                yield return random.Next(3) switch { 0 => null, 1 => Wait.EndOfFrame, _ => Wait.Seconds(0.05f) };
                if (destroyed) faults.Add("a step of a routine after the end");
            }
        }

        /// <summary>
        /// Half of the calls do nothing. The budget is reduced before the act, so that callbacks
        /// nested in it see the lower number.
        /// </summary>
        void Act()
        {
            if (actsLeft <= 0 || random.Next(2) == 0) return;
            actsLeft--;
            var all = GameObject.FindAll<Wild>(includeInactive: true);
            // One time in three the script picks itself, and also when the search finds none.
            var other = all.Count == 0 || random.Next(3) == 0 ? this : all[random.Next(all.Count)];
            if (other == null) return;
            switch (random.Next(13))
            {
                case 0: Destroy(other); break;
                case 1: Destroy(other.GameObject); break;
                case 2: DestroyNow(other); break;
                case 3: DestroyNow(other.GameObject); break;
                // With 100 scripts or more, this case and the next do nothing, which keeps cloning
                // and making from growing without end.
                case 4 when all.Count < 100: other.GameObject.Clone(random.Next(2) == 0 ? null : Transform); break;
                case 5 when all.Count < 100: Make(Transform); break;
                case 6: other.GameObject.Add<Wild>(); break;
                case 7: other.Enabled = !other.Enabled; break;
                case 8 or 9: other.GameObject.Active = !other.GameObject.Active; break;
                // Without the condition, a script could be put below its own descendant, which
                // SetParent answers with an exception.
                case 10 when !Transform.IsChildOf(other.Transform): other.Transform.SetParent(Transform); break;
                case 11: other.Transform.SetParent(null); break;
                case 12: other.StartRoutine(other.Steps()); break;
            }
        }
    }
}
