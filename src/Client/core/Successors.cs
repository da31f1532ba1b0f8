using System.Runtime.CompilerServices;
using EbonEngine;

namespace Client.Core;

/// <summary>
/// What has taken the place of a destroyed object, such as a figure's stand-in. Whatever follows a transform goes on with that, so a name
/// stays above its figure.
/// </summary>
static class Successors
{
    static readonly ConditionalWeakTable<Transform, Transform> successors = [];

    public static void Set(Transform replaced, Transform successor) => successors.AddOrUpdate(replaced, successor);

    /// <summary>The transform itself while its object exists or when nothing has taken its place.</summary>
    public static Transform? Follow(Transform? target)
    {
        while (target is not null && !EngineObject.Exists(target) && successors.TryGetValue(target, out var next)) target = next;
        return target;
    }
}
