using System.Runtime.InteropServices;

namespace EbonEngine;

/// <summary>
/// Lists everything that exists, for leak checks. Scene objects are found by walking the scene. Assets and template roots
/// are tracked weakly, so one that nothing uses stays listed until the next garbage collection.
/// </summary>
public static class LiveObjects
{
    const int FirstPrune = 1024;

    // Assets are also made on loading threads.
    static readonly Lock gate = new();
    static readonly List<WeakGCHandle<EngineObject>> tracked = [];
    static int nextPrune = FirstPrune;

    /// <summary>All scene objects, inactive ones and loaded templates included.</summary>
    public static List<GameObject> GameObjects() => [.. All().OfType<GameObject>()];

    /// <summary>All scene objects and templates with their components, and all assets.</summary>
    public static List<EngineObject> All()
    {
        var found = new List<EngineObject>();
        foreach (var root in Engine.Current.Roots) AddHierarchy(root.GameObject, found);
        foreach (var target in Tracked())
        {
            if (target is not GameObject root) found.Add(target);
            // A template that was activated or parented has already been listed with its hierarchy.
            else if (root.IsTemplate && root.Transform.Parent is null) AddHierarchy(root, found);
        }
        return found;
    }

    internal static void Track(EngineObject target)
    {
        lock (gate)
        {
            if (tracked.Count >= nextPrune) Prune();
            tracked.Add(new(target));
        }
    }

    static List<EngineObject> Tracked()
    {
        var alive = new List<EngineObject>();
        lock (gate)
            foreach (var handle in tracked)
                if (handle.TryGetTarget(out var target) && target != null) alive.Add(target);
        return alive;
    }

    static void Prune()
    {
        tracked.RemoveAll(static handle =>
        {
            if (handle.TryGetTarget(out var target) && target != null) return false;
            handle.Dispose();
            return true;
        });
        nextPrune = Math.Max(FirstPrune, tracked.Count * 2);
    }

    static void AddHierarchy(GameObject target, List<EngineObject> found)
    {
        found.Add(target);
        found.AddRange(target.Components);
        foreach (var child in target.Transform.Children) AddHierarchy(child.GameObject, found);
    }
}
