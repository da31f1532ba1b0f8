namespace EbonEngine;

/// <summary>The base class of components that get callbacks in native code. Callbacks that are not overridden cost nothing.</summary>
public abstract partial class ScriptBehaviour : Behaviour
{
    /// <summary>Its indices in the script list and in the list of scripts waiting to start.</summary>
    internal int ListIndex = ScriptList.Nowhere, JoiningIndex = ScriptList.Nowhere;
    internal bool Started;

    /// <summary>
    /// Runs this component's per-frame callbacks before all others. Its object moves to the top of the scene when one above it is destroyed.
    /// Only one component at a time can have this.
    /// </summary>
    protected internal virtual bool RunsFirst => false;

    /// <summary>Called once, before the component's first per-frame callback.</summary>
    protected internal virtual void OnStart() { }
    protected internal virtual void OnFixedStep() { }
    protected internal virtual void OnUpdate() { }
    protected internal virtual void OnLateUpdate() { }
    /// <summary>Called after all cameras have rendered, to draw <see cref="Overlay"/> labels and buttons.</summary>
    protected internal virtual void OnOverlay() { }

    // Called when a collider of this object starts to overlap another, if at least one is a trigger.
    protected internal virtual void OnTriggerEnter(GameObject other) { }
    /// <summary>Called in each later frame of the overlap.</summary>
    protected internal virtual void OnTriggerStay(GameObject other) { }
    protected internal virtual void OnTriggerExit(GameObject other) { }

    // Called on a camera's object.
    protected internal virtual void OnBeforeCulling() { }
    protected internal virtual void OnBeforeRender() { }
    protected internal virtual void OnAfterRender() { }
    /// <param name="destination">Null for the window.</param>
    protected internal virtual void OnImageEffect(RenderTexture source, RenderTexture? destination) { }

    // Called on a renderer's object.
    /// <summary>Before each camera that sees the object draws it. The renderer's materials may still be changed.</summary>
    protected internal virtual void OnWillRender() { }
    /// <summary>Called when the first camera starts to see the object, or the last one stops.</summary>
    protected internal virtual void OnVisible(bool visible) { }

    /// <summary>Runs the first step now and one step in each later frame, until the routine ends or this component is destroyed.</summary>
    public Routine StartRoutine(IEnumerator<Wait?> steps) => Engine.Current.Routines.Start(this, steps);

    /// <summary>
    /// Calls the action now and then at the interval in seconds, at most once per frame, until it is stopped or this component is
    /// destroyed.
    /// </summary>
    /// <param name="interval">In scaled time; 0 calls it in every frame.</param>
    public Routine Repeat(float interval, Action call)
    {
        return StartRoutine(Steps());

        IEnumerator<Wait?> Steps()
        {
            var clock = Engine.Current.Clock;
            for (double due = clock.Now; ; )
            {
                if (clock.Now >= due)
                {
                    call();
                    due = Math.Max(due + interval, clock.Now);
                }
                yield return null;
            }
        }
    }

    internal override void Join()
    {
        var engine = Engine.Current;
        engine.Scripts.Add(this);
        if ((EngineCalls & Calls.Triggers) != 0) engine.Triggers.Add(this);
    }

    internal override void Leave()
    {
        var engine = Engine.Current;
        engine.Scripts.Remove(this);
        if ((EngineCalls & Calls.Triggers) != 0) engine.Triggers.Remove(this);
    }
}
