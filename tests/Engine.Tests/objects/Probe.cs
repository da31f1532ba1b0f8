using EbonEngine;

namespace Engine.Tests;

/// <summary>Records each engine callback in a list, and runs the action that a test has set for it.</summary>
public partial class Probe : ScriptBehaviour
{
    public static readonly List<string> Calls = [];
    public static string Taken
    {
        get
        {
            string calls = string.Join(" ", Calls);
            Calls.Clear();
            return calls;
        }
    }

    /// <summary>By callback name.</summary>
    public readonly Dictionary<string, Action> During = [];

    void Hear(string call)
    {
        Calls.Add(Name.Length > 0 ? $"{Name}.{call}" : call);
        if (During.TryGetValue(call, out var act)) act();
    }

    protected override void OnCreated() => Hear("created");
    protected override void OnEnabled() => Hear("enabled");
    protected override void OnStart() => Hear("start");
    protected override void OnUpdate() => Hear("update");
    protected override void OnLateUpdate() => Hear("late");
    protected override void OnDisabled() => Hear("disabled");
    protected override void OnDestroyed() => Hear("destroyed");
}
