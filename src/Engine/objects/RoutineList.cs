/*
 * Runs a coroutine's first step at once and lists it only if unfinished; later, Step skips those
 * waiting for the end of the frame, which StepEndOfFrame resumes.
 */
namespace EbonEngine;

/// <summary>The running coroutines, stepped in start order.</summary>
sealed class RoutineList
{
    readonly List<Routine> routines = [];

    public Routine Start(ScriptBehaviour owner, IEnumerator<Wait?> steps)
    {
        var routine = new Routine(owner, steps);
        routine.Step(Time.Frame);
        if (routine.Done) routine.End();
        else routines.Add(routine);
        return routine;
    }

    public void Step(int frame)
    {
        int ended = 0;
        for (int i = 0; i < routines.Count; i++)
        {
            var routine = routines[i];
            if (!routine.Done && !routine.AtEndOfFrame) routine.StepWhenDue(frame);
            if (!routine.Done) continue;
            routine.End();
            ended++;
        }
        // Removed only after the loop, so that indices hold while steps append routines.
        if (ended > 0) routines.RemoveAll(static r => r.Ended);
    }

    public void StepEndOfFrame(int frame)
    {
        // Routines started during this pass are left out; ones that finish here stay listed until
        // Step ends them.
        for (int i = 0, end = routines.Count; i < end; i++)
            if (!routines[i].Done && routines[i].AtEndOfFrame) routines[i].Step(frame);
    }
}
