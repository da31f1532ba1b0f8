using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Hands chosen events of the object on to another one.</summary>
public sealed partial class UIForwardEvents : ScriptBehaviour
{
    [Stored] public GameObject? target;
    [Stored] public bool onHover, onPress, onClick, onDoubleClick, onSelect, onDrag, onDrop, onSubmit, onScroll;

    void OnHover(bool isOver) { if (onHover && target != null) target.Send("OnHover", isOver); }
    void OnPress(bool pressed) { if (onPress && target != null) target.Send("OnPress", pressed); }
    void OnClick() { if (onClick && target != null) target.Send("OnClick"); }
    void OnDoubleClick() { if (onDoubleClick && target != null) target.Send("OnDoubleClick"); }
    void OnSelect(bool selected) { if (onSelect && target != null) target.Send("OnSelect", selected); }
    void OnDrag(Vector2 delta) { if (onDrag && target != null) target.Send("OnDrag", delta); }
    void OnDrop(GameObject dropped) { if (onDrop && target != null) target.Send("OnDrop", dropped); }
    void OnSubmit() { if (onSubmit && target != null) target.Send("OnSubmit"); }
    void OnScroll(float delta) { if (onScroll && target != null) target.Send("OnScroll", delta); }
}
