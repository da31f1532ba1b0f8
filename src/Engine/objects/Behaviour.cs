namespace EbonEngine;

/// <summary>
/// A component that can be enabled and disabled, such as a camera, a renderer, a collider or an audio source.
/// </summary>
/// <remarks>These join and leave the engine's lists at the same points at which scripts get their callbacks.</remarks>
public abstract partial class Behaviour : Component
{
    [Stored] bool enabled = true;
    bool created;

    public bool Enabled { get => enabled; set { enabled = value; Refresh(); } }
    /// <summary>Enabled on an active object: true from <see cref="OnEnabled"/> until <see cref="OnDisabled"/>.</summary>
    public bool Running { get; private set; }

    /// <summary>Called once, before any other callback, inside the call that adds the component or first activates its object.</summary>
    protected virtual void OnCreated() { }
    protected virtual void OnEnabled() { }
    protected virtual void OnDisabled() { }
    /// <summary>Called only if <see cref="OnCreated"/> was. The object and all its components still exist.</summary>
    protected virtual void OnDestroyed() { }

    /// <summary>Runs even while it is disabled.</summary>
    private protected virtual bool KeptRunning => false;
    internal virtual void Join() { }
    internal virtual void Leave() { }

    /// <summary>Runs the lifecycle callbacks that are due. Call whenever the enabled flag or the object's activity changes.</summary>
    internal void Refresh()
    {
        if (!created && CanRun)
        {
            created = true;
            Log.Guard(this, static b => b.OnCreated());
        }
        bool run = (enabled || KeptRunning) && CanRun;
        if (run == Running) return;
        Running = run;
        if (run) { Join(); Log.Guard(this, static b => b.OnEnabled()); }
        else { Leave(); Log.Guard(this, static b => b.OnDisabled()); }
    }

    public override void FieldsChanged() => Refresh();

    bool CanRun => !Ending && GameObject is { ActiveInHierarchy: true };

    internal override void NotifyDestroyed()
    {
        Refresh();
        if (!created) return;
        created = false; // cleared first: the callback may destroy the object too
        Log.Guard(this, static b => b.OnDestroyed());
    }
}
