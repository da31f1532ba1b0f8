namespace EbonEngine;

/// <summary>
/// What scripts can hold and the engine can end: scene objects, components and assets. A destroyed object
/// equals null through every reference left; <c>is null</c> still tells a true null from a destroyed one.
/// </summary>
public abstract class EngineObject
{
    static int lastId;
    bool destroyed;

    /// <summary>The counterpart in the copy being made; set only while a hierarchy is cloned.</summary>
    internal EngineObject? CloneOfThis;

    public int InstanceId { get; } = Interlocked.Increment(ref lastId);
    public virtual string Name { get; set; } = "";

    public static bool operator ==(EngineObject? a, EngineObject? b) =>
        ReferenceEquals(a, b) || (a is null || a.destroyed) && (b is null || b.destroyed);
    public static bool operator !=(EngineObject? a, EngineObject? b) => !(a == b);

    /// <summary>Identity, so that an object stays findable in maps after its end.</summary>
    public sealed override bool Equals(object? other) => ReferenceEquals(this, other);
    public sealed override int GetHashCode() => InstanceId;
    public override string ToString() => destroyed ? $"destroyed {GetType().Name}" : $"{Name} ({GetType().Name})";

    /// <summary>Ends the object after this frame's late updates.</summary>
    public static void Destroy(EngineObject? target)
    {
        if (target != null) Engine.Current.Doomed.Add(target);
    }

    /// <summary>Ends the object inside this call. In its own last callbacks it still exists.</summary>
    public static void DestroyNow(EngineObject? target)
    {
        if (target == null || target.ending) return;
        target.ending = true;
        target.End();
        target.destroyed = true;
    }
    bool ending;

    /// <summary>Last callbacks, and the release of what the garbage collector does not own.</summary>
    internal virtual void End() { }
}

public static class EngineObjectExtensions
{
    /// <summary>Makes <c>?.</c> and <c>??</c> treat a destroyed object as null.</summary>
    public static T? OrNull<T>(this T? target) where T : EngineObject => target == null ? null : target;
}
