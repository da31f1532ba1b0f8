namespace EbonEngine;

/// <summary>The base of everything that game code attaches to scene objects. What is not overridden costs nothing.</summary>
public abstract partial class ScriptBehaviour : Behaviour
{
    /// <summary>Where it stands in the list of scripts, and among those that wait to be started.</summary>
    internal int ListIndex = ScriptList.Nowhere, JoiningIndex = ScriptList.Nowhere;
    internal bool Started;

    /// <summary>The main component's calls come before all others'. One component at a time may claim this.</summary>
    protected internal virtual bool RunsFirst => false;

    /// <summary>Once, before the first frame call, as soon as the component runs.</summary>
    protected internal virtual void OnStart() { }
    protected internal virtual void OnFixedStep() { }
    protected internal virtual void OnUpdate() { }
    protected internal virtual void OnLateUpdate() { }
    /// <summary>After all cameras have drawn: the place to ask <see cref="Overlay"/> for labels and buttons.</summary>
    protected internal virtual void OnOverlay() { }

    // On an object with a collider, when it or the other collider is a trigger; with the other collider's object.
    protected internal virtual void OnTriggerEnter(GameObject other) { }
    /// <summary>In each further frame.</summary>
    protected internal virtual void OnTriggerStay(GameObject other) { }
    protected internal virtual void OnTriggerExit(GameObject other) { }

    // On a camera's object.
    protected internal virtual void OnBeforeCulling() { }
    protected internal virtual void OnBeforeRender() { }
    protected internal virtual void OnAfterRender() { }
    protected internal virtual void OnImageEffect(RenderTexture source, RenderTexture? destination) { }

    // On a renderer's object.
    /// <summary>Before each camera that sees the object draws it. The renderer's materials may still be changed.</summary>
    protected internal virtual void OnWillRender() { }
    /// <summary>The first camera has come to see the object, or the last one has lost it.</summary>
    protected internal virtual void OnVisible(bool visible) { }

    /// <summary>Runs the first step now and one step in each later frame, until it ends or this component does.</summary>
    public Routine StartRoutine(IEnumerator<Wait?> steps) => Engine.Current.Routines.Start(this, steps);

    /// <summary>Calls now and again after each interval of so many seconds, at most once per frame, until it is stopped or this component ends.</summary>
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
