using System.Runtime.CompilerServices;
using EbonEngine;

namespace Client.Core;

/// <summary>
/// A transform that something follows, such as a name above a figure's head. When another object replaces a figure's stand-in, what follows it
/// goes on with that. It is gone when the figure is, even if the pool hands the figure's object out again.
/// </summary>
sealed class FollowedTransform
{
    static readonly ConditionalWeakTable<Transform, FollowedTransform> followed = [];

    Transform? own;
    FollowedTransform? successor;

    FollowedTransform(Transform own) => this.own = own;

    public static FollowedTransform? Of(Transform? target) => target is null ? null : followed.GetValue(target, static target => new(target));

    public static void Replace(Transform replaced, Transform successor) => Of(replaced)!.successor = Of(successor);

    /// <summary>Call it when the transform's object goes into a pool. What follows the transform from then on follows the next user.</summary>
    public static void Release(Transform pooled)
    {
        if (followed.Remove(pooled, out var ended)) ended.own = null;
    }

    /// <summary>The transform itself while its object exists, or when nothing has replaced it. Null or destroyed when it is gone.</summary>
    public Transform? Current
    {
        get
        {
            var last = this;
            while (last.own == null && last.successor is { } next) last = next;
            if (last != this) successor = last;   // the objects between them can be freed
            return last.own;
        }
    }
}
