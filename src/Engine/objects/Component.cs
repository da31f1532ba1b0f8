using System.ComponentModel;

namespace EbonEngine;

/// <summary>A part of a scene object. <see cref="GameObject.Add(string)"/> makes one.</summary>
/// <remarks>
/// Component classes are partial: the source generator overrides the hidden virtual members below and registers the class in
/// <see cref="ObjectTypes"/>.
/// </remarks>
public abstract partial class Component : EngineObject, IStored
{
    public GameObject GameObject { get; internal set; } = null!;
    public Transform Transform => GameObject.Transform;
    public override string Name { get => GameObject.Name; set => GameObject.Name = value; }

    public T? Get<T>() where T : class => GameObject.Get<T>();

    /// <summary>Runs the component's destruction callbacks.</summary>
    internal virtual void NotifyDestroyed() { }

    internal override void End()
    {
        NotifyDestroyed();
        GameObject.Detach(this);
    }

    /// <summary>Called after an animation clip has changed stored fields.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    public virtual void FieldsChanged() { }

    /// <summary>The engine callbacks that the class overrides.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    public virtual Calls EngineCalls => Calls.None;
    [EditorBrowsable(EditorBrowsableState.Never)]
    public virtual void CopyFields(IStored source) { }
    [EditorBrowsable(EditorBrowsableState.Never)]
    public virtual void VisitFields(FieldVisitor visitor) { }
    /// <summary>Adds the components that the class requires.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    public virtual void AddRequired() { }

    /// <summary>
    /// Calls the script's method of that name, whatever its visibility, with as many of the arguments as it takes. False if no
    /// method matches.
    /// </summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    public virtual bool CallByName(string method, ReadOnlySpan<object?> arguments) => false;
    /// <summary>Reads a script's public field or property.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    public virtual bool ReadByName(string member, out object? value)
    {
        value = null;
        return false;
    }
}

/// <summary>The callbacks that the engine invokes only on classes that override them: <c>Update</c> is <c>OnUpdate</c>.</summary>
[Flags]
public enum Calls
{
    None = 0,
    FixedStep = 1, Update = 2, LateUpdate = 4, Overlay = 4096, EveryFrame = FixedStep | Update | LateUpdate | Overlay,
    TriggerEnter = 8, TriggerStay = 16, TriggerExit = 32, Triggers = TriggerEnter | TriggerStay | TriggerExit,
    BeforeCulling = 64, BeforeRender = 128, AfterRender = 256, ImageEffect = 512, WillRender = 1024, Visible = 2048,
}
