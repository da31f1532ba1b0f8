namespace EbonEngine;

/// <summary>
/// Sends trigger enter, stay and exit callbacks, once per frame. Only the colliders of objects whose scripts handle them are
/// tested against the rest, so thousands of triggers without listeners cost nothing. Only box colliders take part.
/// </summary>
sealed class TriggerSystem(ColliderList colliders)
{
    readonly record struct Contact(BoxCollider Own, BoxCollider Other);
    record struct Listener(float Start, float End, float EndSoFar, BoxCollider Collider);

    readonly List<ScriptBehaviour> scripts = [];
    readonly List<Listener> listeners = [];
    HashSet<Contact> contacts = [], before = [];
    readonly List<(Contact Contact, Calls Call)> events = [];
    int seenColliders;
    bool changed;

    /// <summary>How many there have been.</summary>
    public int Tests { get; private set; }

    public void Add(ScriptBehaviour script) { scripts.Add(script); changed = true; }
    public void Remove(ScriptBehaviour script) { scripts.Remove(script); changed = true; }

    public void Test()
    {
        int last = Tests++;
        if (scripts.Count == 0 && contacts.Count == 0) return;
        var boxes = colliders.Current();
        if (changed || seenColliders != colliders.Version)
        {
            (before, contacts) = (contacts, before);
            contacts.Clear();
            changed = false;
            seenColliders = colliders.Version;
            GatherListeners();
            foreach (ref readonly var entry in boxes) FindContacts(entry);

            foreach (var contact in contacts)
            {
                // A bullet may be hidden in its hit and shot again, at the same enemy, before the next test.
                bool isShotAgain = contact.Own.PlacedAt == last || contact.Other.PlacedAt == last;
                if (isShotAgain && before.Remove(contact)) events.Add((contact, Calls.TriggerExit));
                events.Add((contact, before.Contains(contact) ? Calls.TriggerStay : Calls.TriggerEnter));
            }
            foreach (var contact in before)
                if (!contacts.Contains(contact)) events.Add((contact, Calls.TriggerExit));
            before.Clear();
        }
        else
            foreach (var contact in contacts) events.Add((contact, Calls.TriggerStay));

        foreach (var (contact, call) in events) Notify(contact, call);
        events.Clear();
    }

    /// <summary>Sorts the listening boxes by minimum x and stores the running maximum x, for sweep and prune.</summary>
    void GatherListeners()
    {
        listeners.Clear();
        foreach (var script in scripts)
        {
            changed |= !script.Started; // it listens once it has started, so check again next frame
            if (!script.Started) continue;
            foreach (var component in script.GameObject.Components)
                if (component is BoxCollider { Running: true, Bounds: var bounds } box)
                    listeners.Add(new(bounds.Min.X, bounds.Max.X, 0, box));
        }
        listeners.Sort(static (a, b) => a.Start.CompareTo(b.Start));
        float end = float.NegativeInfinity;
        for (int i = 0; i < listeners.Count; i++)
            listeners[i] = listeners[i] with { EndSoFar = end = MathF.Max(end, listeners[i].End) };
    }

    /// <summary>Scans backwards from the last listener that starts before the box ends, until no earlier one can reach it.</summary>
    void FindContacts(in ColliderList.Entry entry)
    {
        if (entry.Collider is not BoxCollider other) return;
        int low = 0, high = listeners.Count;
        while (low < high)
        {
            int middle = (low + high) / 2;
            if (listeners[middle].Start <= entry.Max.X) low = middle + 1;
            else high = middle;
        }
        for (int i = low - 1; i >= 0 && listeners[i].EndSoFar >= entry.Min.X; i--)
        {
            var own = listeners[i].Collider;
            if (listeners[i].End < entry.Min.X || !own.IsTrigger && !other.IsTrigger || ReferenceEquals(own.GameObject, other.GameObject)) continue;
            if (own.Overlaps(other)) contacts.Add(new(own, other));
        }
    }

    static void Notify(Contact contact, Calls call)
    {
        var other = contact.Other.GameObject;
        foreach (var component in contact.Own.GameObject.Components)
        {
            if (contact.Own == null || other == null) return; // an earlier callback may have destroyed either
            if (component is not ScriptBehaviour { Running: true, Started: true } script || (script.EngineCalls & call) == 0) continue;
            try
            {
                if (call == Calls.TriggerEnter) script.OnTriggerEnter(other);
                else if (call == Calls.TriggerStay) script.OnTriggerStay(other);
                else script.OnTriggerExit(other);
            }
            catch (Exception e) { Log.Exception(e, script); }
        }
    }
}
