namespace EbonEngine;

/// <summary>
/// A part of a scene object. The source generator completes every component class (they are partial) with the
/// overrides of the four members at the end, and registers it in <see cref="ComponentTypes"/>.
/// </summary>
public abstract partial class Component : EngineObject
{
    public GameObject GameObject { get; internal set; } = null!;
    public Transform Transform => GameObject.Transform;
    public override string Name { get => GameObject.Name; set => GameObject.Name = value; }

    internal override void End() => GameObject.Remove(this);

    /// <summary>The engine calls that the class overrides.</summary>
    protected internal virtual Calls Calls => Calls.None;
    /// <summary>Takes over the stored fields; references into the copied hierarchy are led to the copy.</summary>
    protected internal virtual void CopyFields(Component source) { }
    /// <summary>Shows each stored field by name: bundles read through it, the packer writes through it.</summary>
    protected internal virtual void VisitFields(FieldVisitor visitor) { }
    /// <summary>Calls the method of that name, whatever its visibility.</summary>
    protected internal virtual bool Receive(string message, object? argument) => false;
}

/// <summary>Engine calls that cost something per frame, made only for classes that override them.</summary>
[Flags]
public enum Calls
{
    None = 0, FixedStep = 1, Update = 2, LateUpdate = 4, EveryFrame = 7,
    BeforeCulling = 8, BeforeRender = 16, AfterRender = 32, ImageEffect = 64, WillRender = 128,
    Visible = 256,
}
