using EbonEngine;

namespace Client.Core;

/// <summary>Runs coroutines for classes that are not components.</summary>
static class Routines
{
    /// <summary>The component that hosts the coroutines: the main component, once it exists. They stop with it.</summary>
    public static ScriptBehaviour? Runner { get; set; }

    /// <summary>Runs the first step now, and each later step in a later frame.</summary>
    public static Routine Start(IEnumerator<Wait?> routine) => Runner!.StartRoutine(routine);
}
