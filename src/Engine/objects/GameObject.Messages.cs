namespace EbonEngine;

partial class GameObject
{
    static readonly object yes = true, no = false;

    /// <summary>The engine calls that some component here has ever heard: most objects need no look at their scripts.</summary>
    internal Calls Heard { get; private set; }

    /// <summary>
    /// Calls the method of that name on every script of the object, disabled ones included and whatever the method's
    /// visibility. A method without parameters hears a message with an argument too. False when no script has it.
    /// </summary>
    public bool Send(string message) => Send(message, []);
    public bool Send(string message, object? argument) => Send(message, [argument]);
    public bool Send(string message, bool argument) => Send(message, [argument ? yes : no]);

    bool Send(string message, ReadOnlySpan<object?> arguments)
    {
        bool received = false;
        foreach (var component in components)
        {
            if (component == null) continue;   // destroyed by an earlier one
            try { received |= component.CallByName(message, arguments); }
            catch (Exception e) { Log.Exception(e, component); received = true; }
        }
        return received;
    }

    /// <summary>Sends the message to the object and to everything active below it.</summary>
    public void Broadcast(string message, object? argument = null)
    {
        if (!ActiveInHierarchy) return;
        Send(message, [argument]);
        foreach (var child in Transform.Children.ToArray()) child.GameObject.Broadcast(message, argument);
    }

    /// <summary>Makes one of the drawing calls on the running scripts of this object.</summary>
    internal void Tell(Calls call, bool visible = false)
    {
        if ((Heard & call) == 0) return;
        foreach (var component in components)
        {
            if (component is not ScriptBehaviour { Running: true } script || (script.EngineCalls & call) == 0) continue;
            try
            {
                if (call == Calls.WillRender) script.OnWillRender();
                else if (call == Calls.BeforeCulling) script.OnBeforeCulling();
                else if (call == Calls.BeforeRender) script.OnBeforeRender();
                else if (call == Calls.AfterRender) script.OnAfterRender();
                else if (call == Calls.Visible) script.OnVisible(visible);
            }
            catch (Exception e) { Log.Exception(e, script); }
        }
    }
}
