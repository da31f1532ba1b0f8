namespace EbonEngine;

/// <summary>
/// The enabled scripts, in the order in which they were enabled. One list serves all per-frame callbacks. A script that overrides
/// none of them is dropped after its start, so idle objects cost nothing.
/// </summary>
sealed class ScriptList
{
    internal const int Nowhere = -1;

    (ScriptBehaviour? Script, Calls Calls)[] entries = new (ScriptBehaviour?, Calls)[256];
    /// <summary>
    /// Scripts enabled since the last <see cref="RunStarts"/>. An entry is stale if the script's JoiningIndex does not point to
    /// it.
    /// </summary>
    readonly List<ScriptBehaviour> joining = [];
    Calls handled;
    int count, holes;

    /// <summary>The running script with <see cref="ScriptBehaviour.RunsFirst"/>.</summary>
    public ScriptBehaviour? First { get; private set; }

    public void Add(ScriptBehaviour script)
    {
        script.JoiningIndex = joining.Count;
        joining.Add(script);
    }

    /// <summary>Leaves a hole, so that an iteration in progress neither skips nor repeats a script.</summary>
    public void Remove(ScriptBehaviour script)
    {
        if (ReferenceEquals(First, script)) First = null;
        if (script.ListIndex >= 0)
        {
            entries[script.ListIndex] = default;
            holes++;
        }
        script.ListIndex = Nowhere;
        script.JoiningIndex = Nowhere;
    }

    /// <summary>Starts the newly enabled scripts and adds them to the list, including those enabled by an <c>OnStart</c> in this pass.</summary>
    public void RunStarts()
    {
        for (int i = 0; i < joining.Count; i++)
        {
            var script = joining[i];
            if (script.JoiningIndex != i) continue;
            if (!script.Started)
            {
                script.Started = true;
                Log.Guard(script, static s => s.OnStart());
                if (script.JoiningIndex != i) continue;
            }
            script.JoiningIndex = Nowhere;
            if (script.RunsFirst && First is null)
            {
                First = script;
                handled |= script.EngineCalls;
            }
            else if ((script.EngineCalls & Calls.EveryFrame) is not Calls.None and var calls) Append(script, calls);
        }
        joining.Clear();
    }

    /// <summary>Whether any script so far has overridden the callback.</summary>
    public bool Handles(Calls call) => (handled & call) != 0;

    void Append(ScriptBehaviour script, Calls calls)
    {
        handled |= calls;
        if (count == entries.Length) Array.Resize(ref entries, count * 2);
        entries[script.ListIndex = count++] = (script, calls);
    }

    /// <summary>
    /// Hot: no allocation, and one try block around many calls. Scripts enabled during the pass wait for the next
    /// <see cref="RunStarts"/>. FrameBenchmark watches it.
    /// </summary>
    public void Run(Calls call)
    {
        if (holes > 0) CloseHoles();
        var running = First;
        if (running is not null)
            try { Invoke(running, call); }
            catch (Exception e) { Log.Exception(e, running); }

        for (int next = 0; next < count;)
            try
            {
                while (next < count)
                {
                    (running, var calls) = entries[next++];
                    if ((calls & call) != 0) Invoke(running!, call);
                }
            }
            catch (Exception e) { Log.Exception(e, running); }
    }

    static void Invoke(ScriptBehaviour script, Calls call)
    {
        if (call == Calls.Update) script.OnUpdate();
        else if (call == Calls.LateUpdate) script.OnLateUpdate();
        else if (call == Calls.Overlay) script.OnOverlay();
        else script.OnFixedStep();
    }

    void CloseHoles()
    {
        int kept = 0;
        for (int i = 0; i < count; i++)
        {
            if (entries[i].Script is not { } script) continue;
            script.ListIndex = kept;
            entries[kept++] = entries[i];
        }
        Array.Clear(entries, kept, count - kept);
        count = kept;
        holes = 0;
    }
}
