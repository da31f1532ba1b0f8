namespace EbonEngine;

/// <summary>
/// The base of everything that the engine can destroy: scene objects, components and assets. A destroyed object compares equal to
/// null; <c>is null</c> still distinguishes it from a real null.
/// </summary>
public abstract class EngineObject
{
    static int lastId;

    /// <summary>The counterpart in the copy being made; set only while a hierarchy is cloned.</summary>
    internal virtual EngineObject? CloneOfThis { get; set; }

    protected EngineObject()
    {
        if (this is not (GameObject or Component)) LiveObjects.Track(this);
    }

    public int InstanceId { get; } = Interlocked.Increment(ref lastId);
    public virtual string Name { get; set; } = "";

    /// <summary>Destruction has begun: the object still exists for its last callbacks, but cannot be reactivated.</summary>
    internal bool Ending { get; private protected set; }
    bool destroyed;

    public static bool operator ==(EngineObject? a, EngineObject? b) =>
        ReferenceEquals(a, b) || (a is null || a.destroyed) && (b is null || b.destroyed);
    public static bool operator !=(EngineObject? a, EngineObject? b) => !(a == b);

    /// <summary>Reference equality, so that a destroyed object can still be found in dictionaries.</summary>
    public sealed override bool Equals(object? other) => ReferenceEquals(this, other);
    public sealed override int GetHashCode() => InstanceId;
    public override string ToString() => destroyed ? $"destroyed {GetType().Name}" : $"{Name} ({GetType().Name})";

    /// <summary>The null check for scripts, in which a destroyed object is not nil. They may ask it about any object.</summary>
    public static bool Exists(object? target) => target is EngineObject held ? held != null : target is not null;

    /// <summary>Destroys the object after this frame's late updates. Until then it is alive and can still be reparented.</summary>
    public static void Destroy(EngineObject? target)
    {
        if (target != null) Engine.Current.PendingDestroy.Add(target);
    }

    /// <summary>Destroys the object immediately. It still exists during its own destruction callbacks.</summary>
    public static void DestroyNow(EngineObject? target)
    {
        if (target == null || target.Ending) return;
        if (target is Transform)
        {
            Log.Error($"{target} ends only with its object.");
            return;
        }
        target.Ending = true;
        target.End();
        target.destroyed = true;
    }

    /// <summary>Runs the destruction callbacks and releases unmanaged resources.</summary>
    internal virtual void End() { }

    /// <summary>For the parts of a hierarchy, which are destroyed together.</summary>
    private protected static void MarkDestroyed(EngineObject target) => target.Ending = target.destroyed = true;
}

public static class EngineObjectExtensions
{
    /// <summary>Makes <c>?.</c> and <c>??</c> treat a destroyed object as null.</summary>
    public static T? OrNull<T>(this T? target) where T : EngineObject => target == null ? null : target;
}
