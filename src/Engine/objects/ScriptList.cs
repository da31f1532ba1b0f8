namespace EbonEngine;

/// <summary>
/// The running scripts in the order in which they were enabled. One list serves all per-frame calls. A script
/// that overrides none of them is in it only until its start, so idle objects cost nothing.
/// </summary>
sealed class ScriptList
{
    (ScriptBehaviour? Script, Calls Calls)[] entries = new (ScriptBehaviour?, Calls)[256];
    readonly List<ScriptBehaviour> waitingForStart = [];
    ScriptBehaviour? first;
    int count, holes;

    public void Add(ScriptBehaviour script)
    {
        if (!script.Started) waitingForStart.Add(script);
        if (script.RunsFirst && first is null) { first = script; return; }
        var calls = script.EngineCalls & Calls.EveryFrame;
        if (calls == 0) return;
        if (count == entries.Length) Array.Resize(ref entries, count * 2);
        entries[script.ListIndex = count++] = (script, calls);
    }

    /// <summary>Leaves a hole, so that a pass under way neither skips nor repeats anyone.</summary>
    public void Remove(ScriptBehaviour script)
    {
        if (ReferenceEquals(first, script)) first = null;
        if (script.ListIndex < 0) return;
        entries[script.ListIndex] = default;
        script.ListIndex = -1;
        holes++;
    }

    /// <summary>Scripts that a start brings in are started in the same pass.</summary>
    public void RunStarts()
    {
        for (int i = 0; i < waitingForStart.Count; i++)
        {
            var script = waitingForStart[i];
            if (script.Started || !script.Running) continue;
            script.Started = true;
            Log.Guard(script, static s => s.OnStart());
        }
        waitingForStart.Clear();
    }

    /// <summary>
    /// Hot: no allocation, and one guard around many calls. Scripts enabled during the pass wait for the next one.
    /// FrameBenchmarks watches it.
    /// </summary>
    public void Run(Calls call)
    {
        if (holes > 0) CloseHoles();
        var running = first;
        int next = 0, end = count;
        if (running is { Started: true })
            try { Invoke(running, call); }
            catch (Exception e) { Log.Exception(e, running); }

        while (next < end)
            try
            {
                while (next < end)
                {
                    (running, var calls) = entries[next++];
                    if ((calls & call) != 0 && running!.Started) Invoke(running, call);
                }
            }
            catch (Exception e) { Log.Exception(e, running); }
    }

    static void Invoke(ScriptBehaviour script, Calls call)
    {
        if (call == Calls.Update) script.OnUpdate();
        else if (call == Calls.LateUpdate) script.OnLateUpdate();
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
        (count, holes) = (kept, 0);
    }
}
