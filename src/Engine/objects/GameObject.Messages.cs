namespace EbonEngine;

partial class GameObject
{
    static readonly object yes = true, no = false;

    /// <summary>The callbacks that any component added here has overridden. Lets most objects skip the loop over their components.</summary>
    internal Calls HandledCalls { get; private set; }

    /// <summary>
    /// Calls the native method of that name, private ones too, on every <see cref="ScriptBehaviour"/> of the object, enabled or not. A method
    /// without parameters also receives a message that has an argument. False if there is no such method. Lua functions get no messages. To
    /// click a UIButton, send "OnPress" with true, and then with false.
    /// </summary>
    public bool Send(string message) => Send(message, []);
    /// <inheritdoc cref="Send(string)"/>
    public bool Send(string message, object? argument) => Send(message, [argument]);
    /// <inheritdoc cref="Send(string)"/>
    public bool Send(string message, bool argument) => Send(message, [argument ? yes : no]);

    bool Send(string message, ReadOnlySpan<object?> arguments)
    {
        bool received = false;
        foreach (var component in components)
        {
            if (component == null) continue; // destroyed by an earlier receiver
            try { received |= component.CallByName(message, arguments); }
            catch (Exception e) { Log.Exception(e, component); received = true; }
        }
        return received;
    }

    /// <summary>As <see cref="Send(string)"/>, for the object and all its active descendants.</summary>
    public void Broadcast(string message, object? argument = null)
    {
        if (!ActiveInHierarchy) return;
        Send(message, [argument]);
        foreach (var child in Transform.Children.ToArray()) child.GameObject.Broadcast(message, argument);
    }

    /// <summary>
    /// Invokes a rendering callback on the enabled scripts of this object. That it is no longer visible is also told to scripts that were
    /// switched off, with the object or alone.
    /// </summary>
    internal void Notify(Calls call, bool visible = false)
    {
        if ((HandledCalls & call) == 0) return;
        bool isLost = call == Calls.Visible && !visible;
        foreach (var component in components)
        {
            if (component is not ScriptBehaviour script || (script.EngineCalls & call) == 0) continue;
            bool isCalled = script.Running || isLost && component != null;
            if (!isCalled) continue;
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
