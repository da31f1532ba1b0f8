using EbonEngine;

namespace Client.Core;

/// <summary>Runs work that spans frames for classes that are not components.</summary>
static class Routines
{
    /// <summary>The component that the routines run on and end with: the main component, once it exists.</summary>
    public static ScriptBehaviour? Runner { get; set; }

    /// <summary>The routine's first step runs now, each later one in a frame of its own.</summary>
    public static Routine Start(IEnumerator<Wait?> routine) => Runner!.StartRoutine(routine);
}
