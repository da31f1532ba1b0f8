using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Forwards selected events to another object, even while this component is disabled or that object is hidden: to stop it, clear
/// <see cref="target"/>. To click a UIButton, set <see cref="onPress"/>, not <see cref="onClick"/>: the button then clicks
/// even while its <see cref="UIButton.isEnabled"/> is false.
/// </summary>
public sealed partial class UIForwardEvents : ScriptBehaviour
{
    [Stored] public GameObject? target;
    [Stored] public bool onHover, onPress, onClick, onDoubleClick, onSelect, onDrag, onDrop, onSubmit, onScroll;

    /// <summary>Guards against recursion: two objects may forward to each other.</summary>
    bool isForwarding;

    void OnHover(bool isOver) => Forward(onHover, "OnHover", isOver);
    void OnPress(bool pressed) => Forward(onPress, "OnPress", pressed);
    void OnClick() => Forward(onClick, "OnClick");
    void OnDoubleClick() => Forward(onDoubleClick, "OnDoubleClick");
    void OnSelect(bool selected) => Forward(onSelect, "OnSelect", selected);
    void OnDrag(Vector2 delta) => Forward(onDrag, "OnDrag", delta);
    void OnDrop(GameObject dropped) => Forward(onDrop, "OnDrop", dropped);
    void OnSubmit() => Forward(onSubmit, "OnSubmit");
    void OnScroll(float delta) => Forward(onScroll, "OnScroll", delta);

    void Forward(bool isWanted, string message, object? value = null)
    {
        if (!isWanted || isForwarding || target == null) return;
        isForwarding = true;
        try { target.Send(message, value); }
        finally { isForwarding = false; }
    }
}
