using EbonEngine;

namespace Client.Toolkit;

/// <summary>Sends a message on a UI event, with this object as its argument.</summary>
public sealed partial class UIButtonMessage : ScriptBehaviour
{
    public enum Trigger { OnClick, OnMouseOver, OnMouseOut, OnPress, OnRelease, OnDoubleClick }

    /// <summary>Defaults to this object.</summary>
    [Stored] public GameObject? target;
    /// <summary>The name of a method of the target's components, not of a Lua function.</summary>
    [Stored] public string functionName = "";
    [Stored] public Trigger trigger;
    /// <summary>Also sends it to the target's descendants.</summary>
    [Stored] public bool includeChildren;

    void OnHover(bool isOver) => Send(isOver ? Trigger.OnMouseOver : Trigger.OnMouseOut);
    void OnPress(bool isPressed) => Send(isPressed ? Trigger.OnPress : Trigger.OnRelease);
    void OnClick() => Send(Trigger.OnClick);
    void OnDoubleClick() => Send(Trigger.OnDoubleClick);

    void OnSelect(bool isSelected)
    {
        if (!isSelected || UICamera.currentScheme == UICamera.ControlScheme.Controller) OnHover(isSelected);
    }

    void Send(Trigger happened)
    {
        if (happened != trigger || !Running || functionName.Length == 0) return;
        var receiver = target.OrNull() ?? GameObject;
        if (includeChildren) receiver.Broadcast(functionName, GameObject); else receiver.Send(functionName, GameObject);
    }
}
