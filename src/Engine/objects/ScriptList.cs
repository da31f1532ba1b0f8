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
        if (script.RunsFirst) { first = script; return; }
        var calls = script.Calls & Calls.EveryFrame;
        if (calls == 0) return;
        if (count == entries.Length) Array.Resize(ref entries, count * 2);
        entries[script.ListIndex = count++] = (script, calls);
    }

    /// <summary>Leaves a hole, so that a pass under way neither skips nor repeats anyone.</summary>
    public void Remove(ScriptBehaviour script)
    {
        if (first is not null && ReferenceEquals(first, script)) first = null;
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

    /// <summary>Hot: 10,000 entries a frame, no allocation. Scripts enabled during the pass wait for the next one.</summary>
    public void Run(Calls call)
    {
        if (holes > 0) CloseHoles();
        if (first is { Started: true } main) Invoke(main, call);
        int end = count;
        for (int i = 0; i < end; i++)
        {
            var (script, calls) = entries[i];
            if ((calls & call) != 0 && script!.Started) Invoke(script, call);
        }
    }

    static void Invoke(ScriptBehaviour script, Calls call)
    {
        try
        {
            if (call == Calls.Update) script.OnUpdate();
            else if (call == Calls.LateUpdate) script.OnLateUpdate();
            else script.OnFixedStep();
        }
        catch (Exception e) { Log.Exception(e, script); }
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
