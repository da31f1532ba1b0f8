/*
 * Searches the scene depth first from the engine's roots, testing a parent before its children;
 * each call walks afresh. Find and FindByTag pass FirstActive a match function, and its first
 * non-null result ends the walk, while FindAll goes on to fill a list. Skipping an inactive object
 * skips its descendants too, since activity depends on the ancestors.
 */
namespace EbonEngine;

partial class GameObject
{
    /// <summary>The first active object with that name or path ("a/b"). A path need not start at a root.</summary>
    public static GameObject? Find(string path) => FirstActive(path, static (target, path) =>
    {
        string name = target.Name;
        if (name == path) return target;
        // The length test keeps the index in range. For "a/b", an object "a" passes and "b" is
        // looked up below it; for "ab/c" it fails, because 'b' follows instead of the slash.
        if (path.Length <= name.Length || path[name.Length] != '/' || !path.StartsWith(name, StringComparison.Ordinal)) return null;
        var end = target.Transform.Find(path.AsSpan(name.Length + 1))?.GameObject;
        // An inactive end counts as no match, so the walk continues and may find the same path
        // elsewhere.
        return end is { ActiveInHierarchy: true } ? end : null;
    });

    /// <summary>The first active object with that tag.</summary>
    public static GameObject? FindByTag(string tag) => FirstActive(tag, static (target, tag) => target.Tag == tag ? target : null);

    static GameObject? FirstActive(string text, Func<GameObject, string, GameObject?> match)
    {
        foreach (var root in Engine.Current.Roots)
            if (Search(root.GameObject, text, match) is { } found) return found;
        return null;

        static GameObject? Search(GameObject target, string text, Func<GameObject, string, GameObject?> match)
        {
            if (!target.ActiveInHierarchy) return null;
            if (match(target, text) is { } own) return own;
            foreach (var child in target.Transform.Children)
                if (Search(child.GameObject, text, match) is { } found) return found;
            return null;
        }
    }

    /// <summary>Every component of that type in the scene, excluding templates.</summary>
    public static List<T> FindAll<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        foreach (var root in Engine.Current.Roots) Collect(root.GameObject, found, includeInactive);
        return found;

        static void Collect(GameObject target, List<T> found, bool includeInactive)
        {
            // Templates are never active, so their flag matters only when inactive objects are
            // included.
            if (target.template || !includeInactive && !target.ActiveInHierarchy) return;
            foreach (var component in target.components)
                if (component is T match) found.Add(match);
            foreach (var child in target.Transform.Children) Collect(child.GameObject, found, includeInactive);
        }
    }
}
