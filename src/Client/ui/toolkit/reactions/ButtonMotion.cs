using EbonEngine;

namespace Client.Toolkit;

/// <summary>The base of components that move, rotate or scale an object on hover and press.</summary>
public abstract partial class ButtonMotion : ScriptBehaviour
{
    bool started, pressed;

    /// <summary>Captures the rest pose.</summary>
    protected abstract void Begin();
    protected abstract void Show(bool pressed, bool hovered);
    /// <summary>Returns to the rest pose immediately.</summary>
    protected abstract void Rest();

    protected override void OnStart()
    {
        started = true;
        Begin();
    }

    protected override void OnEnabled() { if (started && UICamera.IsHighlighted(GameObject)) OnHover(true); }

    protected override void OnDisabled()
    {
        pressed = false;
        if (started) Rest();
    }

    void OnPress(bool isPressed)
    {
        pressed = isPressed;
        Refresh(pressed, UICamera.IsHighlighted(GameObject));
    }

    void OnHover(bool isOver) => Refresh(pressed, isOver);

    /// <summary>With a controller, selection is shown as hover.</summary>
    void OnSelect(bool isSelected)
    {
        if (!isSelected || UICamera.currentScheme == UICamera.ControlScheme.Controller) OnHover(isSelected);
    }

    private protected void Refresh(bool pressed, bool hovered)
    {
        if (!Running) return;
        if (!started) OnStart();
        Show(pressed, hovered);
    }
}
