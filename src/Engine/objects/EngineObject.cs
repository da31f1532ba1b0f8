namespace EbonEngine;

/// <summary>
/// What scripts can hold and the engine can end: scene objects, components and assets. A destroyed object
/// equals null through every reference left; <c>is null</c> still tells a true null from a destroyed one.
/// </summary>
public abstract class EngineObject
{
    static int lastId;

    /// <summary>The counterpart in the copy being made; set only while a hierarchy is cloned.</summary>
    internal EngineObject? CloneOfThis;

    protected EngineObject()
    {
        if (this is not (GameObject or Component)) LiveObjects.Track(this);
    }

    public int InstanceId { get; } = Interlocked.Increment(ref lastId);
    public virtual string Name { get; set; } = "";

    /// <summary>The last callbacks run: the object still exists, but nothing brings it back to life.</summary>
    internal bool Ending { get; private protected set; }
    bool destroyed;

    public static bool operator ==(EngineObject? a, EngineObject? b) =>
        ReferenceEquals(a, b) || (a is null || a.destroyed) && (b is null || b.destroyed);
    public static bool operator !=(EngineObject? a, EngineObject? b) => !(a == b);

    /// <summary>Identity, so that an object stays findable in maps after its end.</summary>
    public sealed override bool Equals(object? other) => ReferenceEquals(this, other);
    public sealed override int GetHashCode() => InstanceId;
    public override string ToString() => destroyed ? $"destroyed {GetType().Name}" : $"{Name} ({GetType().Name})";

    /// <summary>For scripts, to which a destroyed object that they still hold is not nil.</summary>
    public static bool Exists(EngineObject? target) => target != null;

    /// <summary>Ends the object after this frame's late updates. Until then it lives and can still be moved about.</summary>
    public static void Destroy(EngineObject? target)
    {
        if (target != null) Engine.Current.Doomed.Add(target);
    }

    /// <summary>Ends the object inside this call. In its own last callbacks it still exists.</summary>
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

    /// <summary>Last callbacks, and the release of what the garbage collector does not own.</summary>
    internal virtual void End() { }

    /// <summary>For the parts of a hierarchy, which end together.</summary>
    private protected static void MarkDestroyed(EngineObject target) => target.Ending = target.destroyed = true;
}

public static class EngineObjectExtensions
{
    /// <summary>Makes <c>?.</c> and <c>??</c> treat a destroyed object as null.</summary>
    public static T? OrNull<T>(this T? target) where T : EngineObject => target == null ? null : target;
}
