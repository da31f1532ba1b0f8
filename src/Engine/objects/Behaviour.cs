namespace EbonEngine;

/// <summary>
/// A component that can be switched. Cameras, renderers, colliders and sound sources are behaviours too:
/// they enter and leave the engine's lists by the same steps that scripts see.
/// </summary>
public abstract partial class Behaviour : Component
{
    [Stored] bool enabled = true;
    bool created;

    public bool Enabled { get => enabled; set { enabled = value; Refresh(); } }
    /// <summary>Enabled on an active object, and told so.</summary>
    public bool Running { get; private set; }

    /// <summary>Once, before anything else, inside the call that adds the component or first activates its object.</summary>
    protected virtual void OnCreated() { }
    protected virtual void OnEnabled() { }
    protected virtual void OnDisabled() { }
    /// <summary>Only after <see cref="OnCreated"/>. The object and all its components still exist.</summary>
    protected virtual void OnDestroyed() { }

    internal virtual void Join() { }
    internal virtual void Leave() { }

    /// <summary>Brings the component in line with its switch and its object; called whenever either changes.</summary>
    internal void Refresh()
    {
        if (!created && CanRun)
        {
            created = true;
            Log.Guard(this, static b => b.OnCreated());
        }
        bool run = enabled && CanRun;
        if (run == Running) return;
        Running = run;
        if (run) { Join(); Log.Guard(this, static b => b.OnEnabled()); }
        else { Leave(); Log.Guard(this, static b => b.OnDisabled()); }
    }

    public override void FieldsChanged() => Refresh();

    bool CanRun => !Ending && GameObject is { ActiveInHierarchy: true };

    internal override void TellDestroyed()
    {
        Refresh();
        if (!created) return;
        created = false;   // first: the callback may end the object, too
        Log.Guard(this, static b => b.OnDestroyed());
    }
}
